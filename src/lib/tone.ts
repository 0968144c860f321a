/** What a state means to people; a plain fact looks like what is `busy`. The theme gives each its colours. */
export type Tone = 'good' | 'busy' | 'warning' | 'bad' | 'quiet';
