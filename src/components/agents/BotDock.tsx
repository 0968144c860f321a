/*
 * Joins the chat's input bar to the ways of attaching something to a message. Files gather in the
 * intake, are shown above the bar and go out with the text through send. One state says which
 * sheet is open, so the attach sheet and the camera never show together.
 */
import { useState, type Ref } from 'react';
import { StyleSheet, View } from 'react-native';

import { PhotoCaptureSheet } from '@/components/camera/PhotoCaptureSheet';
import { ChatInputBar, type ChatInput } from '@/components/chat/ChatInputBar';
import { AttachSheet } from '@/components/intake/AttachSheet';
import { PickedFiles } from '@/components/intake/PickedFiles';
import { spacing, useTheme } from '@/components/ui/theme';
import { useTranslation } from '@/i18n';
import type { BotChat } from '@/lib/agents';
import { useKeptWords } from '@/lib/chat';
import { dialog } from '@/lib/dialog';
import { useIntake, type PickedFile } from '@/lib/intake';

interface BotDockProps {
  input: Ref<ChatInput>;
  chat: BotChat;
}

/** Where a message to an agent is made, from words, photos and documents. */
export function BotDock({ input, chat }: BotDockProps) {
  const { t } = useTranslation();
  const { colors } = useTheme();
  const intake = useIntake();
  // Kept under the chat's field, so the bar starts with the words kept for it.
  const words = useKeptWords(chat.field);
  const [open, setOpen] = useState<'attach' | 'camera'>();

  function send(text: string, files: readonly PickedFile[]): boolean {
    // A refused message returns false before anything is removed, so its files stay for another
    // try. Afterwards only the files that were sent are removed, not the whole intake.
    if (!chat.send(text, files)) return false;
    intake.remove(...files);
    return true;
  }

  // Cancelling is offered only while an answer is being given; the same state disables the bar and
  // changes its placeholder.
  return (
    <View style={{ backgroundColor: colors.surface }}>
      <View style={styles.files}>
        <PickedFiles files={intake.files} isReading={intake.isReading} onRemove={intake.remove} />
      </View>
      <ChatInputBar
        ref={input}
        initialText={words.kept}
        onWrite={words.keep}
        disabled={chat.isAnswering}
        isWaiting={!chat.isConnected}
        placeholder={t(chat.isAnswering ? 'chat.waiting_response' : 'agents.chat_placeholder')}
        attachments={intake.files}
        isAttaching={intake.isReading}
        onSend={send}
        onCancel={chat.isAnswering ? chat.stop : undefined}
        onPickAttachment={() => setOpen('attach')}
        onVoiceError={(title, message) => void dialog.alert(message, { title })}
      />
      <AttachSheet
        visible={open === 'attach'}
        onClose={() => setOpen(undefined)}
        onTakePhoto={() => setOpen('camera')}
        onChooseGallery={intake.addFromGallery}
        onPickFile={() => intake.addDocuments()}
      />
      <PhotoCaptureSheet
        visible={open === 'camera'}
        onPick={async (photo, isWanted) => {
          await intake.addPhoto(photo, isWanted);
          // Asked again because adding the photo takes time. If it is no longer wanted by then,
          // the sheet state is left as it is, since it may have changed meanwhile.
          if (isWanted()) setOpen(undefined);
        }}
        onClose={() => setOpen(undefined)}
      />
    </View>
  );
}

const styles = StyleSheet.create({
  files: { paddingHorizontal: spacing.md },
});
