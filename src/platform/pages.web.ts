export const docBaseUrl = () => `${window.location.origin}/`;
