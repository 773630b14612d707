import { action, makeObservable, observableRef } from 'mobx';

/**
 * The search of a selector that has loaded only some of its options. The page searches the rest, and passes the results as the new
 * `options`.
 */
export interface SelectorSearch {
  /**
   * Called with the search text. If it returns a promise, this resolves when `options` contains the results, or with false if the search
   * has failed.
   */
  onSearch(text: string): unknown;
  /** Called when the search field is empty again or the selector closes. By default, `onSearch` is called with an empty string. */
  onClear?(): void;
  searching?: boolean;
}

/** How long the user has to stop typing before the search starts, in milliseconds. */
const PAUSE = 300;

/**
 * Tells the page when to search, and when to show all options again. If the user presses Enter before the results are there, the first
 * result is selected. Without this, it would be one of the old options.
 */
export class SearchController {
  private typed = '';
  /** The last text that the page has searched for. */
  private told = '';
  /** The result of that search, until it arrives. */
  private coming: Promise<unknown> | undefined = undefined;
  /** The text that the current options match. */
  private found = '';
  /** True if the user has pressed Enter before the results were there. */
  private isWanted = false;
  private pause: ReturnType<typeof setTimeout> | undefined = undefined;

  /** `page` can change at any time. */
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

  /**
   * Handles a key in the search field before the list gets it, and returns whether it did anything. `hasMoved` means that the user has
   * moved to a row, so Enter selects that row.
   */
  pressKey(key: string, hasMoved: boolean): boolean {
    // The user has already pressed Enter. Further keys are ignored, except those that close the selector or edit the text.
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

  /**
   * Returns whether the user has pressed Enter and the results have arrived. The list then selects the first one, once it has rendered
   * them.
   */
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
