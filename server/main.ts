import { existsSync } from 'node:fs';
import path from 'node:path';
import { parseArgs } from 'node:util';

import { SMS_CODE } from './auth';
import { samplePeople } from './people';
import { startSandbox } from './start';

const builtApp = path.resolve(__dirname, '../dist/web');

async function main() {
  const { values } = parseArgs({
    options: {
      port: { type: 'string', default: process.env.PORT ?? '8787' },
      web: {
        type: 'string',
        default: process.env.WEB_ROOT ?? (existsSync(`${builtApp}/index.html`) ? builtApp : undefined),
      },
    },
  });
  const { url } = await startSandbox({ port: Number(values.port), webRoot: values.web });
  console.log(
    `Kestavia's sandbox server: ${url}${values.web ? '' : ' (without the app, which is not built)'}`,
  );
  console.log(`Sign in with any mobile number and the code ${SMS_CODE}. Numbers with a role:`);
  for (const { username, role, real_name } of samplePeople)
    console.log(`  ${username}  ${role}, ${real_name}`);
}

main().catch((error: NodeJS.ErrnoException) => {
  console.error(
    error.code === 'EADDRINUSE' ? 'The port is taken: choose another with --port.' : error.message,
  );
  process.exitCode = 1;
});
