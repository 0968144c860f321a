import { useState } from 'react';

import { Button } from '@/components/ui/Button';
import { ChoiceRow } from '@/components/ui/fields/ChoiceRow';
import { ListNotice } from '@/components/ui/ListNotice';
import { Rows } from '@/components/ui/Rows';
import { useTranslation } from '@/i18n';
import { errorText } from '@/lib/http';
import { useSources, type Source, type SourceKind } from '@/lib/sources/queries';

interface SourceChoicesProps {
  kind: SourceKind;
  /** In the order in which they were chosen. They show even if the list can't be read, unless nothing but a key is known. */
  chosen: readonly Source[];
  onToggle: (source: Source) => void;
  /** What to say when there is nothing to choose from. */
  none: string;
  /** Their order counts, so each tells its place. */
  numbered?: boolean;
  /** How many can be chosen. */
  most?: number;
  /** How many show before someone asks for more. */
  few?: number;
  /** Off while nobody sees the choices. */
  enabled?: boolean;
}

/** Sources of one kind, in a page or a sheet. Beside other kinds, each list comes and fails by itself. */
export function SourceChoices({
  kind,
  chosen,
  onToggle,
  none,
  numbered = false,
  most = Infinity,
  few = Infinity,
  enabled,
}: SourceChoicesProps) {
  const { t } = useTranslation();
  const { data, error, isFetching, refetch } = useSources(kind, { enabled });
  const placeOf = ({ key }: Source) => chosen.findIndex((other) => other.key === key) + 1;
  const [showsAll, setShowsAll] = useState(false);
  const unlisted = chosen.filter(({ key, label }) => label && !data?.some((other) => other.key === key));
  const sources = [...(data ?? []), ...unlisted];

  return (
    <>
      <Rows items={sources.slice(0, showsAll ? Infinity : few)}>
        {(source) => {
          const place = placeOf(source);
          return (
            <ChoiceRow
              key={source.key}
              label={numbered && place ? `${place}. ${source.label}` : source.label}
              note={source.isPublic ? t('dom_kbmarket.public_on') : undefined}
              checked={place > 0}
              disabled={!place && chosen.length >= most}
              onPress={() => onToggle(source)}
            />
          );
        }}
      </Rows>
      {sources.length > few && (
        <Button
          kind="link"
          icon={showsAll ? 'chevronUp' : 'chevronDown'}
          label={showsAll ? t('learning.show_less') : `${t('learning.show_more')} (${sources.length - few})`}
          onPress={() => setShowsAll(!showsAll)}
        />
      )}
      {data?.length === 0 && unlisted.length === 0 && <ListNotice text={none} />}
      {!data &&
        (error && !isFetching ? (
          <ListNotice text={errorText(t, error)} onRetry={() => void refetch()} />
        ) : (
          <ListNotice />
        ))}
    </>
  );
}
