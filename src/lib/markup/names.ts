export const names = (list: string) => new Set(list.trim().split(/\s+/));
