/** The page that was asked for, empty where it was the first one. */
export const openedAddress =
  window.location.pathname === '/' ? '' : window.location.pathname + window.location.search;
