export const difficulties = [
  { value: '', label: 'exam.difficulty.Auto' },
  { value: 'easy', label: 'exam.difficulty.Easy' },
  { value: 'medium', label: 'exam.difficulty.Medium' },
  { value: 'hard', label: 'exam.difficulty.Hard' },
] as const;
