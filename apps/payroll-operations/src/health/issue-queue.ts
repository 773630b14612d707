import { observed } from '@vandrel/framework/observed';
import type { InsightWorker } from '@vandrel/payroll/records';

export interface SettledOne<I, S> {
  item: I;
  status: S;
}

/** People who are seen to one after the other: the card of one is open at a time. */
export class IssueQueue<I extends { readonly id: string; readonly worker: InsightWorker }, S extends string> {
  pending: readonly I[];
  done: readonly SettledOne<I, S>[] = [];
  openId: string | undefined;
  /** The open card has followed one that is done: whoever is typing goes on in it. */
  takesFocus = false;

  constructor(
    readonly items: readonly I[],
    /** After each, with how many are done. */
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
    // Somebody may have gone on to another card meanwhile.
    if (!this.pending.some((one) => one.id === this.openId)) {
      this.takesFocus = true;
      this.openId = this.pending[0]?.id;
    }
    this.onSettled(this.done.length);
  }
}
