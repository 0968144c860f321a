/*
 * Answers two information routes with fixed data: the welcome line carries both languages at once,
 * while the compliance details give the entity name in the caller's language.
 */
import { inLanguage, type App } from './requests';

export function addSystem(app: App) {
  app.get('/api/system/welcome-line', (c) =>
    c.json({ zh: '今天想学点什么？', en: 'What would you like to learn today?' }),
  );

  app.get('/api/system/compliance-info', (c) =>
    c.json({
      entity_name: inLanguage(c, ['Kestavia Sandbox Ltd.', '岚途沙盒科技有限公司']),
      algorithm_filing_no: '网信算备000000000000000000001号',
      deep_synthesis_filing_no: '网信算备000000000000000000002号',
      icp_filing_no: '沪ICP备00000000号',
      app_filing_no: '沪ICP备00000000号-1A',
      publish_date: '2026-03-01',
    }),
  );
}
