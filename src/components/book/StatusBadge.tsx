import { Badge } from '@/components/ui/figures/Badge';
import { useTheme, type ColorName } from '@/components/ui/theme';
import { useTranslation, type Translate } from '@/i18n';

const calm = { color: 'textSecondary', background: 'borderStrong' } as const;
const waiting = { color: 'infoText', background: 'infoSoft' } as const;
const running = { color: 'warningText', background: 'warningSoft' } as const;
const done = { color: 'successText', background: 'successSoft' } as const;
const failed = { color: 'dangerText', background: 'dangerSoft' } as const;

const looks = new Map<string, { color: ColorName; background: ColorName }>([
  ['spine', waiting],
  ['spine_ready', waiting],
  ['spine_generating', running],
  ['compiling', running],
  ['compiled', done],
  ['ready', done],
  ['completed', done],
  ['error', failed],
]);

interface StatusBadgeProps {
  /** Of a book. */
  status: string;
  /** Says more than the status. */
  label?: string;
}

export function StatusBadge({ status, label }: StatusBadgeProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const { color, background } = looks.get(status) ?? calm;
  return (
    <Badge label={label ?? statusText(t, status)} color={colors[color]} background={colors[background]} />
  );
}

/** The same for a book and its pages. One that the app doesn't know shows as it came. */
export const statusText = (t: Translate, status: string) => t(`book.status_${status}`, status);
