import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { observed } from '@vandrel/framework/observed';
import { debounce, differenceBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';

/** What somebody may choose from, and how much of it. */
export interface ClientChooserOptions {
  /** As the button says that opened it. */
  title?: Key;
  /** Why somebody is asked who hasn't pressed anything for it. */
  reason?: Key;
  /** By name or number; without any input, what is offered before somebody has typed. */
  find(input: string): Promise<readonly ClientSelectionItem[]>;
  multiple?: boolean;
  /** Those that the user works with already. */
  present?: readonly ClientSelectionItem[];
  /** Whoever doesn’t find the company that they look for can ask for it. */
  canAskForAnother?: boolean;
}

const pause = 300;

/** Searches while somebody types, and keeps what they have picked from one search to the next. */
export class ClientChooserController {
  input = '';
  found: readonly ClientSelectionItem[] = [];
  /** Picked earlier, and not among those found: they stay in sight, or somebody would take them along unawares. */
  alsoPicked: readonly ClientSelectionItem[] = [];
  picked: readonly ClientSelectionItem[];
  private hasPicked = false;
  state: 'loading' | 'ready' | 'failed' = 'loading';
  private readonly searches = latestCallGuard();
  private readonly searchSoon = debounce(() => void this.search(), pause);

  constructor(private readonly choice: ClientChooserOptions) {
    this.picked = choice.present ?? [];
    observed(this);
  }

  connect() {
    void this.search();
    return () => {
      this.searchSoon.cancel();
      this.searches.end();
    };
  }

  changeInput(input: string) {
    this.input = input;
    this.state = 'loading';
    this.searchSoon();
  }

  async search() {
    this.searchSoon.cancel();
    this.state = 'loading';
    try {
      const found = await this.searches.take(this.choice.find(this.input.trim()));
      if (found === OVERTAKEN) return;
      runInAction(() => {
        this.found = found;
        this.alsoPicked = this.choice.multiple ? differenceBy(this.picked, found, ({ caid }) => caid) : [];
        this.state = 'ready';
      });
    } catch {
      this.state = 'failed';
    }
  }

  /** What is found alone, unless somebody is picking several. */
  get onlyMatch(): ClientSelectionItem | undefined {
    return this.state === 'ready' && this.found.length === 1 && !this.hasPicked ? this.found[0] : undefined;
  }

  isPicked(client: ClientSelectionItem) {
    return this.picked.some((one) => one.caid === client.caid);
  }
  pick(client: ClientSelectionItem) {
    this.hasPicked = true;
    this.picked = this.isPicked(client) ? this.picked.filter((one) => one.caid !== client.caid) : [...this.picked, client];
  }
}
