import { useLocalSearchParams, useRouter } from 'expo-router';
import { useEffect, useState } from 'react';
import { StyleSheet } from 'react-native';

import { Materials } from '@/components/exam/Materials';
import { PaperOptions } from '@/components/exam/PaperOptions';
import { ScrollScreen } from '@/components/frame/ScrollScreen';
import { Button } from '@/components/ui/Button';
import { Card } from '@/components/ui/Card';
import { Input } from '@/components/ui/fields/Input';
import { Text } from '@/components/ui/Text';
import { useTranslation } from '@/i18n';
import { useKeptText } from '@/lib/drafts';
import { getExam } from '@/lib/exams/client';
import {
  buildExamConfig,
  DEFAULT_EXAM_FORM,
  fillFrom,
  formFrom,
  normalizeKbRefs,
  validateExamForm,
  type ExamForm,
} from '@/lib/exams/form';
import { examJob } from '@/lib/exams/job';
import { examsChanged } from '@/lib/exams/queries';
import { useIntake } from '@/lib/intake';
import { isActive, jobErrorText, jobProgressText, useJob } from '@/lib/jobs';
import type { Source } from '@/lib/sources/queries';

/** Describes a paper and has it made. With an earlier one in the address, a changed one is made from that. */
export default function ExamWizardScreen() {
  const { t, language } = useTranslation();
  const router = useRouter();
  const {
    parentPaperId = '',
    grade,
    subject,
  } = useLocalSearchParams<{
    parentPaperId?: string;
    grade?: string | string[];
    subject?: string | string[];
  }>();
  const [first] = useState<ExamForm>(() => ({
    ...DEFAULT_EXAM_FORM,
    grade: [grade].flat()[0]?.trim() ?? '',
    subject: [subject].flat()[0]?.trim() ?? '',
  }));
  const [form, setForm] = useState(first);
  const [bases, setBases] = useState<Source[]>([]);
  const [written, keepWritten] = useKeptText(`exam ${parentPaperId}`);
  const [notices, setNotices] = useState<string[]>([]);
  const intake = useIntake();
  const { state, start, cancel } = useJob(examJob);
  const isRunning = isActive(state);

  // What was being written when the app was closed.
  if (written && form.prompt !== written) setForm({ ...form, prompt: written });

  useEffect(() => {
    if (!parentPaperId) return;
    let isOpen = true;
    // Without its settings, the form is filled in by hand.
    void getExam(parentPaperId).then(
      ({ config }) => {
        if (!isOpen || !config) return;
        const { refs, droppedLong } = normalizeKbRefs(config.kb_refs);
        // What was entered meanwhile is newer.
        setForm((now) => fillFrom(formFrom(config), now, first));
        setBases((now) => (now.length === 0 ? refs.map((ref) => ({ key: ref, label: ref })) : now));
        if (droppedLong > 0) setNotices([t('exam.wizard.kb_dropped', { n: droppedLong })]);
      },
      () => undefined,
    );
    return () => {
      isOpen = false;
    };
  }, [parentPaperId, first, t]);

  const { phase, recordId: paperId, recordStatus } = state;
  useEffect(() => {
    if (phase !== 'ready') return;
    examsChanged();
    const pathname = recordStatus === 'draft' ? '/exams/editor/[paperId]' : '/exams/[paperId]';
    router.replace(paperId ? { pathname, params: { paperId } } : '/exams');
  }, [phase, paperId, recordStatus, router]);

  function change(next: ExamForm) {
    setForm(next);
    setNotices([]);
  }

  function submit() {
    const errors = validateExamForm(form);
    const { refs, droppedLong } = normalizeKbRefs(bases.map(({ key }) => key));
    setNotices(
      errors.length > 0
        ? errors.map((key) => t(key))
        : droppedLong > 0
          ? [t('exam.wizard.kb_dropped', { n: droppedLong })]
          : [],
    );
    if (errors.length > 0) return;
    const attachments = intake.files.map(({ name, mimeType, base64 = '' }) => {
      const isPhoto = mimeType.startsWith('image/');
      return {
        type: isPhoto ? ('image' as const) : ('file' as const),
        filename: name,
        // Some phones don't know a PDF when they see one.
        mime_type: isPhoto ? mimeType : 'application/pdf',
        base64,
      };
    });
    const config = buildExamConfig(form, parentPaperId, refs);
    void start({ content: config.prompt, config, language, ...(attachments.length > 0 && { attachments }) });
  }

  return (
    <ScrollScreen
      title={t(parentPaperId ? 'exam.regenerate' : 'exam.new_btn')}
      leaveQuestion={
        isRunning
          ? {
              title: t('exam.wizard.exit_title'),
              message: t(phase === 'starting' ? 'exam.wizard.exit_unsure' : 'exam.wizard.exit_body'),
              cancelText: t('exam.wizard.exit_stay'),
              confirmText: t('exam.wizard.exit_leave'),
            }
          : written !== '' && phase !== 'ready'
      }
      footer={
        <>
          {[...notices, state.error && jobErrorText(t, 'exam', state.error)].filter(Boolean).map((notice) => (
            <Text key={notice} role="alert" color="dangerText">
              {notice}
            </Text>
          ))}
          {isRunning && (
            <Text role="status" strong color="primary" centered>
              {jobProgressText(t, 'exam', state)}
            </Text>
          )}
          <Button
            label={t('exam.wizard.create_btn')}
            busy={isRunning}
            disabled={intake.isReading}
            onPress={submit}
          />
          {isRunning && (
            <Button
              kind="quiet"
              label={t('common.cancel')}
              onPress={() => {
                cancel();
                setNotices([]);
              }}
            />
          )}
        </>
      }
    >
      <Card title={t('exam.wizard.prompt_label')}>
        <Input
          multiline
          placeholder={t('exam.wizard.prompt_placeholder')}
          value={form.prompt}
          onChangeText={(prompt) => {
            keepWritten(prompt);
            change({ ...form, prompt });
          }}
          style={styles.prompt}
        />
      </Card>
      <Materials intake={intake} bases={bases} onBases={setBases} />
      <PaperOptions form={form} onChange={change} />
      {parentPaperId ? (
        <Text kind="note" color="textSecondary">
          {t('exam.wizard.note_regenerate')}
        </Text>
      ) : null}
    </ScrollScreen>
  );
}

const styles = StyleSheet.create({ prompt: { minHeight: 96 } });
