// A server in trouble: what comes in place of its answers, and what a screen must still offer then.

const says =
  (status, body, type = 'application/json') =>
  async () =>
    new Response(body, { status, headers: { 'content-type': type } });

/** The real answer with every second of its fields spoilt. */
const spoils = (spoil, isFirst) => async (ask, request) => {
  const response = await ask(...request);
  if (!response.headers.get('content-type')?.includes('json')) return response;
  let isNext = !isFirst;
  const copy = (value) => {
    if (typeof value !== 'object' || value === null) return value;
    if (Array.isArray(value)) return value.map(copy);
    const fields = Object.entries(value);
    return Object.fromEntries(
      fields.map(([name, field]) => [name, (isNext = !isNext) ? spoil(field) : copy(field)]),
    );
  };
  return Response.json(copy(await response.json()), { status: response.status });
};
const otherType = (value) => (typeof value === 'string' ? { text: value } : 'Words');

const kinds = {
  broken: says(500, `{"detail":"KeyError: 'name'"}`),
  gateway: says(502, '<h1>Bad Gateway</h1>', 'text/html'),
  ended: says(401, '{"detail":"Not authenticated"}'),
  forbidden: says(403, '{"detail":"Forbidden"}'),
  missing: says(404, '{"detail":"Not Found"}'),
  page: says(200, '<h1>Welcome to this network</h1>', 'text/html'),
  null: says(200, 'null'),
  empty: says(200, '{}'),
  offline: () => Promise.reject(new TypeError('fetch failed')),
  silent: () => new Promise(() => {}),
  holes: spoils(() => undefined, true),
  otherHoles: spoils(() => undefined, false),
  types: spoils(otherType, true),
  otherTypes: spoils(otherType, false),
};
export const troubles = Object.keys(kinds);

/** Lets the server answer so from now on, or well again without a kind. Who is signed in stays known. */
export function makeTrouble(phone, kind) {
  const { ask } = phone;
  phone.fetch = (...request) =>
    kind && !request[0].includes('/api/auth/status') ? kinds[kind](ask, request) : ask(...request);
  // Nobody waits here for the 30 seconds after which the app gives up.
  phone.haste = kind === 'silent' ? 200 : 1;
}

const technical =
  /\b(undefined|null|NaN|Infinity|Invalid Date|object Object|JSON|HTTP|\w*Error:|Unauthorized|Bad Gateway|Not (Found|authenticated)|Request failed)\b|[{}<>]|^[a-z_]+(\.[a-z_\d]+)+$/;

export const isWaiting = (phone) => phone.look().some(({ name }) => name === 'AndroidProgressBar');

/** `mayWait` for a screen that waits also while the server is well, such as for a paper that is being written. */
export async function checkTrouble(phone, faults, mayWait) {
  if (!mayWait && isWaiting(phone)) await phone.settle(1000);
  if (!mayWait && isWaiting(phone)) faults.tell('The spinner never ends');
  const views = phone.look();
  const told = views.flatMap(({ text, label }) => [text, label]).find((text) => technical.test(text ?? ''));
  if (told) faults.tell(`Technical text: "${told.slice(0, 100)}"`);

  const isBack = ({ label }) => /^(Back|返回)$/.test(label ?? '');
  const failure = views.find(({ role }) => role === 'alert');
  if (failure && !views.some((view) => view.canPress && !isBack(view)))
    faults.tell(`There is no way on after "${failure.text}"`);
}
