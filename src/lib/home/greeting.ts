/** Greetings by the hour at which they end. */
const greetings = [
  { until: 6, text: 'dom_tabs.greeting_late_night', icon: 'moon' },
  { until: 12, text: 'dom_tabs.greeting_morning', icon: 'sun' },
  { until: 14, text: 'dom_tabs.greeting_noon', icon: 'cloudSun' },
  { until: 18, text: 'dom_tabs.greeting_afternoon', icon: 'sun' },
  { until: 24, text: 'dom_tabs.greeting_evening', icon: 'sunset' },
] as const;

export const getGreeting = (hour: number) => greetings.find(({ until }) => hour < until) ?? greetings[0];
