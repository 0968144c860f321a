import type { StyleProp, ViewStyle } from 'react-native';
import Svg, { Circle, Line, Path, Polyline, Rect } from 'react-native-svg';
import { ICONS, type IconElement, type IconName } from './icons';

export type { IconName };

interface IconProps {
  name: IconName;
  size?: number;
  color?: string;
  strokeWidth?: number;
  style?: StyleProp<ViewStyle>;
}

/** A picture only: the control around it carries the label. */
export function Icon({ name, size = 20, color = '#94A3B8', strokeWidth = 2, style }: IconProps) {
  const elements: IconElement[] = ICONS[name].e;
  return (
    <Svg
      width={size}
      height={size}
      viewBox="0 0 24 24"
      fill="none"
      strokeLinecap="round"
      strokeLinejoin="round"
      style={style}
      aria-hidden
      accessibilityElementsHidden
      importantForAccessibility="no-hide-descendants"
    >
      {elements.map((element, index) => draw(element, index, color, strokeWidth))}
    </Svg>
  );
}

function draw(element: IconElement, key: number, color: string, strokeWidth: number) {
  const paint = { stroke: color, strokeWidth: element.sw ?? strokeWidth, fill: element.f ? color : 'none' };
  switch (element.t) {
    case 'p':
      return <Path key={key} d={element.d} {...paint} />;
    case 'c':
      return <Circle key={key} cx={element.cx} cy={element.cy} r={element.r} {...paint} />;
    case 'r':
      return (
        <Rect
          key={key}
          x={element.x}
          y={element.y}
          width={element.w}
          height={element.h}
          rx={element.rx}
          {...paint}
        />
      );
    case 'pl':
      return <Polyline key={key} points={element.pts} {...paint} />;
    case 'l':
      return <Line key={key} x1={element.x1} y1={element.y1} x2={element.x2} y2={element.y2} {...paint} />;
  }
}
