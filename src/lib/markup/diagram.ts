const beginnings =
  /^(?:mindmap|graph\s+(?:TD|TB|LR|RL|BT)|flowchart|sequenceDiagram|classDiagram|stateDiagram|erDiagram|gantt|pie|gitGraph|journey|block|timeline|zenuml|sankey|quadrantChart|requirementDiagram|architecture)/i;

/** The container that a page draws a diagram in, where a block of code is one. */
export function diagramContainer(code: string, language?: string): string | undefined {
  const source = code.trim();
  const isDiagram = language ? language === 'mermaid' : beginnings.test(source);
  // Half of a character can't be encoded. Texts that are still streaming may end in one.
  const encoded = isDiagram && encodeURIComponent(source.replace(/[\ud800-\udfff]/gu, '\ufffd'));
  return encoded ? `<div class="mermaid-container" data-mermaid-src="${encoded}"></div>` : undefined;
}
