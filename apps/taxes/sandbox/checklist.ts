/*
 * Keeps the quarterly checklist of one company in memory. The status of an item comes from the
 * first source that has one: what a user saved for that quarter, then `complete` if the quarter is
 * closed and the item started as incomplete, then the company's first status. The table of first
 * statuses also decides which items a company has. `update` checks neither the item's name nor the
 * quarter, so callers have to ask `has` and `isClosed` first.
 */
import { dayOf, yearOf } from '@vandrel/core/day';
import { otlDeadline } from '@vandrel/payroll/bank-holidays';
import type { Company } from '@vandrel/sandbox/world';
import { checklistItems, itemStatuses } from '../src/shared/codes';
import { quarterOf } from '../src/shared/days';
import type { ChecklistItem } from '../src/shared/records';

type Language = 'en' | 'es';
type Texts = Record<Language, readonly [title: string, subtitle?: string]>;
const { taxIds, workers, sickPay, bonuses } = checklistItems;
const { incomplete, complete, notApplicable } = itemStatuses;

/**
 * Each item in a table of first statuses needs an entry here. The keys are plain strings, so the
 * compiler doesn't report a missing one, and `itemsOf` would throw.
 */
const texts: Readonly<Record<string, Texts>> = {
  [taxIds]: {
    en: ['Confirm your tax IDs', 'We use them to file and pay your taxes.'],
    es: ['Confirme sus números fiscales', 'Con ellos declaramos y pagamos sus impuestos.'],
  },
  [workers]: {
    en: ['Check employee names and addresses', 'They appear in your quarterly returns.'],
    es: [
      'Revise los nombres y las direcciones de su personal',
      'Aparecen en las declaraciones del trimestre.',
    ],
  },
  [sickPay]: {
    en: ['Report third-party sick pay', 'For example, payments from an insurance company.'],
    es: [
      'Informe los pagos por enfermedad de terceros',
      'Por ejemplo, lo que un seguro pagó a su personal.',
    ],
  },
  [bonuses]: {
    en: ['Report other pay', 'Bonuses, gifts and checks outside of payroll.'],
    es: ['Informe otros pagos', 'Bonos, regalos y cheques que no pasaron por la nómina.'],
  },
  CONFIRM_TIPS: {
    en: ['Confirm reported tips', 'Compare the tips your employees reported with your payrolls.'],
    es: [
      'Confirme las propinas informadas',
      'Compare las propinas que informaron sus empleados con sus nóminas.',
    ],
  },
};

/** The status of the items in the current quarter when the sandbox starts. */
const bakery = {
  [taxIds]: complete,
  [workers]: incomplete,
  [sickPay]: notApplicable,
  [bonuses]: incomplete,
  CONFIRM_TIPS: incomplete,
};
const caterer = {
  [taxIds]: complete,
  [workers]: complete,
  [sickPay]: notApplicable,
  [bonuses]: complete,
};
const others = {
  [taxIds]: incomplete,
  [workers]: incomplete,
  [sickPay]: incomplete,
  [bonuses]: incomplete,
};
/**
 * Companies that aren't listed by their `caid` start with `others`.
 */
const firstStatusesByCompany: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  A10071: bakery,
  A10088: caterer,
};

export interface Quarter {
  year: number;
  quarter: number;
}
export class Checklist {
  /** The statuses that users have set. */
  private readonly savedStatuses = new Map<string, string>();

  constructor(private readonly company: Company) {}

  /**
   * Returns the items of a quarter. In a closed quarter, they count as complete unless a user has
   * set another status.
   */
  itemsOf(quarter: Quarter, language: Language): ChecklistItem[] {
    return Object.entries(this.firstStatuses).map(([itemName, firstStatus]) => {
      const [title, subtitle] = texts[itemName]![language];
      // Only incomplete items change when a quarter closes. One that started as `notApplicable`
      // keeps that status.
      const isClosedItem = this.isClosed(quarter) && firstStatus === incomplete;
      const savedStatus = this.savedStatuses.get(keyOf(quarter, itemName));
      // A saved status also wins in a closed quarter: an item that was set back to incomplete
      // there stays incomplete.
      const itemChecked = savedStatus ?? (isClosedItem ? complete : firstStatus);
      return { itemName, title, subtitle, itemChecked };
    });
  }
  get openItemCount(): number {
    const { today } = this.company;
    // The count is the same in both languages, so `en` is as good as `es`.
    const items = this.itemsOf({ year: yearOf(today), quarter: quarterOf(today) }, 'en');
    return items.filter(({ itemChecked }) => itemChecked === incomplete).length;
  }

  has = (itemName: string): boolean => Object.hasOwn(this.firstStatuses, itemName);
  /**
   * The deadline itself still belongs to the open period. The quarter is closed from the day
   * after.
   */
  isClosed = ({ year, quarter }: Quarter): boolean =>
    dayOf(otlDeadline(year, quarter)) < this.company.today;
  update(quarter: Quarter, itemName: string, status: string): void {
    this.savedStatuses.set(keyOf(quarter, itemName), status);
  }

  /** The first status of each item. Companies without employees have no items. */
  private get firstStatuses(): Readonly<Record<string, string>> {
    // With the empty table, `itemsOf` returns an empty list, `openItemCount` is 0 and `has` is
    // false for each name.
    return this.company.headcount > 0 ? (firstStatusesByCompany[this.company.caid] ?? others) : {};
  }
}
/**
 * An example is `2025 2 CONFIRM_TIPS`. Year and quarter are part of the key, so a status doesn't
 * carry over to the next quarter.
 */
const keyOf = ({ year, quarter }: Quarter, itemName: string) => `${year} ${quarter} ${itemName}`;
