import { action, makeObservable, observableRef } from 'mobx';

/** For a list of which the page holds a part only: it searches the rest, and hands over what it finds as the options. */
export interface SelectorSearch {
  /** A promise resolves once the options are what was found, or with false if they are not. */
  onSearch(text: string): unknown;
  /** The text has gone, or the selector closes. Without it `onSearch` gets an empty text. */
  onClear?(): void;
  searching?: boolean;
}

/** How long somebody pauses before it is asked for what they have typed, in milliseconds. */
const PAUSE = 300;

/**
 * Tells the page what to search for, and that the search is over. Whoever presses Enter before the options are there has the first that
 * is found, not one of those that stood there before.
 */
export class SearchController {
  private typed = '';
  /** What the page was told last. */
  private told = '';
  /** Its answer to that, until it is there. */
  private coming: Promise<unknown> | undefined = undefined;
  /** What the options are that stand there. */
  private found = '';
  /** Enter was pressed before they were there. */
  private isWanted = false;
  private pause: ReturnType<typeof setTimeout> | undefined = undefined;

  /** `page` may change at any time. */
  constructor(public page: SelectorSearch | undefined) {
    makeObservable<this, 'typed' | 'found' | 'isWanted' | 'answer'>(this, {
      typed: observableRef,
      found: observableRef,
      isWanted: observableRef,
      write: action,
      pressKey: action,
      take: action,
      answer: action,
    });
  }

  connect() {
    return () => {
      clearTimeout(this.pause);
      if (this.told) void this.tell('');
    };
  }

  write(text: string) {
    this.typed = text;
    this.isWanted = false;
    clearTimeout(this.pause);
    if (text !== this.told) this.pause = setTimeout(() => this.tell(text), text ? PAUSE : 0);
  }

  /** What a key in the field does before the list gets it, and whether it does anything. Who `hasMoved` to a line means that one. */
  pressKey(key: string, hasMoved: boolean): boolean {
    // It is decided: what comes now is for whoever has opened the list.
    if (this.isWanted) return key.length === 1 || key === 'Enter' || key === 'Tab';
    if (key !== 'Enter' || hasMoved || !this.page || !this.typed || this.typed === this.found) return false;
    this.isWanted = true;
    if (!this.coming || this.typed !== this.told) this.again();
    return true;
  }

  again() {
    clearTimeout(this.pause);
    void this.tell(this.typed);
  }

  /** What Enter waits for is there: once it is drawn, it is for the list. */
  get isDue(): boolean {
    return this.isWanted && this.found === this.typed;
  }
  take() {
    this.isWanted = false;
  }

  private async tell(text: string) {
    const { page } = this;
    this.told = text;
    const coming = Promise.resolve(text || !page?.onClear ? page?.onSearch(text) : page.onClear());
    this.coming = coming;
    const isFound = (await coming) !== false;
    if (this.coming === coming) this.answer(isFound);
  }

  private answer(isFound: boolean) {
    this.coming = undefined;
    if (isFound) this.found = this.told;
    else this.isWanted = false;
  }
}
