import { useRouter } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { ClassPreview } from '@/components/class-code/ClassPreview';
import { CodeBoxes } from '@/components/class-code/CodeBoxes';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Banner } from '@/components/homework/Banner';
import { Button } from '@/components/ui/Button';
import { Input } from '@/components/ui/fields/Input';
import { IconNote } from '@/components/ui/IconNote';
import { Text } from '@/components/ui/Text';
import { borderRadius, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { useClassPreview, useJoinClass } from '@/lib/homework/queries';
import { refusalText, RequestError } from '@/lib/http';
import { useAuth } from '@/lib/session';

/** Joins the class behind a code, under the name that its teachers will see. */
export default function JoinClassScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const { status } = useAuth();
  const [code, setCode] = useState('');
  const [typedName, setTypedName] = useState<string | null>(null);
  const name = typedName ?? status?.real_name ?? '';
  const preview = useClassPreview(code);
  const join = useJoinClass();
  const found = preview.data;
  const explain = (error: Error) => refusalText(t, error, 'dom_hw.err.', t('dom_hw.err.generic'));

  const confirm = () =>
    join.mutate({ code, realName: name }, { onSuccess: () => router.dismissTo('/(modal)/homework') });

  return (
    <ScrollScreen title={t('dom_hw.join_title')}>
      <Text color="textSecondary" centered>
        {t('dom_hw.join_hint')}
      </Text>
      <CodeBoxes
        label={t('dom_hw.empty_btn')}
        code={code}
        disabled={join.isPending}
        onChange={(next) => {
          setCode(next);
          join.reset();
        }}
      />
      <View style={styles.name}>
        <Input
          label={t('dom_hw.join_name_label')}
          value={name}
          onChangeText={setTypedName}
          maxLength={40}
          autoComplete="name"
          editable={!join.isPending}
          error={found && !name.trim() ? t('dom_hw.join_name_required') : undefined}
        />
        <Text kind="note" color="textSecondary">
          {t('dom_hw.join_name_placeholder')}
        </Text>
      </View>
      {preview.isFetching && (
        <View style={styles.checking}>
          <ActivityIndicator size="small" color={colors.primary} />
          <Text kind="note" color="textSecondary">
            {t('dom_hw.join_previewing')}
          </Text>
        </View>
      )}
      {preview.error && !preview.isFetching && (
        <>
          <Banner tone="bad" text={explain(preview.error)} />
          {isWithoutReason(preview.error) && (
            <Button kind="link" label={t('common.retry')} onPress={() => void preview.refetch()} />
          )}
        </>
      )}
      {found && (
        <>
          <ClassPreview found={found} />
          <View style={[styles.panel, { backgroundColor: colors.infoSoft }]}>
            <IconNote icon="lock" color="infoText" text={t('dom_hw.join_privacy')} />
          </View>
          {join.error && <Banner tone="bad" text={explain(join.error)} />}
          <Button
            label={t('dom_hw.join_confirm')}
            busy={join.isPending || join.isSuccess}
            disabled={!name.trim()}
            onPress={confirm}
          />
        </>
      )}
    </ScrollScreen>
  );
}

/** The code may be good all the same. */
const isWithoutReason = (error: Error) => !(error instanceof RequestError && error.code);

const styles = StyleSheet.create({
  name: { gap: spacing.xs },
  checking: { flexDirection: 'row', justifyContent: 'center', gap: spacing.sm },
  panel: { padding: spacing.md, borderRadius: borderRadius.md },
});
