import { textMatcher } from '@vandrel/core/search-text';
import { characterTypeOf } from '@vandrel/framework/analytics';
import { type Option, withDescendants } from '@vandrel/framework/options';
import { debounce } from 'es-toolkit';
import { searchPauseMs } from './list-use';

/** What somebody has before them when they do something in a selector. */
export interface SelectorUse {
  resultsCount: number;
  displayCount: number;
  totalCount: number;
  selectionCount: number;
  /** There was a search already. */
  hasPreviousSearchVal: boolean;
  searchType: string | null;
}
export type TrackedSelectorEvent = 'SEARCH' | 'SEARCH_CLEAR' | 'APPLY' | 'CANCEL';

/** Tells what people search for in a selector, and what they make of it. */
export class SelectorUsageTracker {
  private text = '';
  private hasSearched = false;
  private readonly search = debounce(
    (options: readonly Option[], chosen: number) => this.trackEvent(this.text ? 'SEARCH' : 'SEARCH_CLEAR', options, chosen),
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
    // What has been typed until now was for this.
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
