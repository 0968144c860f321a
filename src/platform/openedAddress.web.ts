const { pathname, search } = window.location;

/** The page that was asked for, as the way from the first one; empty where it was that, or a way to sign in. */
export const openedAddress: `./${string}` | '' = /^\/(login|register|bind-phone)?$/.test(pathname)
  ? ''
  : `./${pathname.slice(1)}${search}`;
