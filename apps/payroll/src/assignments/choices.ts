import { latest, OVERTAKEN } from '@vandrel/core/latest';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { inject } from '@vandrel/framework/injector';
import type { Option } from '@vandrel/framework/kit/selector';
import { makeObservable, observableRef, runInAction } from 'mobx';

export interface ChoicePage {
  options: readonly Option[];
  isLast: boolean;
}
/** What is asked for a page, from 0 on: of what a search finds, or of what stands below an option. */
export interface Wanted {
  page: number;
  search?: string;
  above?: Option;
}

interface Shown {
  options: readonly Option[];
  /** The last one that has been loaded. */
  page: number;
  isLast: boolean;
  /** It is what a search has found. */
  isFound: boolean;
}
const nothing: Shown = { options: [], page: -1, isLast: true, isFound: false };

/**
 * A long list in a selector, which comes page by page and is searched where it is kept. One belongs to one opening of one selector:
 * an answer that comes late finds nobody else's list.
 */
export class Choices {
  shown: Shown = nothing;
  isLoading = false;
  isSearching = false;
  /** The page that has not been loaded yet, or has failed. */
  private due: number | undefined = 0;
  private search = '';
  private beforeSearch: Shown | undefined = undefined;
  private readonly answers = latest();

  constructor(
    private readonly ask: (wanted: Wanted) => Promise<ChoicePage>,
    private readonly errorDisplayId: string,
  ) {
    makeObservable(this, { shown: observableRef, isLoading: observableRef, isSearching: observableRef });
  }

  connect() {
    return this.answers.end;
  }

  /** What has come before is still there. */
  open = () => (this.due === undefined ? undefined : this.load(this.due));
  more = () => this.load(this.shown.page + 1);

  find = (text: string) => {
    this.beforeSearch ??= this.shown;
    this.search = text;
    return this.load(0);
  };
  /** As it was before the first search, and where it was. */
  clear = () => {
    const { beforeSearch = nothing } = this;
    this.answers.end();
    this.search = '';
    this.beforeSearch = undefined;
    runInAction(() => Object.assign(this, { shown: beforeSearch, isLoading: false, isSearching: false }));
    this.due = beforeSearch.page < 0 ? 0 : undefined;
    void this.open();
  };

  /** What stands below an option, or more of it. Rejects when that fails: the option then closes again. */
  expand = async (option: Option) => {
    const page = option.children ? (option['page'] ?? 0) + 1 : 0;
    try {
      const { options, isLast } = await this.ask({ page, above: option });
      // Asked for twice, a page comes twice.
      if (option.children && (option['page'] ?? 0) >= page) return;
      Object.assign(option, { children: [...(option.children ?? []), ...options], page, showLoadMore: !isLast });
      runInAction(() => {
        this.shown = { ...this.shown, options: [...this.shown.options] };
      });
    } catch (error) {
      inject(ErrorHandler).createErrorHandler(this.errorDisplayId)(error);
      throw error;
    }
  };

  /** Resolves with whether the page has come. */
  private async load(page: number): Promise<boolean> {
    const { search } = this;
    this.due = page;
    runInAction(() => {
      this.isLoading = true;
      this.isSearching = search !== '';
    });
    try {
      const answer = await this.answers.take(this.ask({ page, search }));
      if (answer === OVERTAKEN) return false;
      const { options, isLast } = answer;
      this.due = undefined;
      this.settle({ options: page > 0 ? [...this.shown.options, ...options] : options, page, isLast, isFound: search !== '' });
      return true;
    } catch (error) {
      this.settle(this.shown);
      inject(ErrorHandler).createErrorHandler(this.errorDisplayId)(error);
      return false;
    }
  }

  private settle(shown: Shown) {
    runInAction(() => Object.assign(this, { shown, isLoading: false, isSearching: false }));
  }
}
