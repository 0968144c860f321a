/*
 * Starts the sandbox server from the command line and prints its address, the sign-in code and the
 * people who have a role. Flags win over environment variables, which win over the defaults.
 */
import { existsSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { SMS_CODE } from './auth';
import { samplePeople } from './people';
import { startSandbox } from './start';

const builtApp = path.resolve(__dirname, '../dist/web');
const defaultPort = process.env.PORT ?? '8787';
/**
 * Stays undefined when no build with an index.html is found, and the start message then says that
 * the app is not there.
 */
const defaultWeb = process.env.WEB_ROOT ?? (existsSync(`${builtApp}/index.html`) ? builtApp : undefined);

async function main() {
  const { port, web } = parseArgs({
    options: { port: { type: 'string', default: defaultPort }, web: { type: 'string', default: defaultWeb } },
  }).values;
  const { url } = await startSandbox({ port: Number(port), webRoot: web });
  console.log(`The sandbox server is at ${url}${web ? '' : ', without the app, which is not built yet'}`);
  console.log(`Sign in with any mobile number and the code ${SMS_CODE}. These have a role:`);
  for (const person of samplePeople)
    console.log(`  ${person.username}  ${person.role}, ${person.display_name}`);
}

main().catch((error: NodeJS.ErrnoException) => {
  const taken = error.code === 'EADDRINUSE';
  console.error(taken ? 'The port is taken: choose another with --port.' : error.message);
  process.exitCode = 1;
});
