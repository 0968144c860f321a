/*
 * Answers the settings and system routes from memory. Four records can be read and replaced whole
 * under their own paths, and the rest mostly give fixed answers. The UI record is also shown by
 * the summary route and changed in part by the theme and tools routes, which go through
 * `changeUi`. Changes last as long as the app they were registered on.
 */
import { z } from 'zod';

import { inLanguage, readBody, type App } from './requests';

const megabyte = 1024 * 1024;
const anyRecord = z.record(z.string(), z.unknown());

export function addSettings(app: App) {
  /** Kept and given back as they come. */
  const kept: Record<string, unknown> = {
    '/api/settings/ui': { theme: 'companion', enabled_optional_tools: ['web_search'] },
    '/api/settings/catalog': { catalog: {} },
    '/api/memory/settings': { enabled: true },
    '/api/capabilities/settings': {},
  };
  for (const path of Object.keys(kept)) {
    app.get(path, (c) => c.json(kept[path]));
    // The assignment is also the answer, so the caller gets back what was stored. Keys left out of
    // the body are gone afterwards.
    app.put(path, async (c) => c.json((kept[path] = await readBody(c, anyRecord))));
  }

  // Later keys win and the others stay: setting the theme to 'dark' keeps
  // `enabled_optional_tools`. The parse gives the unknown value a type that can be spread.
  const changeUi = (change: Record<string, unknown>) =>
    (kept['/api/settings/ui'] = { ...anyRecord.parse(kept['/api/settings/ui']), ...change });

  app.get('/api/settings', (c) => c.json({ ui: kept['/api/settings/ui'] }));
  app.get('/api/settings/chat-attachments', (c) =>
    c.json({ effective: { max_file_bytes: 20 * megabyte, max_total_bytes: 25 * megabyte } }),
  );
  app.get('/api/settings/network', (c) => c.json({ proxy: '' }));
  app.get('/api/settings/themes', (c) => c.json({ themes: ['companion'] }));
  app.get('/api/system/status', (c) => c.json({ status: 'ok' }));

  app.get('/api/settings/llm-options', (c) =>
    c.json({
      options: [
        {
          profile_id: 'quick',
          model_id: 'swift-2',
          profile_name: inLanguage(c, ['Quick answers', '快速回答']),
          model_name: 'Swift 2',
          provider: 'Sandbox',
        },
        {
          profile_id: 'thorough',
          model_id: 'deep-4',
          profile_name: inLanguage(c, ['Thorough thinking', '深入思考']),
          model_name: 'Deep 4',
          provider: 'Sandbox',
        },
      ],
    }),
  );

  app.put('/api/settings/theme', async (c) =>
    c.json(changeUi(await readBody(c, z.object({ theme: z.string() })))),
  );
  app.put('/api/settings/enabled-tools', async (c) => {
    // The request says `enabled_tools`, but the record keeps the list as `enabled_optional_tools`.
    const { enabled_tools } = await readBody(c, z.object({ enabled_tools: z.array(z.string()) }));
    return c.json(changeUi({ enabled_optional_tools: enabled_tools }));
  });
  // Echoes a JSON body without storing it; an empty or malformed one gets `ok` instead.
  app.post('/api/settings/apply', async (c) => c.json(await c.req.json().catch(() => ({ ok: true }))));
  app.post('/api/settings/fetch-models', (c) => c.json({ models: ['swift-2', 'deep-4'] }));
  app.post('/api/system/test/:service', (c) => c.json({ success: true, message: 'Connected' }));
}
