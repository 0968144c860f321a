/** A page can't close itself, but it can leave. */
export const exitApp = () => window.location.replace('about:blank');
