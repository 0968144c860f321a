export interface Person {
  user_id: number;
  /** The mobile number, or "apple_" and an id for those who came with Apple. */
  username: string;
  display_name: string;
  role: 'student' | 'teacher' | 'agent' | 'distributor';
  /** Empty until the person has proved it. */
  real_name: string;
}

const newcomer = 1008;

/** The number to sign in with for each role. Any other mobile number becomes a new student. */
export const samplePeople: readonly Person[] = [
  { user_id: 1001, username: '13800000001', display_name: 'Xiaoyu', role: 'student', real_name: '林小雨' },
  { user_id: 1002, username: '13800000002', display_name: '周老师', role: 'teacher', real_name: '周文静' },
  { user_id: 1003, username: '13800000003', display_name: 'Chen Hao', role: 'agent', real_name: '陈浩' },
  { user_id: 1004, username: '13800000004', display_name: '王丽', role: 'distributor', real_name: '王丽' },
  { user_id: 1005, username: '13800000005', display_name: '一鸣', role: 'student', real_name: '' },
  { user_id: 1006, username: '13800000006', display_name: 'Ruoxi', role: 'student', real_name: '' },
  { user_id: 1007, username: '13800000007', display_name: '李老师', role: 'teacher', real_name: '李卓' },
  { user_id: newcomer, username: '13800000008', display_name: 'Anan', role: 'student', real_name: '' },
];

/** Everyone else finds samples in each feature. */
export const beginsWithNothing = (user_id: number) => user_id === newcomer;
