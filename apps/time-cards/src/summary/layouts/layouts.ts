import { today } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { isRefusal, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { ensureDeleted, type TimeAccount } from '@vandrel/time/account';
import type { CustomLayout, PayCategory } from '@vandrel/time/operations';
import { omit, sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { everybodyFilter, rangeOf } from '../summary-query';
import type { LayoutDraft } from './layout-draft';
import { standardCategories, standardLayoutId } from './pay-categories';
import type { Key } from './texts/en';

/** Where the menu shows what has failed. */
export const layoutsMessageArea = 'vandrel.app.time.timecardsummary.layouts.errors';

export type NewLayoutSave = IdempotentSave<LayoutDraft, CustomLayout | undefined>;

/** How a user sees the summary of time cards: the layouts that they have, the one in force, and the one that they begin with. */
export class Layouts {
  /** In force. */
  currentId = standardLayoutId;
  /** A layout that has been changed keeps its id. */
  edition = 0;
  readonly makingDefault = new Action((id: number) => this.makeFirst(id), layoutsMessageArea);
  private saved: number | undefined = undefined;
  /** Without the standard one, which nobody has put together. */
  readonly ownLayouts = new Load(() => this.read());

  constructor(private readonly account: TimeAccount) {
    observed(this);
  }

  /** Afterwards the one is in force that somebody has left there, or their first one. Where it cannot be learned, the standard one. */
  async load(left?: number): Promise<void> {
    await this.ownLayouts.run();
    this.currentId = this.allLayouts.some(({ id }) => id === left) ? left! : this.defaultId;
  }

  /** With which the user begins. What they have just saved holds: a list that is still on its way may not know it. */
  get defaultId(): number {
    return this.saved ?? this.ownLayouts.value?.find(({ IsDefault }) => IsDefault)?.CustomLayoutID ?? standardLayoutId;
  }

  /** By their latest use. The standard one is second, unless it is in force: who looks for another one finds it there. */
  get allLayouts(): { id: number; name?: string }[] {
    const own = sortBy(this.ownLayouts.value ?? [], ['LastUsed']).reverse();
    const all: { id: number; name?: string }[] = own.map(({ CustomLayoutID, Name }) => ({ id: CustomLayoutID, name: Name }));
    return all.toSpliced(this.currentId === standardLayoutId ? 0 : 1, 0, { id: standardLayoutId });
  }

  choose(id: number): void {
    this.currentId = id;
  }

  /** What the company's columns can show. */
  categories(): Promise<readonly PayCategory[]> {
    return this.account.rows('ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES', {});
  }

  /** Told with the time cards that are laid out so: those of nobody are enough. */
  async columnsOf(id: number): Promise<readonly PayCategory[]> {
    if (id === standardLayoutId) return standardCategories;
    const { CustomLayoutColumns = [] } = await this.account.call('ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA', {
      ...everybodyFilter,
      ...rangeOf({ from: today(), to: today() }),
      ItemsPerPage: 1,
      PageNumber: 1,
      SortAscending: true,
      CustomLayoutID: id,
    });
    if (CustomLayoutColumns.length === 0) await this.lookFor(id);
    return sortBy(CustomLayoutColumns, ['OrdinalPosition']).map((column) => omit(column, ['OrdinalPosition']));
  }

  /** One that is made: it is there once, however often that is tried. */
  newLayoutSave(): NewLayoutSave {
    return new IdempotentSave<LayoutDraft, CustomLayout | undefined>({
      create: (draft) => this.send(draft),
      find: () => this.read(),
      isIt: ({ Name }, { name }) => Name === name.trim(),
      change: ({ CustomLayoutID }, draft) => this.send(draft, CustomLayoutID),
    });
  }
  /** Whoever makes one wants to see it. */
  async add(draft: LayoutDraft, made: NewLayoutSave): Promise<void> {
    try {
      await made.save(draft);
    } catch (error) {
      // Its name may have been given meanwhile.
      if (isRefusal(error)) await this.ownLayouts.replace();
      throw error;
    }
    await this.ownLayouts.replace();
    this.currentId = this.ownLayouts.value?.find(({ Name }) => Name === draft.name.trim())?.CustomLayoutID ?? this.currentId;
  }

  async save(draft: LayoutDraft, id: number): Promise<void> {
    await this.change(id, this.send(draft, id));
    await this.ownLayouts.replace();
    if (id === this.currentId) this.edition += 1;
  }
  private async send({ name, columns }: LayoutDraft, CustomLayoutID = 0): Promise<undefined> {
    await this.account.call('ADMIN.TIMETRACK.CUSTOMLAYOUT.UPSERT_CUSTOM_LAYOUT_FOR_USER', {
      CustomLayoutName: name.trim(),
      CustomLayoutColumnList: columns,
      CustomLayoutID,
    });
  }
  private async read(): Promise<readonly CustomLayout[]> {
    return (await this.account.call('ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER', {})).CustomLayouts ?? [];
  }

  async remove(id: number): Promise<void> {
    const removal = this.account.call('ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT', { CustomLayoutID: id });
    const isGone = async () => (await this.read()).every(({ CustomLayoutID }) => CustomLayoutID !== id);
    await this.change(id, ensureDeleted(removal, isGone));
    runInAction(() => {
      if (this.saved === id) this.saved = undefined;
      if (this.currentId === id) this.currentId = standardLayoutId;
    });
    await this.ownLayouts.replace();
  }

  /** Where it fails the layout may have gone meanwhile, or the change was made and only its answer lost. */
  private async change<T>(id: number, changing: Promise<T>): Promise<T> {
    try {
      return await changing;
    } catch (error) {
      await this.lookFor(id);
      throw error;
    }
  }

  /** Reads them anew, and rejects where this one was removed meanwhile. */
  private async lookFor(id: number): Promise<void> {
    await this.ownLayouts.replace();
    if (this.ownLayouts.value?.every(({ CustomLayoutID }) => CustomLayoutID !== id)) throw objection('vandrel.app.time.cards.layout.gone');
  }

  /** What the user begins with from now on. */
  private async makeFirst(id: number): Promise<void> {
    await this.account.call('ADMIN.TIMECARD.SET_DEFAULT_LAYOUT', { CustomLayoutID: id });
    this.saved = id;
    const saved: Key = 'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default';
    await toast(saved, 3000);
  }
}
