/*
 * Checks how the server's limits are read, with their fallbacks, and what a heartbeat sends and
 * returns.
 */
import { DEFAULT_YOUTH_LIMITS, youthHeartbeat, youthLimitSnapshot } from './client';

const evening = { start: '21:00', end: '07:00' };

// Limits by age count only if young, teen and curfew are all there. In the last case teen is
// missing, so `daily_minutes` of 90 goes to both ages, and the 45 and the nested curfew are
// ignored.
test.each([
  ['nothing', {}, DEFAULT_YOUTH_LIMITS],
  [
    'limits by age',
    {
      daily_minutes: 30,
      time_limits: {
        young: { daily_minutes: 45 },
        teen: { daily_minutes: 90 },
        curfew: { enabled: false, ...evening },
      },
    },
    { youngMinutes: 45, teenMinutes: 90, curfewEnabled: false, curfewStart: '21:00', curfewEnd: '07:00' },
  ],
  [
    'limits for some ages only',
    { daily_minutes: 90, time_limits: { young: { daily_minutes: 45 }, curfew: evening } },
    { ...DEFAULT_YOUTH_LIMITS, youngMinutes: 90, teenMinutes: 90 },
  ],
])('the limits by age, where the server tells %s', (_, config, limits) => {
  expect(youthLimitSnapshot(config)).toEqual(limits);
});

// Seconds are rounded, then kept within 0 and 120.
test.each([
  [60, 60],
  [59.6, 60],
  [200, 120],
  [-5, 0],
])('%d seconds of use are told as %d', async (seconds, told) => {
  global.fetch = jest.fn(async () => Response.json({ locked: true, reason: null }));
  expect(await youthHeartbeat(seconds)).toMatchObject({ locked: true, reason: '', remaining_seconds: null });
  expect(JSON.parse(String(jest.mocked(global.fetch).mock.lastCall?.[1]?.body))).toEqual({ seconds: told });
});
