import { buildDocumentHtml } from '@/lib/markup';

test('a document has the colours it is given, and tints for its ground', () => {
  const colours = { primary: '#111111', text: '#222222', textSecondary: '#333333' };
  const light = buildDocumentHtml('<p>a</p>', { ...colours, language: 'en', isDark: false });
  expect(light).toMatch(/^<!DOCTYPE html>[\s\S]*<body><p>a<\/p><\/body>/);
  for (const colour of Object.values(colours)) expect(light).toContain(colour);
  expect(light).toContain('rgba(0,0,0,0.05)');
  expect(buildDocumentHtml('', { ...colours, language: 'en', isDark: true })).toContain(
    'rgba(255,255,255,0.08)',
  );
});
