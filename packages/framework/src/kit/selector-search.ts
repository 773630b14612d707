import { action, makeObservable, observableRef } from 'mobx';

/**
 * The search of a selector that has loaded only some of its options. The page searches the rest,
 * and passes the results as the new `options`.
 */
export interface SelectorSearch {
  /**
   * Called with the search text. If it returns a promise, this resolves when `options` contains the
   * results, or with false if the search has failed.
   */
  onSearch(text: string): unknown;
  /**
   * Called when the search field is empty again or the selector closes. By default, `onSearch` is
   * called with an empty string.
   */
  onClear?(): void;
  searching?: boolean;
}

/** How long the user has to stop typing before the search starts, in milliseconds. */
const PAUSE = 300;

/**
 * Tells the page when to search, and when to show all options again. If the user presses Enter
 * before the results are there, the first result is selected. Without this, it would be one of the
 * old options.
 */
export class SearchController {
  private typedText = '';
  /** The last text that the page has searched for. */
  private requestedText = '';
  /** The result of that search, until it arrives. */
  private pendingResult: Promise<unknown> | undefined = undefined;
  /** The text that the current options match. */
  private loadedText = '';
  /** True if the user has pressed Enter before the results were there. */
  private isEnterPending = false;
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;

  /** `page` can change at any time. */
  constructor(public page: SelectorSearch | undefined) {
    makeObservable<this, 'typedText' | 'loadedText' | 'isEnterPending' | 'receive'>(this, {
      typedText: observableRef,
      loadedText: observableRef,
      isEnterPending: observableRef,
      write: action,
      pressKey: action,
      take: action,
      receive: action,
    });
  }

  connect() {
    return () => {
      clearTimeout(this.timer);
      if (this.requestedText) void this.request('');
    };
  }

  write(text: string) {
    this.typedText = text;
    this.isEnterPending = false;
    clearTimeout(this.timer);
    if (text !== this.requestedText)
      this.timer = setTimeout(() => this.request(text), text ? PAUSE : 0);
  }

  /**
   * Handles a key in the search field before the list gets it, and returns whether it did anything.
   * `hasMoved` means that the user has moved to a row, so Enter selects that row.
   */
  pressKey(key: string, hasMoved: boolean): boolean {
    // The user has already pressed Enter. Further keys are ignored, except those that close the
    // selector or edit the text.
    if (this.isEnterPending) return key.length === 1 || key === 'Enter' || key === 'Tab';
    if (key !== 'Enter' || hasMoved || !this.page) return false;
    const isLoaded = this.typedText === this.loadedText;
    if (!this.typedText || isLoaded) return false;
    this.isEnterPending = true;
    const isRequested = this.pendingResult !== undefined && this.typedText === this.requestedText;
    if (!isRequested) this.reload();
    return true;
  }

  reload() {
    clearTimeout(this.timer);
    void this.request(this.typedText);
  }

  /**
   * Returns whether the user has pressed Enter and the results have arrived. The list then selects
   * the first one, once it has rendered them.
   */
  get isDue(): boolean {
    return this.isEnterPending && this.loadedText === this.typedText;
  }
  take() {
    this.isEnterPending = false;
  }

  private async request(text: string) {
    const { page } = this;
    this.requestedText = text;
    const result = Promise.resolve(
      text === '' && page?.onClear ? page.onClear() : page?.onSearch(text),
    );
    this.pendingResult = result;
    const hasFailed = (await result) === false;
    const isOvertaken = this.pendingResult !== result;
    if (!isOvertaken) this.receive(hasFailed);
  }

  private receive(hasFailed: boolean) {
    this.pendingResult = undefined;
    if (hasFailed) this.isEnterPending = false;
    else this.loadedText = this.requestedText;
  }
}
