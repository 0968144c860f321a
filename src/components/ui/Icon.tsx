import { Platform, type StyleProp, type ViewStyle } from 'react-native';
import Svg, { Circle, Line, Path, Polyline, Rect } from 'react-native-svg';

import { ICONS, type IconElement, type IconName } from '@/lib/icons';

export type { IconName };

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  strokeWidth?: number;
  style?: StyleProp<ViewStyle>;
}

const hidden =
  Platform.OS === 'web'
    ? { 'aria-hidden': true }
    : { importantForAccessibility: 'no-hide-descendants' as const };

/** A picture without a name of its own: the control that holds it has the label. */
export function Icon({ name, size = 20, color = '#94A3B8', strokeWidth = 2, style }: IconProps) {
  const elements: IconElement[] = ICONS[name].e;
  return (
    <Svg
      {...hidden}
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      stroke={color}
      strokeWidth={strokeWidth}
      strokeLinecap="round"
      strokeLinejoin="round"
      style={style}
    >
      {elements.map((element, index) => (
        <Shape key={index} element={element} color={color} />
      ))}
    </Svg>
  );
}

function Shape({ element, color }: { element: IconElement; color: string }) {
  const paint = { fill: element.f ? color : undefined, strokeWidth: element.sw };
  switch (element.t) {
    case 'p':
      return <Path d={element.d} {...paint} />;
    case 'c':
      return <Circle cx={element.cx} cy={element.cy} r={element.r} {...paint} />;
    case 'r':
      return (
        <Rect x={element.x} y={element.y} width={element.w} height={element.h} rx={element.rx} {...paint} />
      );
    case 'pl':
      return <Polyline points={element.pts} {...paint} />;
    case 'l':
      return <Line x1={element.x1} y1={element.y1} x2={element.x2} y2={element.y2} {...paint} />;
  }
}
