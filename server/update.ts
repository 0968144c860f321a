import { inLanguage, type App } from './requests';

/** Nothing newer than the app itself. To see an update offered, have this address answer with one as a fault. */
export function addUpdate(app: App) {
  app.get('/api/system/app-version', (c) =>
    c.json({
      version: '1.0.0',
      download_url: '',
      release_notes: inLanguage(c, ['The first version.', '首个版本。']),
      force_update: false,
    }),
  );
}
