/** A mobile number of mainland China. */
export const PHONE_RE = /^1[3-9]\d{9}$/;

/** Enough of a number for its owner to know it. Whatever is no such number stays as it is. */
export const maskPhone = (phone: string) => phone.trim().replace(/^(1[3-9]\d)\d{4}(\d{4})$/, '$1****$2');
