import { render, screen } from '@testing-library/react-native';

import { Span, Text } from './Text';

test('a file can not pass for another kind by turning its name around', () => {
  const name = 'holiday\u202Egpj.apk';
  render(
    <Text>
      {name} · <Span>{name}</Span>
    </Text>,
  );
  expect(screen.getByText('holidaygpj.apk · holidaygpj.apk')).toBeTruthy();
});
