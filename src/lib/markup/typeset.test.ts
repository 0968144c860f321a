/*
 * Converts short Markdown texts and looks in the HTML for the traces of typeset, faulty and
 * refused formulas.
 */
import { markdownToHtml } from '@/lib/markup';

test('formulas are typeset, also when they are wrong', () => {
  expect(markdownToHtml('$$x$$')).toContain('<span class="katex-display">');
  expect(markdownToHtml('$\\ce{H2O}$')).toContain('<span class="katex">');
  expect(markdownToHtml('$\\frac{1$')).toContain('katex-error');
});

test('a formula may link to the web, and do nothing else', () => {
  expect(markdownToHtml('$\\href{https://a.b}{x}$')).toContain('<a href="https://a.b">');
  for (const tex of [
    '\\href{javascript:x}{x}',
    '\\htmlId{x}{x}',
    '\\htmlData{x=y}{x}',
    '\\includegraphics{x}',
  ]) {
    // The pattern looks for real tags and attributes, since the refused source may still show as
    // text.
    expect(markdownToHtml(`$${tex}$`)).not.toMatch(/<(?:a|img) |\s(?:id|data-\S+)=/);
  }
});
