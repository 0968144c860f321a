import { useRouter } from 'expo-router';
import type { ReactNode } from 'react';
import { StyleSheet, View } from 'react-native';

import { Button } from '@/components/ui/Button';
import { EmptyState } from '@/components/ui/EmptyState';
import { ErrorView } from '@/components/ui/ErrorView';
import { ListNotice } from '@/components/ui/ListNotice';
import { LoadingView } from '@/components/ui/LoadingView';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { errorText, isForbidden } from '@/lib/http';

/** What a query tells of itself. */
export interface Loading<Data = unknown> {
  data: Data | undefined;
  error: Error | null;
  isFetching: boolean;
  refetch: () => Promise<unknown>;
}

interface LoadingTexts {
  /** Stands under the spinner. */
  message?: string;
  /** Says what failed, in place of the reason. */
  failure?: string;
  /** Tells the reason, where a feature has words of its own for it. */
  explain?: (error: Error) => string;
  /** Takes no more room than a card or a sheet has. */
  small?: boolean;
}

interface LoadedProps<Data> extends LoadingTexts {
  query: Loading<Data>;
  children: (data: Data) => ReactNode;
}

/** Content that comes from the server: a spinner until it is there, a failure with a retry, or what it was before. */
export function Loaded<Data>({ query, children, ...texts }: LoadedProps<Data>) {
  if (query.data === undefined) return <NotLoaded query={query} {...texts} />;
  return (
    <>
      <ReloadFailure query={query} explain={texts.explain} />
      {children(query.data)}
    </>
  );
}

/** In place of content that never came. */
export function NotLoaded({ query, message, failure, explain, small }: LoadingTexts & { query: Loading }) {
  const { t } = useTranslation();
  if (!query.error || query.isFetching) return small ? <ListNotice /> : <LoadingView message={message} />;
  const reason = failure ?? explain?.(query.error) ?? errorText(t, query.error);
  if (isForbidden(query.error) && !small) return <Forbidden reason={reason} />;
  const retry = () => void query.refetch();
  return small ? (
    <ListNotice text={reason} onRetry={retry} />
  ) : (
    <ErrorView message={reason} onRetry={retry} />
  );
}

/** For who may not see the content: another try would change nothing, but someone can tell more. */
export function Forbidden({ reason }: { reason: string }) {
  const { t } = useTranslation();
  const router = useRouter();
  return (
    <EmptyState
      icon="lock"
      text={reason}
      actionLabel={t('dom_tabs.online_support')}
      onAction={() => router.navigate('/(modal)/support')}
    />
  );
}

/** A line beside old content that could not be loaded anew. */
export function ReloadFailure({ query, explain }: Pick<LoadingTexts, 'explain'> & { query: Loading }) {
  if (!query.error || query.data === undefined) return null;
  return (
    <FailureLine
      error={query.error}
      explain={explain}
      busy={query.isFetching}
      onRetry={() => void query.refetch()}
    />
  );
}

interface FailureLineProps extends Pick<LoadingTexts, 'explain'> {
  error: Error;
  busy?: boolean;
  onRetry: () => void;
}

/** Why something beside the content that shows is missing. */
export function FailureLine({ error, explain, busy, onRetry }: FailureLineProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  return (
    <View style={[styles.failure, { backgroundColor: colors.dangerSoft }]}>
      <Text role="alert" kind="note" color="dangerText" style={styles.text}>
        {explain?.(error) ?? errorText(t, error)}
      </Text>
      <Button kind="link" label={t('common.retry')} busy={busy} onPress={onRetry} />
    </View>
  );
}

const styles = StyleSheet.create({
  failure: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.sm,
    paddingLeft: spacing.md,
    borderRadius: borderRadius.md,
  },
  text: { flex: 1 },
});
