/** What the app can do with the page of a text that is read. */
export type ReaderPage = {
  /** Colours and sizes, by the names of their variables. The line that is read stays where it is. */
  showLook(theme: string, variables: [string, string | undefined][]): void;
  /** These units stand in the page from now on. `news` are those that are new, or read differently than before. */
  showUnits(locators: number[], news: PageUnit[]): void;
  /** These passages are marked from now on, as far as their units are there. */
  showQuotes(quotes: MarkedQuote[]): void;
  /** Goes to a unit and shows a passage in it, as soon as its text is there. */
  applyReaderAction(goal: Goal): void;
  clearSelection(): void;
};

export interface PageUnit {
  locator: number;
  html: string;
  /** Whether this is its text. Otherwise it says why there is none yet. */
  isText: boolean;
}

export interface MarkedQuote {
  id: string;
  locator: number;
  quote: string;
  /** What stands before and after it tells which of several equal passages is meant. */
  prefix: string;
  suffix: string;
  color: string;
}

export interface Goal {
  /** Counts the jumps. */
  jump: number;
  locator: number;
  quote: string;
  /** How far into the unit, from 0 to 1, where its end is in view. */
  percentage: number;
}

/** What the page tells the app. */
export type ReaderPageMessage =
  /** Nothing is selected where the text is empty. The unit is the one in which the passage begins. */
  | { type: 'selection'; text: string; locator: number; prefix: string; suffix: string }
  /** Someone reads on, that far into the unit. `jump` is the last one that the page knew of. */
  | { type: 'progress'; locator: number; percentage: number; jump: number }
  /** A reference to another page was tapped. */
  | { type: 'goto'; locator: number }
  | { type: 'retry'; locator: number };
