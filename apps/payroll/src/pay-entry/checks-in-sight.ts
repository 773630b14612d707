import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { Tracker } from '@vandrel/framework/tracking';
import { delay, throttle } from 'es-toolkit';
import { reaction, runInAction } from 'mobx';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';

/** The pause between two requests while the user scrolls, in milliseconds. */
const PAUSE = 150;

/** Loads the checks of the displayed payees, and of those who come next. */
export class ChecksInSight {
  private readonly entry = inject(PayEntryStateManager);
  private readonly state = inject(PayrollState);
  error: unknown = undefined;
  isLoading = false;
  /** True once some checks are loaded. */
  isReady = false;
  /**
   * What the user typed for payees whose checks aren't loaded yet. It is kept when their rows are
   * removed.
   */
  readonly typedAhead = new Map<PayrollPayee, string>();
  private payees: readonly PayrollPayee[] = [];
  private nextPayees: readonly PayrollPayee[] = [];
  private readonly loadSoon = throttle(() => void this.load(), PAUSE);

  constructor() {
    observed(this);
  }

  /**
   * Loads checks again if they are removed while their payees are displayed. This happens after the
   * last check was deleted, or when the service has created other ones.
   */
  connect(): () => void {
    const missingChecks = () => ({
      payees: this.payees,
      count: this.payees.filter((payee) => !payee.checks).length,
    });
    const stop = reaction(missingChecks, (now, before) => {
      if (now.payees === before.payees && now.count > before.count) this.loadSoon();
    });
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

  /**
   * Sets the displayed payees. The same payees aren't requested again, because after a failure the
   * user decides about a retry.
   */
  show(payees: readonly PayrollPayee[], next: readonly PayrollPayee[] = []) {
    const isShown =
      payees.length === this.payees.length &&
      payees.every((payee, index) => payee === this.payees[index]);
    this.nextPayees = next;
    if (isShown) return;
    this.payees = payees;
    this.state.currentPagePayeeList = payees;
    this.loadSoon();
  }

  /**
   * Waits until the text that was typed for payees without loaded checks has reached their fields.
   */
  async waitForTypedText() {
    await this.entry.loadChecks([...this.typedAhead.keys()]).catch(Tracker.errors.log);
    // By then, the fields have received the typed text.
    await delay(0);
  }

  async load() {
    const { payees, nextPayees } = this;
    let failure: unknown;
    this.isLoading = true;
    try {
      const shown = this.entry.loadChecks(payees);
      // If this fails, the checks are loaded when they are displayed.
      this.entry.loadChecks(nextPayees).catch(Tracker.errors.log);
      await shown;
    } catch (error) {
      Tracker.errors.log(error);
      failure = error;
    }
    // Other payees are displayed by now, and have their own request.
    if (payees !== this.payees) return;
    runInAction(() => {
      this.error = failure;
      this.isLoading = false;
      this.isReady ||= !this.hasFailed;
    });
  }
}
