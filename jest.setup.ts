jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);

// The module changes classes of the device as soon as it loads, and tests have no such device.
jest.mock('expo-audio', () => ({ RecordingPresets: {} }));

// Pages need a device's browser; their scripts are tested on their own.
jest.mock('react-native-webview', () => ({ WebView: () => null }));

// Here nobody taps before a person could read. Its timer would end after the test.
jest.mock('@/components/ui/TapShield', () => ({ TapShield: () => null }));

// What a screen loads when it is first needed is compiled then, which takes long on a new machine.
jest.mock('@testing-library/react-native', () => {
  const library = jest.requireActual('@testing-library/react-native');
  library.configure({ asyncUtilTimeout: 15_000 });
  return library;
});
