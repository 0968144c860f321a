/** A phone shows the app once. */
export const onOtherTab = (_key: string, _look: () => void): void => undefined;
