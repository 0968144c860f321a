import type { TextKey, Translate } from '@/i18n';

/** Questions to begin with. The text in the person's language is what is shown and what is asked. */
export const HOME_STARTERS = [
  { key: 'home.ask_1', icon: 'graduationCap' },
  { key: 'home.ask_2', icon: 'messageCircle' },
  { key: 'home.ask_3', icon: 'helpCircle' },
  { key: 'home.ask_4', icon: 'pencil' },
] as const;

/** What a person can choose for a chat that is open, in the order shown. Free chat has no capability. */
export const CHAT_CAPABILITIES = [
  {
    id: '',
    label: 'dom_ws.cap_free_chat',
    description: 'dom_ws.cap_free_chat_desc',
    icon: 'chatbubble',
  },
  {
    id: 'keen_solve',
    label: 'chat.keen_solve',
    description: 'dom_ws.cap_keen_solve_desc',
    icon: 'flash',
  },
  {
    id: 'keen_question',
    label: 'chat.keen_question',
    description: 'dom_ws.cap_keen_question_desc',
    icon: 'help-circle',
  },
  {
    id: 'mastery_path',
    label: 'chat.mastery_path',
    description: 'dom_ws.cap_mastery_path_desc',
    icon: 'school-filled',
  },
] as const;

/** New chats that open with something set, in the order shown. `params` go to the chat screen. */
export const CHAT_ENTRIES = {
  photo_solve: {
    title: 'home.photo_solve',
    subtitle: 'dom_tabs.cap_sub_photo_explain',
    icon: 'camera-filled',
    color: '#FF9F0A',
    background: '#FFF4E5',
    params: { photo_mode: 'solve', capability: 'keen_solve' },
  },
  photo_grade: {
    title: 'home.grade_homework',
    subtitle: 'dom_tabs.cap_sub_page_grade',
    icon: 'checkmark-circle',
    color: '#8B5CF6',
    background: '#F3E8FF',
    params: { photo_mode: 'grade' },
  },
  keen_question: {
    title: 'chat.keen_question',
    subtitle: 'dom_tabs.cap_sub_quiz',
    icon: 'help-circle',
    color: '#3B82F6',
    background: '#E8F0FE',
    params: { capability: 'keen_question' },
  },
  keen_solve: {
    title: 'chat.keen_solve',
    subtitle: 'dom_tabs.cap_sub_step_solve',
    icon: 'calculator-filled',
    color: '#34C759',
    background: '#E8F8ED',
    params: { capability: 'keen_solve' },
  },
} as const;

const labels = new Map<string, TextKey>([
  ['keen_question', 'chat.keen_question'],
  ['keen_solve', 'chat.keen_solve'],
  ['keen_research', 'chat.keen_research'],
  ['visualize', 'chat.visualize'],
  ['mastery_path', 'chat.mastery_path'],
  ['math_animator', 'chat.math_animator'],
]);

/** What a chat is for, by the capability that it was last used with. */
export function capabilityLabel(t: Translate, capability = ''): string {
  const label = labels.get(capability);
  return label ? t(label) : capability || t('chat.chat');
}
