const loading = new Map<string, Promise<void>>();

/** Loads a renderer of `assets/vendor` when it is first needed. After a failure the next need tries again. */
export function loadRenderer(file: string): Promise<void> {
  const known = loading.get(file);
  if (known) return known;
  const loaded = new Promise<void>((resolve, reject) => {
    const script = document.createElement('script');
    script.src = `vendor/${file}`;
    script.onload = () => resolve();
    script.onerror = () => {
      loading.delete(file);
      script.remove();
      reject(new Error(`${file} could not be loaded`));
    };
    document.head.append(script);
  });
  loading.set(file, loaded);
  return loaded;
}
