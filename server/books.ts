import { inLanguage, type App } from './requests';

const titles = [
  ['Light and shadow', '光与影'],
  ['A first look at probability', '概率初探'],
] as const;

export function addBooks(app: App) {
  app.get('/api/books', (c) =>
    c.json({
      books: titles.map((title, index) => ({ id: `book-${index + 1}`, title: inLanguage(c, title) })),
    }),
  );
}
