/** A mobile number of mainland China. */
export const PHONE_RE = /^1[3-9]\d{9}$/;

/** Enough of a number for its owner to know it. */
export const maskPhone = (phone: string) => `${phone.slice(0, 3)}****${phone.slice(-4)}`;
