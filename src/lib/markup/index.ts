/** The text core: everything that turns texts into markup, and makes markup of others harmless. */
export { diagramContainer } from './diagram';
export { buildDocumentHtml, type DocumentStyle } from './document';
export { escapeHtml } from './escape';
export { cleanHtml } from './html';
export { markdownToHtml, plainMarkdownToHtml, type MarkupOptions } from './markdown';
export { detectMath } from './math';
export { createMarkupStream, type MarkupStream, type MarkupUpdate } from './stream';
export { plainTextToHtml } from './plainText';
export { plainifyMath, plainifyStem, plainifyStemSegments, type PlainSegment } from './plain';
export { cleanSvg } from './svg';
