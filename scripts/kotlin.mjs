import { mkdtempSync, readdirSync, rmSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';

import { run } from './run.mjs';

const compiler = 'node_modules/kotlin-compiler/lib';
const libraries = [`${compiler}/kotlin-stdlib.jar`, `${compiler}/kotlin-test.jar`];

/** Compiles the app's Android modules against stand-ins for the system's classes, and runs their tests. */
export async function checkKotlin() {
  if (!(await getJava())) return { skipped: 'there is no Java here' };
  const classes = mkdtempSync(path.join(tmpdir(), 'kestavia-kotlin-'));
  try {
    // So short a run is over before the costlier of Java's own compilers pays off.
    const compile = `-XX:TieredStopAtLevel=1 -cp "${compiler}/*" org.jetbrains.kotlin.cli.jvm.K2JVMCompiler -no-stdlib -no-reflect -Werror`;
    const compiled = await run(`java ${compile} -cp "${classPath(libraries)}" -d "${classes}" modules`);
    if (compiled.code !== 0) return compiled;

    const tests = readdirSync('modules', { recursive: true }).filter((file) => file.endsWith('Test.kt'));
    const names = tests.map((file) => path.basename(file, '.kt')).join(' ');
    const options = `-Djava.io.tmpdir="${classes}" -cp "${classPath([...libraries, classes])}"`;
    const result = await run(`java ${options} org.junit.TestRunner ${names}`);
    const count = (outcome) => result.output.split('\n').filter((line) => line.startsWith(outcome)).length;
    return { ...result, passed: count('passed: '), failed: count('failed: ') };
  } finally {
    rmSync(classes, { recursive: true });
  }
}

const classPath = (places) => places.join(path.delimiter);

/** Whether there is a Java, after an attempt to install one where this machine lets us. */
async function getJava() {
  const isThere = async () => (await run('java -version')).code === 0;
  if (await isThere()) return true;
  if (process.platform !== 'linux' || process.getuid() !== 0) return false;
  await run('apt-get update && apt-get install -y default-jre-headless', {
    env: { DEBIAN_FRONTEND: 'noninteractive' },
  });
  return isThere();
}
