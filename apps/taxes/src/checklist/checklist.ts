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
const placeIn = <T>(order: readonly T[], one: T) =>
  order.includes(one) ? order.indexOf(one) : order.length;

export const openItemsFirst = (items: readonly ChecklistItem[]): ChecklistItem[] =>
  sortBy(items, [
    ({ itemChecked }) => placeIn(statusOrder, itemChecked),
    ({ itemName }) => placeIn(itemOrder, itemName),
  ]);

interface Quarter {
  caid: string;
  year: string;
  quarter: string;
}

export class ChecklistController {
  readonly items = new Load((of: Quarter) => taxCenter.checklist(of), {
    follows: TAX_TASKS_CHANGED,
  });
  readonly dates = new Load((caid: string) => taxCenter.upcomingDates({ caid }));
  /** The open item as it was when it was opened, with its instructions. */
  reviewed: { item: ChecklistItem; content: ItemContent | undefined } | undefined = undefined;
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
  private shown: Quarter = { caid: '', year: '', quarter: '' };

  constructor() {
    observed(this);
  }
  connect(place: Place) {
    return this.steps.connect(place);
  }
  /** Loads the checklist. Called after the user's rights are known. */
  read({ company }: PlaceInCompany) {
    const now = today();
    const caid = company.caid;
    this.shown = { caid, year: `${yearOf(now)}`, quarter: `${quarterOf(now)}` };
    return [this.items.start(this.shown), this.dates.start(caid)];
  }

  get quarter(): string {
    return this.shown.quarter;
  }
  get lastDay(): Day {
    return lastDayOf(Number(this.shown.year), Number(this.quarter));
  }
  /** The last day for reporting data after the end of the quarter. */
  get deadline(): Day | undefined {
    return otlDeadlineOf(Number(this.quarter), this.dates.value);
  }

  /** Saves the status of an item. Resolves after the list shows it, and then a message appears. */
  async update(item: ChecklistItem, status: string): Promise<void> {
    const { shown } = this;
    const { itemName } = item;
    await timed('updateChecklist', shown.caid, () =>
      ensureSaved(
        () => taxCenter.updateItem({ ...shown, itemName }, { status }),
        async () => (await this.readCurrentStatus(item)) === status,
      ),
    );
    await this.items.settled();
    void toast('taxes.checklist.saved', undefined, savedToast);
  }

  /** Returns the current status of an item. A colleague may have changed it since it was opened. */
  async readCurrentStatus({ itemName }: ChecklistItem): Promise<string | undefined> {
    const checklist = await taxCenter.checklist(this.shown);
    return checklist.find((one) => one.itemName === itemName)?.itemChecked;
  }

  private async enter(of: string | undefined): Promise<'review' | undefined> {
    if (of === undefined) return undefined;
    await this.items.settled();
    const item = this.items.value?.find(({ itemName }) => itemName === of);
    if (!item) return undefined;
    this.reviewed = { item, content: (await checklistContent())[of] };
    return 'review';
  }
}

export const ChecklistContext = createContext<ChecklistController | undefined>(undefined);
export const useChecklist = (): ChecklistController => useContext(ChecklistContext)!;
