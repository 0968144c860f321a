export const namePage = (_name: string) => {};
