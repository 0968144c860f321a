import { phoneForEachTest } from '../../../server/phone';
import {
  addBotAssets,
  applyBotSoul,
  createBot,
  createSoul,
  deleteBot,
  deleteSoul,
  filterSoulsByLanguage,
  getBot,
  getBotAssets,
  getBotChannels,
  getBotFile,
  getBotFiles,
  getChannelSchemas,
  getRecentBots,
  getSoul,
  listBots,
  listSouls,
  normalizeAssetKeys,
  normalizePartner,
  putBotFile,
  regenerateBotDescription,
  removeBotAsset,
  restartBot,
  updateBot,
  updateBotChannels,
  updateSoul,
} from './client';
import { listSkills } from './skills';

const phone = phoneForEachTest('13800000006');

const answer = (path: string, body: unknown, status = 200) =>
  phone.sandbox.fault({ path: `/api/partners${path}`, status, body, times: 1 });

test('an agent is made, changed and deleted, and refusals tell why', async () => {
  const made = {
    partner_id: 'maths',
    name: 'Maths',
    assets: { knowledge_bases: ['a'], notebooks: [], skills: [] },
  };
  expect(await createBot(made)).toMatchObject({ bot_id: 'maths', status: 'running' });
  await expect(createBot(made)).rejects.toMatchObject({
    status: 400,
    reason: 'There is an agent with this id already',
  });
  answer('', { ok: true });
  expect(await createBot({ partner_id: 'physics', name: 'Physics' })).toMatchObject({ bot_id: 'physics' });
  expect(await updateBot('maths', { name: 'Algebra' })).toMatchObject({ partner_id: 'maths' });

  await addBotAssets('maths', { knowledge_bases: ['b/1'], notebooks: ['7'] });
  await removeBotAsset('maths', 'knowledge_base', 'a');
  await removeBotAsset('maths', 'notebook', '7');
  expect(await getBotAssets('maths')).toEqual({ knowledge_bases: ['b/1'], notebooks: [], skills: [] });

  await applyBotSoul('maths', 'Be kind', 'patient-en');
  expect(await regenerateBotDescription('maths')).toMatch(/^Explains one step/);
  expect(await getBot('maths')).toMatchObject({ name: 'Algebra', soul_origin: { id: 'patient-en' } });
  answer('/maths/regenerate-description', { description: '' });
  await expect(regenerateBotDescription('maths')).rejects.toThrow();

  await deleteBot('maths');
  await expect(getBot('maths')).rejects.toMatchObject({ status: 404 });
});

test('a restart stops first, and leaves an agent alone that can’t be stopped', async () => {
  phone.sandbox.world.bots.set(1006, []);
  await createBot({ partner_id: 'b', name: 'B' });
  await restartBot('b');
  const asked = () => phone.fetch.mock.calls.map(([url]) => String(url).split('/').at(-1));
  expect(asked().slice(1)).toEqual(['stop', 'start']);
  answer('/b/stop', {}, 500);
  await expect(restartBot('b')).rejects.toMatchObject({ status: 500 });
  expect(asked().slice(3)).toEqual(['stop']);
});

test('soul templates are written, changed and deleted', async () => {
  await createSoul({ id: 'mine', name: 'Mine', content: 'Hello' });
  await updateSoul('mine', { name: 'Mine', content: 'Good day' });
  expect(await getSoul('mine')).toMatchObject({ content: 'Good day', is_system: false });
  await deleteSoul('mine');
  expect((await listSouls()).every(({ is_system }) => is_system)).toBe(true);
});

test('agents are found in whatever the server wraps them, and named by their first id', async () => {
  for (const body of [[{ id: 'a' }], { bots: [{ id: 'a' }] }, { data: [{ id: 'a' }] }]) {
    answer('', body);
    expect(await listBots()).toMatchObject([{ bot_id: 'a' }]);
  }
  answer('/recent', { data: [{ id: 'a' }] });
  expect(await getRecentBots()).toEqual([]);

  const stopped = { running: false, status: 'running', partner_id: 'a', bot_id: 'b', description: 7 };
  expect(normalizePartner(stopped)).toMatchObject({ bot_id: 'a', status: 'stopped', description: '' });
  expect(normalizePartner({ status: 'running' })).toMatchObject({ bot_id: '', status: 'running' });
});

test('the templates of one language are offered before one’s own', () => {
  const soul = (id: string, is_system: boolean, lang: string) => {
    const more = { name: '', content: '', system_prompt: '' };
    return { id, is_system, lang, ...more };
  };
  const souls = [soul('own', false, 'en'), soul('zh', true, ''), soul('en', true, 'en')];
  const offered = (language?: string, all = souls) =>
    filterSoulsByLanguage(all, language).map(({ id }) => id);
  expect(offered('zh-CN')).toEqual(['zh', 'own']);
  expect(offered()).toEqual(['en', 'own']);
  expect(offered('en', souls.slice(0, 2))).toEqual(['zh', 'own']);
});

test('sources are known by their keys, however they come', () => {
  const assets = ['a', ' ', { name: 'b' }, { name: ' ', id: 7 }, { id: null }, 5];
  expect(normalizeAssetKeys(assets, 'name')).toEqual(['a', 'b', '7']);
  expect(normalizeAssetKeys({ a: 1 }, 'id')).toEqual([]);
});

test('files, channels and skills are read in the forms that the server has for them', async () => {
  const file = async (body: unknown) => {
    answer('/b/assets/notes', body);
    return getBotFile('b', 'notes');
  };
  expect(await file('Plain')).toBe('Plain');
  expect(await file({ text: 'Packed' })).toBe('Packed');
  expect(await file({ content: 5 })).toBe('{\n  "content": 5\n}');
  answer('/b/assets', { files: ['a'] });
  expect(await getBotFiles('b')).toEqual(['a']);
  answer('/b/assets/a', {}, 500);
  await expect(putBotFile('b', 'a', 'text')).rejects.toMatchObject({ status: 500 });

  answer('/channels/schema', { mail: {} });
  expect(await getChannelSchemas()).toEqual({ mail: {} });
  answer('/b', { channels: 1 });
  expect(await getBotChannels('b')).toEqual({ channels: 1 });
  expect(phone.fetch.mock.calls.at(-1)?.[0]).toMatch(/\?include_secrets=true$/);
  answer('/b', {});
  await updateBotChannels('b', { channels: 2 });

  const skills = [{ name: 7, tags: ['x', 3] }, 'odd'];
  phone.sandbox.fault({ path: '/api/skills/list', body: { skills }, times: 1 });
  expect(await listSkills()).toEqual([
    { name: '7', description: '', tags: ['x', '3'] },
    { name: '', description: '', tags: [] },
  ]);
});
