import { render, screen } from '@testing-library/react-native';
import { Path } from 'react-native-svg';

import { ICONS } from '@/lib/icons';

import { Icon } from './Icon';

test('draws lines with the stroke asked for and filled shapes without one, unheard by screen readers', () => {
  render(<Icon name="check" color="#FF0000" strokeWidth={3} />);
  expect(screen.root.props).toMatchObject({ importantForAccessibility: 'no-hide-descendants' });
  expect(screen.UNSAFE_getByType(Path).props).toMatchObject({ fill: undefined, strokeWidth: undefined });

  screen.rerender(<Icon name="chatbubble" color="#FF0000" strokeWidth={3} />);
  expect(screen.UNSAFE_getByType(Path).props).toMatchObject({ fill: '#FF0000', strokeWidth: 0 });
});

test('every icon has a whole drawing', () => {
  const broken = Object.entries(ICONS).filter(([, { e }]) => !e.length || /NaN|null/.test(JSON.stringify(e)));
  expect(broken).toEqual([]);
});
