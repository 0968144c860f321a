import { spawn } from 'node:child_process';
import { stripVTControlCharacters } from 'node:util';

const environment = { CI: '1', EXPO_OFFLINE: '1', EXPO_NO_TELEMETRY: '1', API_BASE: '' };

/** Runs a command line to its end; resolves to its exit code and all that it printed. */
export function run(command, { env, cwd } = {}) {
  return new Promise((resolve) => {
    const stdio = ['ignore', 'pipe', 'pipe'];
    const child = spawn(command, {
      shell: true,
      cwd,
      stdio,
      env: { ...process.env, ...environment, ...env },
    });
    let output = '';
    for (const stream of [child.stdout, child.stderr]) {
      stream.setEncoding('utf8').on('data', (text) => (output += text));
    }
    child.on('close', (code) => resolve({ code: code ?? 1, output: stripVTControlCharacters(output) }));
  });
}
