import { View } from 'react-native';

import { SourceChoices } from '@/components/sources/SourceChoices';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import type { Materials } from '@/lib/learning/form';
import { toggled, useSources, type Source } from '@/lib/sources/queries';

const sections = [
  { kind: 'unassignedKnowledge', title: 'learning.section_kb' },
  { kind: 'books', title: 'learning.section_book' },
  { kind: 'notebooks', title: 'learning.section_notebook' },
] as const;

type MaterialKind = keyof Materials;

interface SourcesStepProps {
  chosen: Materials;
  onChange: (chosen: Materials) => void;
  onNext: () => void;
}

/** What a new path is to be made from. */
export function SourcesStep({ chosen, onChange, onNext }: SourcesStepProps) {
  const { t } = useTranslation();
  const count = Object.values(chosen).flat().length;

  const toggle = (kind: MaterialKind, source: Source) =>
    onChange({ ...chosen, [kind]: toggled(chosen[kind], source) });

  return (
    <>
      <Text color="textSecondary">{t('learning.sources_desc')}</Text>
      {sections.map(({ kind, title }) => (
        <Section
          key={kind}
          kind={kind}
          title={t(title)}
          chosen={chosen[kind]}
          onToggle={(source) => toggle(kind, source)}
        />
      ))}
      <Button
        label={[t('common.next'), count > 0 && `${t('learning.selected_count')} ${count}`]
          .filter(Boolean)
          .join(' · ')}
        onPress={onNext}
      />
    </>
  );
}

interface SectionProps {
  kind: MaterialKind;
  title: string;
  chosen: Source[];
  onToggle: (source: Source) => void;
}

function Section({ kind, title, chosen, onToggle }: SectionProps) {
  const { t } = useTranslation();
  const { data } = useSources(kind);
  return (
    <Card title={title} aside={data?.length ? `${chosen.length}/${data.length}` : undefined}>
      <View>
        <SourceChoices
          kind={kind}
          chosen={chosen}
          onToggle={onToggle}
          none={t('learning.section_empty')}
          few={2}
        />
      </View>
    </Card>
  );
}
