import { spawn } from 'node:child_process';
import { createServer } from 'node:net';

/** The first port from this one on that nobody uses. */
export function freePort(port) {
  return new Promise((resolve) => {
    const probe = createServer();
    probe.once('error', () => resolve(freePort(port + 1)));
    probe.listen(port, '127.0.0.1', () => probe.close(() => resolve(port)));
  });
}

/** Starts programs of the installed packages in this terminal. When one ends, all end, as they do on Ctrl+C. */
export function runTogether(...programs) {
  const children = programs.map(({ file, args, env, keyboard = 'ignore' }) =>
    spawn(process.execPath, [`node_modules/${file}`, ...args.map(String)], {
      stdio: [keyboard, 'inherit', 'inherit'],
      env: { ...process.env, ...env },
    }),
  );
  let ending = false;
  const end = (code) => {
    if (ending) return;
    ending = true;
    process.exitCode = code;
    for (const child of children) child.kill();
  };
  for (const child of children) child.once('exit', end);
  process.on('SIGTERM', () => end(0));
  // On Ctrl+C the terminal itself tells every program to end.
  process.on('SIGINT', () => (ending = true));
}

/** Opens an address in the person's browser, if there is one, as soon as something answers there. */
export async function openBrowser(url) {
  const hasScreen = process.platform !== 'linux' || process.env.DISPLAY || process.env.WAYLAND_DISPLAY;
  if (process.env.CI || !hasScreen) return;
  while (!(await fetch(url).catch(() => undefined))) await new Promise((resolve) => setTimeout(resolve, 100));
  const openers = { darwin: ['open'], win32: ['cmd', '/c', 'start'] };
  const [command, ...options] = openers[process.platform] ?? ['xdg-open'];
  spawn(command, [...options, url], { stdio: 'ignore', detached: true })
    .on('error', () => undefined)
    .unref();
}
