import { getGreeting } from './greeting';
import { homeMetrics } from './metrics';

test('the greeting follows the hour', () => {
  const greetings = [0, 5, 6, 11, 12, 13, 14, 17, 18, 23].map((hour) => {
    const { text, icon } = getGreeting(hour);
    return `${text.replace('dom_tabs.greeting_', '')} ${icon}`;
  });
  expect(greetings).toEqual([
    'late_night moon',
    'late_night moon',
    'morning sun',
    'morning sun',
    'noon cloudSun',
    'noon cloudSun',
    'afternoon sun',
    'afternoon sun',
    'evening sunset',
    'evening sunset',
  ]);
});

test.each([
  [320, 20, 86.66, 71.06],
  [375, 22.5, 103.33, 84.73],
  [480, 26, 123, 100.86],
  [600, 26, 123, 100.86],
])('a window of %i points', (width, padX, cellWidth, cellHeight) => {
  const { padX: actual, cell } = homeMetrics(width);
  expect([actual, cell.width]).toEqual([padX, cellWidth]);
  expect(cell.height).toBeCloseTo(cellHeight, 2);
});
