/*
 * Mounts a hidden page and joins it to the `doc-correct` library in both directions: requests go
 * in through `ask`, and the page's messages go out to `receiveAnswer`.
 */
import { useEffect, useRef } from 'react';
import { StyleSheet, View } from 'react-native';

import { PageView, type PageHandle } from '@/components/page/PageView';
import {
  connectPage,
  receiveAnswer,
  type DocCorrectAnswer,
  type DocCorrectPage,
} from '@/lib/doc-correct/page';

/** Holds the unseen page that straightens photographs, for as long as a screen needs it. */
export function DocCorrectHost() {
  const page = useRef<PageHandle<DocCorrectPage>>(null);
  // Looks up `page.current` at each request, so one that comes while no page is mounted is dropped
  // by `?.`. What `connectPage` returns becomes the effect's cleanup.
  useEffect(() => connectPage({ ask: (...request) => page.current?.call('ask', ...request) }), []);

  return (
    <View
      aria-hidden
      importantForAccessibility="no-hide-descendants"
      pointerEvents="none"
      style={styles.unseen}
    >
      <PageView<DocCorrectPage, DocCorrectAnswer>
        page={page}
        script="doc-correct"
        html="<!doctype html><html><head></head><body></body></html>"
        title=""
        onMessage={receiveAnswer}
      />
    </View>
  );
}

/**
 * Keeps the page in the layout at a size of one point, which `display: 'none'` would not.
 */
const styles = StyleSheet.create({
  unseen: { position: 'absolute', width: 1, height: 1, opacity: 0, overflow: 'hidden' },
});
