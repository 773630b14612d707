import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { delay, throttle } from 'es-toolkit';
import { reaction, runInAction } from 'mobx';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';

/** Milliseconds between two requests of somebody who scrolls on and on. */
const PAUSE = 150;

/** Loads the checks of the payees on the screen and of those who come next, and of nobody else. */
export class ChecksInSight {
  private readonly entry = inject(PayEntryStateManager);
  private readonly state = inject(PayrollState);
  /** Why some of them didn’t load. */
  error: unknown = undefined;
  isLoading = false;
  /** Some checks have been loaded. */
  isReady = false;
  /** What was typed for payees whose checks are not here yet. It outlasts their rows. */
  readonly typedAhead = new Map<PayrollPayee, string>();
  private payees: readonly PayrollPayee[] = [];
  private next: readonly PayrollPayee[] = [];
  private readonly loadSoon = throttle(() => void this.load(), PAUSE);

  constructor() {
    observed(this);
  }

  /** Checks can also go while their payees are on the screen: the last one was deleted, or the service has made others. */
  connect(): () => void {
    const missing = () => ({ payees: this.payees, count: this.payees.filter((item) => !item.checks).length });
    const stop = reaction(missing, (now, before) => now.payees === before.payees && now.count > before.count && this.loadSoon());
    return () => {
      stop();
      this.loadSoon.cancel();
      this.typedAhead.clear();
      this.state.currentPagePayeeList = undefined;
    };
  }

  get hasFailed(): boolean {
    return this.error !== undefined;
  }

  /** Those that are shown already are not asked for again: after a failure, that is for the user to do. */
  show(payees: readonly PayrollPayee[], next: readonly PayrollPayee[] = []) {
    const isShown = payees.length === this.payees.length && payees.every((item, at) => item === this.payees[at]);
    this.next = next;
    if (isShown) return;
    this.payees = payees;
    this.state.currentPagePayeeList = payees;
    this.loadSoon();
  }

  /** What was typed reaches its checks as soon as these are here. */
  async settleTyped() {
    await this.entry.loadChecks([...this.typedAhead.keys()]).catch(Tracker.errors.log);
    // By then it is in their fields.
    await delay(0);
  }

  async load() {
    const { payees, next } = this;
    let failure: unknown;
    this.isLoading = true;
    try {
      const shown = this.entry.loadChecks(payees);
      // If these fail, they are loaded when it is their turn.
      this.entry.loadChecks(next).catch(Tracker.errors.log);
      await shown;
    } catch (error) {
      Tracker.errors.log(error);
      failure = error;
    }
    // Others are on the screen by now, and have a request of their own.
    if (payees !== this.payees) return;
    runInAction(() => {
      this.error = failure;
      this.isLoading = false;
      this.isReady ||= !this.hasFailed;
    });
  }
}
