import { ExpoRoot } from 'expo-router';

import { screens } from './screens';

export const App = () => <ExpoRoot context={screens} />;
