import 'expo-router/entry';

// Browsers fetch a screen when it is first opened. What every start needs comes at once: the launch screen,
// and the layouts, whose settings the router must know before it shows anything.
require.context('./routes', true, /(_layout|^\.\/index)\.tsx$/);
