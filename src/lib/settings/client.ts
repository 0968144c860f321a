import { ask, list, record, requestJson, text, type Json, type JsonRequest } from '@/lib/http';

/** A language model that the server offers for the turns of a chat. */
export interface LlmOption {
  profile_id: string;
  model_id: string;
  profile_name: string;
  model_name: string;
  provider: string;
}

export type LlmSelection = Pick<LlmOption, 'profile_id' | 'model_id'>;

interface ConnectionTest {
  success: boolean;
  message: string;
  error?: string;
}

/*
 * None of these fails: where the server gives nothing, readers give null or an empty list, and writers false.
 */

export async function getLlmOptions(): Promise<LlmOption[]> {
  return list(await read('/api/settings/llm-options'), 'options')
    .map(toLlmOption)
    .filter((option) => option.profile_id && option.model_id);
}

export const getSettings = () => read('/api/settings');
export const getUISettings = () => read('/api/settings/ui');
export const getNetworkSettings = () => read('/api/settings/network');
export const getThemes = () => read('/api/settings/themes');
export const getMemorySettings = () => read('/api/memory/settings');
export const getCapabilitiesSettings = () => read('/api/capabilities/settings');
export const getStatus = () => read('/api/system/status');

export const updateUISettings = (settings: Json) =>
  read('/api/settings/ui', { method: 'PUT', body: settings });
export const setTheme = (theme: string) => write('/api/settings/theme', { theme });
export const saveMemorySettings = (settings: Json) => write('/api/memory/settings', settings);
export const saveCapabilitiesSettings = (settings: Json) => write('/api/capabilities/settings', settings);

export async function getEnabledTools(): Promise<string[]> {
  const { ui } = record(await getSettings());
  return list(record(ui).enabled_optional_tools).map((tool) => text(tool));
}

export const setEnabledTools = (tools: string[]) =>
  write('/api/settings/enabled-tools', { enabled_tools: tools });

export async function fetchModels(provider: string, baseUrl: string, apiKey: string): Promise<unknown[]> {
  const body = { provider, base_url: baseUrl, api_key: apiKey };
  return list(record(await read('/api/settings/fetch-models', { body })).models);
}

export const applySettings = () => write('/api/settings/apply', undefined, 'POST');

export async function applyCatalog(catalog: Json): Promise<unknown> {
  return record(await read('/api/settings/apply', { body: { catalog } })).catalog ?? null;
}

export async function saveCatalog(catalog: Json): Promise<unknown> {
  const answer = await read('/api/settings/catalog', { method: 'PUT', body: { catalog } });
  return record(answer).catalog ?? null;
}

export const testLlmConnection = () => testConnection('llm');
export const testSearchConnection = () => testConnection('search');

const read = (path: string, request?: JsonRequest): Promise<unknown> =>
  requestJson(path, request).catch(() => null);

const write = (path: string, body?: Json, method = 'PUT'): Promise<boolean> =>
  requestJson(path, { method, body }).then(
    () => true,
    () => false,
  );

async function testConnection(service: 'llm' | 'search'): Promise<ConnectionTest> {
  try {
    return await ask(`/api/system/test/${service}`, { method: 'POST' }, async (response) => {
      const answer = record(await response.json().catch(() => null));
      return {
        success: Boolean(answer.success),
        message: text(answer.message) || (response.ok ? 'OK' : 'Failed'),
        ...(answer.error ? { error: text(answer.error) } : {}),
      };
    });
  } catch (error) {
    return {
      success: false,
      message: (error instanceof Error && error.message) || 'Test failed',
      error: String(error),
    };
  }
}

function toLlmOption(value: unknown): LlmOption {
  const option = record(value);
  const profile_id = text(option.profile_id);
  const model_id = text(option.model_id);
  return {
    profile_id,
    model_id,
    profile_name: text(option.profile_name) || profile_id,
    model_name: text(option.model_name) || model_id,
    provider: text(option.provider),
  };
}
