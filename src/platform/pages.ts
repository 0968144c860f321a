/** Where pages find the files of `assets/`: the app's own asset folder. */
export const docBaseUrl = () => 'file:///android_asset/';
