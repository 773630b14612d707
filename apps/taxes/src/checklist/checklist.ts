import { type Day, quarterOf, today, yearOf } from '@vandrel/core/day';
import { Load } from '@vandrel/framework/load';
import { observed } from '@vandrel/framework/observed';
import type { Place, PlaceInCompany } from '@vandrel/framework/place';
import { Steps } from '@vandrel/framework/steps';
import { toast } from '@vandrel/framework/toasts';
import { sortBy } from 'es-toolkit';
import { createContext, useContext } from 'react';
import { TAX_TASKS_CHANGED, taxCenter } from '../shared/client';
import { checklistItems, itemStatuses } from '../shared/codes';
import { lastDayOf, otlDeadlineOf } from '../shared/days';
import { ensureSaved } from '../shared/ensure-saved';
import type { ChecklistItem } from '../shared/records';
import { timed } from '../shared/timings';
import { checklistContent, type ItemContent } from './content/content';
import { ids } from './ids';

const savedToast = `${ids.CHECKLIST_ITEM_REVIEW_STEP.ID}.updateSuccessToast`;

const statusOrder: readonly (string | undefined)[] = Object.values(itemStatuses);
const itemOrder: readonly string[] = Object.values(checklistItems);
/** Returns the position in an order. Values that aren't in it come last. */
const positionIn = <T>(order: readonly T[], value: T) =>
  order.includes(value) ? order.indexOf(value) : order.length;

export const openItemsFirst = (items: readonly ChecklistItem[]): ChecklistItem[] =>
  sortBy(items, [
    ({ itemChecked }) => positionIn(statusOrder, itemChecked),
    ({ itemName }) => positionIn(itemOrder, itemName),
  ]);

interface Quarter {
  caid: string;
  year: string;
  quarter: string;
}

export class ChecklistController {
  readonly items = new Load((quarter: Quarter) => taxCenter.checklist(quarter), {
    follows: TAX_TASKS_CHANGED,
  });
  readonly dates = new Load((caid: string) => taxCenter.upcomingDates({ caid }));
  /** The open item as it was when it was opened, with its instructions. */
  reviewedItem: { item: ChecklistItem; content: ItemContent | undefined } | undefined = undefined;
  readonly steps = new Steps<'review', undefined, { canEdit: boolean }>({
    address: 'tax-checklist',
    way: () => [],
    views: { review: { load: () => import('./item-review').then(({ ItemReview }) => ItemReview) } },
    enter: (_wished, { subjectId }) => this.enter(subjectId),
  });
  /**
   * The quarter that the page shows. Changes are saved for it, even if the next quarter has begun
   * in the meantime.
   */
  private shownQuarter: Quarter = { caid: '', year: '', quarter: '' };

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.steps.connect(place);
  }
  /** Loads the checklist. Called after the user's rights are known. */
  loadQuarter({ company }: PlaceInCompany) {
    const now = today();
    const caid = company.caid;
    this.shownQuarter = { caid, year: `${yearOf(now)}`, quarter: `${quarterOf(now)}` };
    return [this.items.start(this.shownQuarter), this.dates.start(caid)];
  }

  get quarter(): string {
    return this.shownQuarter.quarter;
  }
  get lastDay(): Day {
    return lastDayOf(Number(this.shownQuarter.year), Number(this.quarter));
  }
  /** The last day for reporting data after the end of the quarter. */
  get deadline(): Day | undefined {
    return otlDeadlineOf(Number(this.quarter), this.dates.value);
  }

  /** Saves the status of an item. Resolves after the list shows it, and then a message appears. */
  async update(item: ChecklistItem, status: string): Promise<void> {
    const { shownQuarter } = this;
    const { itemName } = item;
    const save = () => taxCenter.updateItem({ ...shownQuarter, itemName }, { status });
    const isSaved = async () => {
      const currentStatus = await this.readCurrentStatus(item);
      return currentStatus === status;
    };
    await timed('updateChecklist', shownQuarter.caid, () => ensureSaved(save, isSaved));
    await this.items.settled();
    void toast('taxes.checklist.saved', undefined, savedToast);
  }

  /** Returns the current status of an item. A colleague may have changed it since it was opened. */
  async readCurrentStatus({ itemName }: ChecklistItem): Promise<string | undefined> {
    const checklist = await taxCenter.checklist(this.shownQuarter);
    return checklist.find((one) => one.itemName === itemName)?.itemChecked;
  }

  /** Opens an item by its name. Resolves with `undefined` if there is no such item. */
  private async enter(wishedName: string | undefined): Promise<'review' | undefined> {
    if (wishedName === undefined) return undefined;
    await this.items.settled();
    const item = this.items.value?.find(({ itemName }) => itemName === wishedName);
    if (!item) return undefined;
    const contentByItem = await checklistContent();
    this.reviewedItem = { item, content: contentByItem[wishedName] };
    return 'review';
  }
}

export const ChecklistContext = createContext<ChecklistController | undefined>(undefined);
export const useChecklist = (): ChecklistController => useContext(ChecklistContext)!;
