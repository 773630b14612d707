import { observed } from '@vandrel/framework/observed';
import type { InsightWorker } from '@vandrel/payroll/records';

export interface SettledOne<I, S> {
  item: I;
  status: S;
}

/** Items that are settled one after the other. Only one card is open at a time. */
export class IssueQueue<
  I extends { readonly id: string; readonly worker: InsightWorker },
  S extends string,
> {
  pending: readonly I[];
  done: readonly SettledOne<I, S>[] = [];
  openId: string | undefined;
  /**
   * True if this card opened because the one before it was settled. It then takes the focus, so
   * that the user can continue typing.
   */
  takesFocus = false;

  constructor(
    readonly items: readonly I[],
    /** Called after each item, with the number of items that are done. */
    private readonly onSettled: (done: number) => void,
  ) {
    this.pending = items;
    this.openId = items[0]?.id;
    observed(this);
  }

  toggle(id: string, isOpen: boolean): void {
    this.takesFocus = false;
    if (this.pending.some((item) => item.id === id)) this.openId = isOpen ? id : undefined;
  }

  settle(id: string, status: S): void {
    const item = this.pending.find((one) => one.id === id);
    if (!item) return;
    this.pending = this.pending.filter((one) => one !== item);
    this.done = [...this.done, { item, status }];
    // The user may have opened another card in the meantime. That card then stays open.
    if (!this.pending.some((one) => one.id === this.openId)) {
      this.takesFocus = true;
      this.openId = this.pending[0]?.id;
    }
    this.onSettled(this.done.length);
  }
}
