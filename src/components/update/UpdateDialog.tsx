/** Where a newer version of the app will be offered, over the tabs. */
export const UpdateDialog = () => null;
