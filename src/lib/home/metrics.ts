const clamp = (value: number, low: number, high: number) => Math.min(Math.max(value, low), high);

/** The sizes of the home screen. They grow with the window, from small phones to large ones, and no further. */
export function homeMetrics(windowWidth: number) {
  const width = clamp(windowWidth, 320, 480);
  /** 0 up to a usual phone, 1 from a large one on. */
  const k = clamp((width - 375) / 65, 0, 1);
  const padX = clamp(0.06 * width, 20, 26);
  const gap = 10;
  const inner = width - 2 * padX;
  const cellW = Math.min(123, Math.floor(((inner - 2 * gap) / 3) * 100) / 100);

  return {
    padX,
    gap,
    /** Below each block. */
    mb: 16 + 3 * k,
    title: clamp(0.058 * width, 22, 26),
    newChat: { height: 68 + 9 * k, title: 16 + 2 * k, subtitle: 12.5 + 1.5 * k, button: 34 + 4 * k },
    feature: { height: ((inner - gap) / 2) * 0.7, icon: 30 + 4 * k, title: 16 + k, subtitle: 12.5 + 1.5 * k },
    plan: {
      height: 66 + 8 * k,
      icon: 24 + 3 * k,
      title: 15 + 2 * k,
      subtitle: 12 + 1.5 * k,
      pill: 32 + 4 * k,
    },
    cell: {
      width: cellW,
      height: 0.82 * cellW,
      icon: clamp(0.28 * cellW, 26, 34),
      label: clamp(0.125 * cellW, 13, 15.5),
    },
    row: {
      height: 54 + 7 * k,
      icon: 22 + 3 * k,
      title: 14.5 + 1.5 * k,
      subtitle: 12 + 1.5 * k,
      avatar: 34 + 4 * k,
    },
    chip: 12.5 + 1.5 * k,
  };
}

export type HomeMetrics = ReturnType<typeof homeMetrics>;
