/*
 * Offers two ways to start a reading collection, a picked file or a pasted link, with one name
 * field for both. Both go through a single mutation whose argument says which way was taken, so
 * one pending state locks both controls and one handler reports the errors. A result with a
 * workspace id replaces this screen with that workspace, provided the screen is still in front.
 * The formats query supplies the size limit and the list of extensions; the form can be used
 * before it has answered.
 */
import { useMutation } from '@tanstack/react-query';
import { useNavigation, useRouter } from 'expo-router';
import { useState } from 'react';
import { ActivityIndicator, StyleSheet, View } from 'react-native';

import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { useGoBack } from '@/components/frame/useGoBack';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Icon } from '@/components/ui/Icon';
import { Pressable } from '@/components/ui/Pressable';
import { Text } from '@/components/ui/Text';
import { borderRadius, shadows, spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import { dialog } from '@/lib/dialog';
import { errorText } from '@/lib/http';
import { chooseMaterial, importLink } from '@/lib/reading/importing';
import { useFormats } from '@/lib/reading/queries';

/** Starts a collection from a document or a web page. */
export default function ReadingNewScreen() {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const router = useRouter();
  const goBack = useGoBack();
  const navigation = useNavigation();
  const { data: formats } = useFormats();
  const [name, setName] = useState('');
  const [link, setLink] = useState('');

  // The argument doubles as a record of what is running: the library keeps it in `variables`, from
  // which the screen reads which control shows progress.
  const { mutate, isPending, variables } = useMutation({
    // Names and links are trimmed here and not while typing, so the fields keep what the user
    // sees. Until the formats have loaded, the size limit passed on is undefined.
    mutationFn: (from: 'file' | 'link') =>
      from === 'file'
        ? chooseMaterial(name.trim(), formats?.max_bytes)
        : importLink(link.trim(), name.trim()),
    // As an option of the hook this runs even after the screen has closed, so an import that fails
    // later is still reported.
    onError: (error) => dialog.alert(errorText(t, error), { title: t('reading.import_failed') }),
  });
  // `variables` outlives the run: after a failed link import it is still 'link'. Tying it to
  // `isPending` makes the link button stop looking busy then.
  const mode = isPending ? variables : undefined;
  const start = (from: 'file' | 'link') =>
    mutate(from, {
      // Not called once the screen is closed.
      onSuccess: (workspaceId) => {
        // A result without an id leaves the form as it is. The screen can also be mounted beneath
        // another one, and without the focus test a finished import would pull the user away from
        // there.
        if (workspaceId && navigation.isFocused()) {
          // Replacing, not pushing, takes the finished form out of the history, so going back from
          // the workspace does not land on it.
          router.replace({ pathname: '/reading/[workspaceId]', params: { workspaceId } });
        }
      },
    });

  // `isPending` locks both ways of importing, while `mode` puts the progress sign on the one that
  // was pressed. The extensions are a hint of at most 14 entries, so a list of 20 shows its first
  // 14; before they load, or when there are none, the row is left out.
  return (
    <ScrollScreen title={t('reading.new_title')}>
      <Card>
        <Input
          label={t('dom_ws.reading_collection_name')}
          placeholder={t('reading.name_placeholder')}
          value={name}
          onChangeText={setName}
        />
      </Card>
      <Pressable
        role="button"
        disabled={isPending}
        onPress={() => start('file')}
        style={[styles.upload, { backgroundColor: colors.surface }, mode === 'file' && styles.busy]}
      >
        <View style={[styles.icon, { backgroundColor: colors.infoSoft }]}>
          {mode === 'file' ? (
            <ActivityIndicator color={colors.primary} />
          ) : (
            <Icon name="upload" size={22} color={colors.primary} />
          )}
        </View>
        <View style={styles.texts}>
          <Text strong>{t('reading.upload_file')}</Text>
          <Text kind="note" color="textSecondary">
            {t('reading.upload_file_hint')}
          </Text>
        </View>
        <Icon name="chevronRight" size={18} color={colors.textMuted} />
      </Pressable>
      {formats && formats.extensions.length > 0 && (
        <View style={styles.formats}>
          {formats.extensions.slice(0, 14).map((extension) => (
            <View key={extension} style={[styles.format, { backgroundColor: colors.surface }]}>
              <Text kind="caption" color="textSecondary">
                {extension.toUpperCase()}
              </Text>
            </View>
          ))}
        </View>
      )}
      <View style={styles.or}>
        <View style={[styles.line, { backgroundColor: colors.borderStrong }]} />
        <Text kind="note" color="textSecondary">
          {t('dom_ws.or')}
        </Text>
        <View style={[styles.line, { backgroundColor: colors.borderStrong }]} />
      </View>
      <Card>
        <Input
          label={t('reading.import_url')}
          placeholder="https://…"
          value={link}
          onChangeText={setLink}
          autoCapitalize="none"
          autoCorrect={false}
          inputMode="url"
        />
        <Button
          icon="globe"
          label={t('reading.import')}
          busy={mode === 'link'}
          disabled={isPending || !link.trim()}
          onPress={() => start('link')}
          style={styles.import}
        />
      </Card>
      <Button kind="quiet" label={t('common.cancel')} onPress={goBack} />
    </ScrollScreen>
  );
}

/**
 * The two rules beside the word "or" both have flex 1 and so share the width that the word leaves,
 * whatever its length in the current language.
 */
const styles = StyleSheet.create({
  upload: {
    flexDirection: 'row',
    alignItems: 'center',
    gap: spacing.md,
    padding: spacing.base,
    borderRadius: borderRadius.base,
    ...shadows.card,
  },
  busy: { opacity: 0.6 },
  icon: {
    width: 44,
    height: 44,
    alignItems: 'center',
    justifyContent: 'center',
    borderRadius: borderRadius.md,
  },
  texts: { flex: 1, gap: 2 },
  formats: { flexDirection: 'row', flexWrap: 'wrap', gap: spacing.sm },
  format: { paddingHorizontal: spacing.sm, paddingVertical: spacing.xs, borderRadius: borderRadius.sm },
  or: { flexDirection: 'row', alignItems: 'center', gap: spacing.md },
  line: { flex: 1, height: 1 },
  import: { marginTop: spacing.md },
});
