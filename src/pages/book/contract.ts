/** What the app can do with the page of a chapter. */
export type ChapterPage = {
  showTitle(title: string): void;
  /**
   * These blocks stand in the page from now on, in this order, as far as their texts have come. `news` are those that
   * are new, or read differently than before; what was answered and turned over in the others stays.
   */
  showBlocks(ids: string[], news: PageBlock[]): void;
  /** While one block is changed, no other can be. */
  setBusy(isBusy: boolean): void;
};

/** Names the place of a block that someone has just asked for. The page goes there. */
export const askedBlock = 'asked';

export interface PageBlock {
  id: string;
  /** Empty for a block that shows nothing. It keeps its place among the others. */
  html: string;
}

export type BlockAction = 'regenerate' | 'up' | 'down' | 'delete';

export interface BlockMessage {
  type: 'block';
  action: BlockAction;
  id: string;
}

/** What the page tells the app. */
export type ChapterPageMessage =
  | BlockMessage
  /** The blocks that came last can be read, and more may come. */
  | { type: 'shown' };
