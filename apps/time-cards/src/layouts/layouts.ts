import { Action } from '@vandrel/framework/action';
import { inject } from '@vandrel/framework/injector';
import { Load } from '@vandrel/framework/load';
import { ToastFactory } from '@vandrel/framework/toasts';
import type { TimeAccount } from '@vandrel/time/account';
import type { CustomLayout } from '@vandrel/time/operations';
import { sortBy } from 'es-toolkit';
import { makeAutoObservable, runInAction } from 'mobx';
import type { Key } from './texts/en';

/** Where the menu shows what has failed. */
export const errors = 'vandrel.app.time.timecardsummary.layouts.errors';
/** The one that every company has. */
export const standardLayout = -1;

/** How a user sees the summary of time cards: the layouts that they have, the one in force, and the one that they begin with. */
export class Layouts {
  /** In force. */
  current = standardLayout;
  readonly makingFirst = new Action(() => this.makeFirst(), errors);
  private saved: number | undefined = undefined;
  /** Without the standard one, which nobody has put together. */
  readonly own: Load<readonly CustomLayout[]>;

  constructor(private readonly account: TimeAccount) {
    this.own = new Load(async () => {
      const { CustomLayouts } = await account.call('ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER', {});
      return CustomLayouts;
    });
    makeAutoObservable<this, 'account'>(this, { own: false, account: false, makingFirst: false }, { autoBind: true });
  }

  /** Afterwards the user's first one is in force. Where it cannot be learned, the standard one stands in for it. */
  async load(): Promise<void> {
    await this.own.run();
    runInAction(() => {
      this.current = this.first;
    });
  }

  /** With which the user begins. What they have just saved holds: a list that is still on its way may not know it. */
  get first(): number {
    return this.saved ?? this.own.value?.find(({ IsDefault }) => IsDefault)?.CustomLayoutID ?? standardLayout;
  }

  /** By their latest use. The standard one is second, unless it is in force: who looks for another one finds it there. */
  get all(): { id: number; name?: string }[] {
    const own = sortBy(this.own.value ?? [], ['LastUsed']).reverse();
    const all: { id: number; name?: string }[] = own.map(({ CustomLayoutID, Name }) => ({ id: CustomLayoutID, name: Name }));
    return all.toSpliced(this.current === standardLayout ? 0 : 1, 0, { id: standardLayout });
  }

  choose(id: number): void {
    this.current = id;
  }

  /** The one in force is what the user begins with from now on. */
  private async makeFirst(): Promise<void> {
    const id = this.current;
    await this.account.call('ADMIN.TIMECARD.SET_DEFAULT_LAYOUT', { CustomLayoutID: id });
    runInAction(() => {
      this.saved = id;
    });
    const saved: Key = 'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default';
    await inject(ToastFactory).showSimpleToast(saved, 'top center', 3000);
  }
}
