/** Where people reach us, and whom else they may turn to. These are settings: nothing else names an address. */

/** The online customer service, a chat in WeChat. */
export const KEFU_URL = 'https://kestavia.com/support';

/** The support hotline, as people read it. */
export const KEFU_PHONE = '400-000-0000';

export const SERVICE_HOURS = '9:00-18:00';

/** The national centre for reports of illegal content, 12377. */
export const REPORTING_CENTRE_URL = 'https://www.12377.cn';
