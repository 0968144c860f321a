import { t } from '@/i18n';
import {
  openDocumentPicker,
  type DocumentPickerOptions,
  type DocumentPickerResult,
} from '@/platform/pickers';

let isOpen = false;

/** Opens the device's document picker. While it is open, another call counts as cancelled. */
export async function pickDocuments(options?: DocumentPickerOptions): Promise<DocumentPickerResult> {
  if (isOpen) return { canceled: true, assets: null };
  isOpen = true;
  try {
    return await openDocumentPicker(options);
  } catch (error) {
    throw /picking in progress/i.test(String(error)) ? new Error(t('chat.document_picker_busy')) : error;
  } finally {
    isOpen = false;
  }
}
