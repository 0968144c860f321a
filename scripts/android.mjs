/*
 * Checks the Android build and, when run directly, starts the app on a device. One check bundles
 * the code and compiles it to bytecode; another has the native project generated in a temporary
 * folder and tests the files that come out. Both hand back a result object for the caller to
 * report, where a failed step's result is passed on unchanged. Relative paths such as `dist` and
 * `node_modules` mean that it has to run from the project's root.
 */
import { spawnSync } from 'node:child_process';
import { cpSync, existsSync, mkdtempSync, readFileSync, rmSync, symlinkSync } from 'node:fs';
import { tmpdir } from 'node:os';
import path from 'node:path';
import { fileURLToPath } from 'node:url';

import { buildApp, findAndroidCode } from './build.mjs';
import { buildPages } from './pages.mjs';
import { run } from './run.mjs';

/** Anew each time, or an older project would keep its page scripts, version and permissions. */
const writeProject =
  'expo prebuild -p android --clean --no-install --template expo-template-bare-minimum@56.0.37';

/** The network, the camera, the microphone and photos, as the app's notices say, and its own updates. */
const allowedPermissions = [
  'INTERNET',
  'CAMERA',
  'RECORD_AUDIO',
  'MODIFY_AUDIO_SETTINGS',
  'READ_EXTERNAL_STORAGE',
  'WRITE_EXTERNAL_STORAGE',
  'REQUEST_INSTALL_PACKAGES',
];

/**
 * Folders of the compiler package, by `process.platform`. On a platform that is not listed the
 * lookup is undefined, and `path.resolve` throws.
 */
const compilers = { linux: 'linux64-bin', darwin: 'osx-bin', win32: 'win64-bin' };

/** Builds the app's code for phones, down to the bytecode that their engine runs. */
export async function checkAndroidBundle() {
  // A build that is skipped because its files are unchanged also counts as code 0, so the bytecode
  // is compiled anew in that case too.
  const result = await buildApp('android');
  return result.code === 0 ? compileBytecode('dist') : result;
}

/** Writes `android/app.hbc` beside the code that `exportApp` has put into this folder. */
export function compileBytecode(output) {
  const compiler = path.resolve(
    'node_modules/hermes-compiler/hermesc',
    compilers[process.platform],
    'hermesc',
  );
  const folder = path.join(output, 'android');
  // A release holds no debug data either.
  const options = '-w -O -g0 -emit-binary';
  // The command is one string, so the quotes keep paths with spaces in one piece.
  return run(`"${compiler}" ${options} -out "${folder}/app.hbc" "${findAndroidCode(folder)}"`);
}

/** Has the Android project written, outside the tree, and looks at what a phone will make of it. */
export async function checkAndroidProject() {
  // Comes before the copying below, so that the copies are taken after the pages are built.
  buildPages();
  const project = mkdtempSync(path.join(tmpdir(), 'kestavia-android-'));
  try {
    for (const name of ['package.json', 'app.config.ts', 'assets', 'modules']) {
      if (existsSync(name)) cpSync(name, path.join(project, name), { recursive: true });
    }
    // The project borrows the installed packages instead of installing its own. The link type
    // matters on Windows alone, where a junction needs no special rights but does need an absolute
    // target, hence `path.resolve`.
    symlinkSync(path.resolve('node_modules'), path.join(project, 'node_modules'), 'junction');
    const result = await run(writeProject, { cwd: project });
    // `examine` reads its files synchronously, so it is done before `finally` deletes the folder.
    // Were it to become async, it would have to be awaited here.
    return result.code === 0 ? examine(path.join(project, 'android/app')) : result;
  } finally {
    // Runs after failures and exceptions too. Removing the folder removes the link to the
    // packages, not the packages behind it.
    rmSync(project, { recursive: true, force: true });
  }
}

/**
 * Compares the generated files with what the app promises, by searching their text. A file that is
 * missing among those read here throws, rather than counting as a failed check.
 */
function examine(app) {
  const gradle = readFileSync(path.join(app, 'build.gradle'), 'utf8');
  const manifest = readFileSync(path.join(app, 'src/main/AndroidManifest.xml'), 'utf8');
  const texts = readFileSync(path.join(app, 'src/main/res/values/strings.xml'), 'utf8');
  const traffic = readFileSync(path.join(app, 'src/main/res/xml/network_security_config.xml'), 'utf8');
  const properties = readFileSync(path.join(app, '../gradle.properties'), 'utf8');
  const { autolinking } = JSON.parse(readFileSync('package.json', 'utf8')).expo;
  const [, apiHost] = /https:\/\/([\w.]+)/.exec(readFileSync('src/platform/server.ts', 'utf8'));
  // Collects the short names of Android's own permissions. An entry with `tools:node="remove"` is
  // there to take a permission out of the merged manifest, so it does not count as asked for.
  const permissions = [
    ...manifest.matchAll(/<uses-permission android:name="android\.permission\.(\w+)"([^>]*)/g),
  ]
    .filter(([, , rest]) => !rest.includes('tools:node="remove"'))
    .map(([, name]) => name);

  // The keys are sentences because a failed one is printed after "Not so: ". The last key lists
  // the permissions found, so its failure shows which names to compare with the allowed ones.
  const checks = {
    'Its package is com.kestavia.app': gradle.includes("applicationId 'com.kestavia.app'"),
    'It is named Kestavia': texts.includes('<string name="app_name">Kestavia</string>'),
    'It opens kestavia: links': manifest.includes('android:scheme="kestavia"'),
    'It holds what pages load': existsSync(path.join(app, 'src/main/assets/vendor/katex.min.css')),
    'It has an icon of its own': existsSync(path.join(app, 'src/main/res/mipmap-anydpi-v26/ic_launcher.xml')),
    'It may install updates, which only the installer can read':
      permissions.includes('REQUEST_INSTALL_PACKAGES') &&
      /authorities="\$\{applicationId\}\.updates" android:exported="false"/.test(manifest),
    "Its releases are not signed with the template's key, which everybody has":
      !gradle.includes('debug.keystore') &&
      gradle.includes("signingConfig signingConfigs.findByName('release')"),
    'Neither backups nor copies to a new phone hold its files':
      manifest.includes('android:allowBackup="false"') && manifest.includes('android:dataExtractionRules='),
    'It loads pictures without encryption, but asks its server nothing that way':
      manifest.includes('android:networkSecurityConfig="@xml/network_security_config"') &&
      traffic.includes('<base-config cleartextTrafficPermitted="true"') &&
      traffic.includes(`<domain-config cleartextTrafficPermitted="false"><domain>${apiHost}</domain>`),
    "Its camera comes without Google's barcode scanner, which only a camera built here can leave out":
      properties.includes('expo.camera.barcode-scanner-enabled=false') &&
      autolinking.buildFromSource?.includes('expo-camera'),
    [`It asks for no needless permission (${permissions.join(', ')})`]: permissions.every((name) =>
      allowedPermissions.includes(name),
    ),
  };
  // Any falsy value fails, including the undefined that a missing `buildFromSource` gives.
  const failures = Object.keys(checks).filter((name) => !checks[name]);
  return {
    passed: Object.keys(checks).length - failures.length,
    failed: failures.length,
    output: failures.map((name) => `Not so: ${name}`).join('\n'),
  };
}

/** Builds the app as it is published, and starts it on the phone or emulator that is connected. */
function startOnPhone() {
  buildPages();
  for (const command of [writeProject, 'expo run:android --variant release']) {
    // The project must be written before it can be run, so the first failure ends the script. A
    // command killed by a signal has the status null and ends it as well.
    const { status } = spawnSync(command, { shell: true, stdio: 'inherit' });
    if (status !== 0) process.exit(1);
  }
}

// True when this script is started itself. Importing it for its checks must not start a phone.
if (process.argv[1] === fileURLToPath(import.meta.url)) startOnPhone();
