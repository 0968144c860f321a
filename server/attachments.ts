import type { App } from './requests';

const megabyte = 1024 * 1024;

/** How much a message may carry. */
export function addAttachments(app: App) {
  app.get('/api/settings/chat-attachments', (c) =>
    c.json({ effective: { max_file_bytes: 20 * megabyte, max_total_bytes: 25 * megabyte } }),
  );
}
