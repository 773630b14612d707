import { inject } from '@vandrel/framework/injector';
import { Tracker } from '@vandrel/framework/tracking';
import { throttle } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import type { ChecksItem } from '../model/checks-item';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';

/** Milliseconds between two requests of somebody who scrolls on and on. */
const PAUSE = 150;

/** Loads the checks of the payees on the screen, and of nobody else. */
export class ChecksInSight {
  hasFailed = false;
  isLoading = false;
  /** Some checks have been loaded. */
  isReady = false;
  private payees: readonly ChecksItem[] = [];
  private readonly loadSoon = throttle(() => void this.load(), PAUSE);

  constructor(private readonly entry = inject(PayEntryStateManager)) {
    makeAutoObservable<this, 'loadSoon'>(this, { loadSoon: false }, { autoBind: true, deep: false });
  }

  end() {
    this.loadSoon.cancel();
    this.payees = [];
  }

  /** Those that are shown already are not asked for again: after a failure, that is for the user to do. */
  show(payees: readonly ChecksItem[]) {
    const isShown = payees.length === this.payees.length && payees.every((item, at) => item === this.payees[at]);
    if (isShown) return;
    this.payees = payees;
    this.loadSoon();
  }

  async load() {
    const { payees } = this;
    let hasFailed = false;
    this.isLoading = true;
    try {
      await this.entry.loadChecks(payees);
    } catch (error) {
      Tracker.errors.log(error);
      hasFailed = true;
    }
    runInAction(() => {
      this.hasFailed = hasFailed;
      this.isLoading = false;
      this.isReady ||= !hasFailed;
    });
  }
}
