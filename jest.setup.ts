jest.mock(
  'react-native-safe-area-context',
  () => jest.requireActual('react-native-safe-area-context/jest/mock').default,
);

// The module changes classes of the device as soon as it loads, and tests have no such device.
jest.mock('expo-audio', () => ({ RecordingPresets: {} }));

// Pages need a device's browser; their scripts are tested on their own.
jest.mock('react-native-webview', () => ({ WebView: () => null }));
