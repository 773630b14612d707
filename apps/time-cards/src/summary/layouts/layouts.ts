import { today } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import { isRefusal, objection } from '@vandrel/framework/errors';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import { toast } from '@vandrel/framework/toasts';
import { ensureGone, type TimeAccount } from '@vandrel/time/account';
import type { CustomLayout, PayCategory } from '@vandrel/time/operations';
import { omit, sortBy } from 'es-toolkit';
import { runInAction } from 'mobx';
import { everybodyFilter, rangeOf } from '../summary-query';
import type { LayoutDraft } from './layout-draft';
import { standardCategories, standardLayoutId } from './pay-categories';
import type { Key } from './texts/en';

export const layoutsMessageArea = 'vandrel.app.time.timecardsummary.layouts.errors';

export type NewLayoutSave = IdempotentSave<LayoutDraft, CustomLayout | undefined>;

/** The user's layouts for the time card summary, with the current one and the default one. */
export class Layouts {
  currentId = standardLayoutId;
  /** Counts changes, because an edited layout keeps its id. */
  edition = 0;
  readonly makingDefault = new Action((id: number) => this.makeDefault(id), layoutsMessageArea);
  /** The default that was saved last. */
  private savedDefaultId: number | undefined = undefined;
  /** The user's own layouts, without the standard one. */
  readonly ownLayouts = new Load(() => this.read());

  constructor(private readonly account: TimeAccount) {
    observed(this);
  }

  /**
   * Loads the layouts and selects the one that the user saw last. If it is gone, selects the
   * default layout. If loading fails, selects the standard one.
   */
  async load(lastId?: number): Promise<void> {
    await this.ownLayouts.clearAndLoad();
    const lastLayout = this.allLayouts.find(({ id }) => id === lastId);
    this.currentId = lastLayout?.id ?? this.defaultId;
  }

  /**
   * The default layout. A default that was just saved takes priority, because the loaded list can
   * be older.
   */
  get defaultId(): number {
    const loadedDefault = this.ownLayouts.value?.find(({ IsDefault }) => IsDefault);
    return this.savedDefaultId ?? loadedDefault?.CustomLayoutID ?? standardLayoutId;
  }

  /**
   * All layouts, the last used first. The standard layout comes first if it is selected, otherwise
   * second, so that it is easy to find.
   */
  get allLayouts(): { id: number; name?: string }[] {
    const ownLayouts = sortBy(this.ownLayouts.value ?? [], ['LastUsed']).reverse();
    const all: { id: number; name?: string }[] = ownLayouts.map(({ CustomLayoutID, Name }) => ({
      id: CustomLayoutID,
      name: Name,
    }));
    const standardIndex = this.currentId === standardLayoutId ? 0 : 1;
    return all.toSpliced(standardIndex, 0, { id: standardLayoutId });
  }

  choose(id: number): void {
    this.currentId = id;
  }

  categories(): Promise<readonly PayCategory[]> {
    return this.account.rows('ADMIN.TIMETRACK.TIMECARD.GET_PAY_CATEGORIES', {});
  }

  /**
   * Returns the columns of a layout. The service only sends them together with time cards, so this
   * requests the smallest page.
   */
  async columnsOf(id: number): Promise<readonly PayCategory[]> {
    if (id === standardLayoutId) return standardCategories;
    const { CustomLayoutColumns = [] } = await this.account.call(
      'ADMIN.TIMECARD.GET_TIMECARD_SUMMARY_DATA',
      {
        ...everybodyFilter,
        ...rangeOf({ from: today(), to: today() }),
        ItemsPerPage: 1,
        PageNumber: 1,
        SortAscending: true,
        CustomLayoutID: id,
      },
    );
    if (CustomLayoutColumns.length === 0) await this.mustExist(id);
    return sortBy(CustomLayoutColumns, ['OrdinalPosition']).map((column) =>
      omit(column, ['OrdinalPosition']),
    );
  }

  /** Returns the request that saves a new layout. Retries never create it twice. */
  newLayoutSave(): NewLayoutSave {
    return new IdempotentSave<LayoutDraft, CustomLayout | undefined>({
      create: (draft) => this.send(draft),
      find: () => this.read(),
      isIt: ({ Name }, { name }) => Name === name.trim(),
      change: ({ CustomLayoutID }, draft) => this.send(draft, CustomLayoutID),
    });
  }
  /** Saves a new layout and selects it. */
  async add(draft: LayoutDraft, newLayoutSave: NewLayoutSave): Promise<void> {
    try {
      await newLayoutSave.save(draft);
    } catch (error) {
      // Another layout may have got the same name meanwhile.
      if (isRefusal(error)) await this.ownLayouts.keepAndLoad();
      throw error;
    }
    await this.ownLayouts.keepAndLoad();
    const newLayout = this.ownLayouts.value?.find(({ Name }) => Name === draft.name.trim());
    if (newLayout) this.currentId = newLayout.CustomLayoutID;
  }

  async save(draft: LayoutDraft, id: number): Promise<void> {
    await this.change(id, this.send(draft, id));
    await this.ownLayouts.keepAndLoad();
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
    const { CustomLayouts } = await this.account.call(
      'ADMIN.TIMETRACK.TIMECARD.GET_CUSTOM_LAYOUTS_FOR_USER',
      {},
    );
    return CustomLayouts ?? [];
  }

  async remove(id: number): Promise<void> {
    const removal = this.account.call('ADMIN.TIMECARD.DELETE_CUSTOM_LAYOUT', {
      CustomLayoutID: id,
    });
    const isGone = async () => {
      const layouts = await this.read();
      return layouts.every(({ CustomLayoutID }) => CustomLayoutID !== id);
    };
    await this.change(id, ensureGone(removal, isGone));
    runInAction(() => {
      if (this.savedDefaultId === id) this.savedDefaultId = undefined;
      if (this.currentId === id) this.currentId = standardLayoutId;
    });
    await this.ownLayouts.keepAndLoad();
  }

  /**
   * Waits for a change. If it fails, the layouts are loaded again: this one may be deleted, or only the
   * response may have been lost.
   */
  private async change<T>(id: number, request: Promise<T>): Promise<T> {
    try {
      return await request;
    } catch (error) {
      await this.mustExist(id);
      throw error;
    }
  }

  /** Loads the layouts again. Throws if this one was deleted. */
  private async mustExist(id: number): Promise<void> {
    await this.ownLayouts.keepAndLoad();
    if (this.ownLayouts.value?.every(({ CustomLayoutID }) => CustomLayoutID !== id))
      throw objection('vandrel.app.time.cards.layout.gone');
  }

  private async makeDefault(id: number): Promise<void> {
    await this.account.call('ADMIN.TIMECARD.SET_DEFAULT_LAYOUT', { CustomLayoutID: id });
    this.savedDefaultId = id;
    const message: Key =
      'vandrel.app.time.admin.timecard.summary.content.layouts.success.toast.default';
    await toast(message, 3000);
  }
}
