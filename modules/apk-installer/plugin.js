const { AndroidConfig, withAndroidManifest } = require('expo/config-plugins');

const providerName = 'com.kestavia.installer.UpdateProvider';

/** Lets the app ask the system to install a package, and lets the system's installer read that package. */
module.exports = function withApkInstaller(config) {
  const allowed = AndroidConfig.Permissions.withPermissions(config, [
    'android.permission.REQUEST_INSTALL_PACKAGES',
  ]);
  return withAndroidManifest(allowed, (project) => {
    const app = AndroidConfig.Manifest.getMainApplicationOrThrow(project.modResults);
    const others = (app.provider ?? []).filter(({ $ }) => $['android:name'] !== providerName);
    app.provider = [...others, provider];
    return project;
  });
};

const provider = {
  $: {
    'android:name': providerName,
    'android:authorities': '${applicationId}.updates',
    'android:exported': 'false',
    'android:grantUriPermissions': 'true',
  },
  'meta-data': [
    {
      $: {
        'android:name': 'android.support.FILE_PROVIDER_PATHS',
        'android:resource': '@xml/update_paths',
      },
    },
  ],
};
