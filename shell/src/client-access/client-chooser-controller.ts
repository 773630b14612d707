import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { observed } from '@vandrel/framework/observed';
import { debounce, differenceBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import type { Key } from '../texts/en';

export interface ClientChooserOptions {
  /** The title. Use the text of the button that opened the dialog. */
  title?: Key;
  /** Explains why the dialog opened, if the user didn't ask for it. */
  reason?: Key;
  /** Searches by name or number. With an empty input, it returns the companies to show first. */
  find(input: string): Promise<readonly ClientSelectionItem[]>;
  multiple?: boolean;
  /** The companies that are selected at the start. */
  initialSelection?: readonly ClientSelectionItem[];
  /** True if users can request access to a company that they don't find. */
  canAskForAnother?: boolean;
}

/** The pause in typing after which the search starts, in milliseconds. */
const searchDelay = 300;

/** Searches while the user types. Selected companies stay selected when the search changes. */
export class ClientChooserController {
  input = '';
  foundClients: readonly ClientSelectionItem[] = [];
  /**
   * Selected companies that the current search doesn't find. They stay visible, so that the user
   * knows that they are still selected.
   */
  otherPickedClients: readonly ClientSelectionItem[] = [];
  pickedClients: readonly ClientSelectionItem[];
  private hasPicked = false;
  state: 'loading' | 'ready' | 'failed' = 'loading';
  private readonly searches = latestCallGuard();
  private readonly searchSoon = debounce(() => void this.search(), searchDelay);

  constructor(private readonly options: ClientChooserOptions) {
    this.pickedClients = options.initialSelection ?? [];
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
      const foundClients = await this.searches.take(this.options.find(this.input.trim()));
      if (foundClients === OVERTAKEN) return;
      runInAction(() => {
        this.foundClients = foundClients;
        this.otherPickedClients = this.options.multiple
          ? differenceBy(this.pickedClients, foundClients, ({ caid }) => caid)
          : [];
        this.state = 'ready';
      });
    } catch {
      this.state = 'failed';
    }
  }

  /** The only search result, unless the user is selecting several companies. */
  get onlyMatch(): ClientSelectionItem | undefined {
    return this.state === 'ready' && this.foundClients.length === 1 && !this.hasPicked
      ? this.foundClients[0]
      : undefined;
  }

  isPicked(client: ClientSelectionItem) {
    return this.pickedClients.some((one) => one.caid === client.caid);
  }
  toggle(client: ClientSelectionItem) {
    this.hasPicked = true;
    this.pickedClients = this.isPicked(client)
      ? this.pickedClients.filter((one) => one.caid !== client.caid)
      : [...this.pickedClients, client];
  }
}
