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
    (options: readonly Option[], chosen: number) =>
      this.trackEvent(this.text ? 'SEARCH' : 'SEARCH_CLEAR', options, chosen),
    searchPauseMs,
  );

  constructor(private readonly report: (deed: TrackedSelectorEvent, use: SelectorUse) => void) {}

  trackOpening(): void {
    this.text = '';
    this.hasSearched = false;
  }
  trackText(text: string, options: readonly Option[], chosen = 0): void {
    this.text = text;
    this.search(options, chosen);
  }
  trackEvent(deed: TrackedSelectorEvent, options: readonly Option[], selectionCount: number): void {
    // Reports a search that is still waiting first, because it belongs to this action.
    if (deed === 'APPLY' || deed === 'CANCEL') this.search.flush();
    this.report(deed, this.look(options, selectionCount));
    this.hasSearched = this.text !== '';
  }
  look(options: readonly Option[], selectionCount: number): SelectorUse {
    const all = withDescendants(options);
    const isFound = textMatcher(this.text);
    const found = all.filter(({ displayName }) => isFound(displayName)).length;
    return {
      resultsCount: found,
      displayCount: found,
      totalCount: all.length,
      selectionCount,
      hasPreviousSearchVal: this.hasSearched,
      searchType: characterTypeOf(this.text),
    };
  }
}
