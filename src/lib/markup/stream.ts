import type { Links } from 'marked';

import { convertMarkdown, type Section } from './convert';
import { restoreGatewayEscapes } from './math';

export interface MarkupUpdate {
  /** How many of the blocks that were there before stay as they are. */
  keep: number;
  /** The HTML of those that follow. */
  blocks: string[];
}

export interface MarkupStream {
  /**
   * Takes the text so far, whole. It may have changed anywhere, but costs least where it only grew. All blocks joined
   * are what `markdownToHtml` gives for the text; once it has `ended`, no formula is taken for half written.
   */
  update(text: string, ended?: boolean): MarkupUpdate;
}

export function createMarkupStream(): MarkupStream {
  let shown: string[] = [];
  return {
    update(text, ended = false) {
      const blocks = convertMarkdown(restoreGatewayEscapes(text), {}, !ended).map(({ html }) => html);
      let keep = 0;
      while (keep < shown.length && shown[keep] === blocks[keep]) keep++;
      shown = blocks;
      return { keep, blocks: blocks.slice(keep) };
    },
  };
}
