import { textMatcher } from '@vandrel/core/search-text';
import { characterTypeOf } from '@vandrel/framework/analytics';
import { type Option, withDescendants } from '@vandrel/framework/options';
import { debounce } from 'es-toolkit';
import { searchPauseMs } from './list-use';

/** What the user sees in a selector at the time of an action. Used for analytics. */
export interface SelectorUse {
  resultsCount: number;
  displayCount: number;
  totalCount: number;
  selectionCount: number;
  /** True if the user had searched before. */
  hasPreviousSearchVal: boolean;
  searchType: string | null;
}
export type TrackedSelectorEvent = 'SEARCH' | 'SEARCH_CLEAR' | 'APPLY' | 'CANCEL';

/** Reports to analytics what users search for in a selector, and what they choose. */
export class SelectorUsageTracker {
  private text = '';
  private hasSearched = false;
  private readonly search = debounce(
    (options: readonly Option[], selectionCount: number) =>
      this.trackEvent(this.text ? 'SEARCH' : 'SEARCH_CLEAR', options, selectionCount),
    searchPauseMs,
  );

  constructor(private readonly report: (event: TrackedSelectorEvent, use: SelectorUse) => void) {}

  trackOpening(): void {
    this.text = '';
    this.hasSearched = false;
  }
  trackText(text: string, options: readonly Option[], selectionCount = 0): void {
    this.text = text;
    this.search(options, selectionCount);
  }
  trackEvent(
    event: TrackedSelectorEvent,
    options: readonly Option[],
    selectionCount: number,
  ): void {
    // Reports a search that is still waiting first, because it belongs to this action.
    if (event === 'APPLY' || event === 'CANCEL') this.search.flush();
    this.report(event, this.currentUse(options, selectionCount));
    this.hasSearched = this.text !== '';
  }
  /** Returns what the user sees now. */
  currentUse(options: readonly Option[], selectionCount: number): SelectorUse {
    const all = withDescendants(options);
    const isFound = textMatcher(this.text);
    const foundCount = all.filter(({ displayName }) => isFound(displayName)).length;
    return {
      resultsCount: foundCount,
      displayCount: foundCount,
      totalCount: all.length,
      selectionCount,
      hasPreviousSearchVal: this.hasSearched,
      searchType: characterTypeOf(this.text),
    };
  }
}
