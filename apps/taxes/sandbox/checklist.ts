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
const known: Readonly<Record<string, Readonly<Record<string, string>>>> = {
  A10071: bakery,
  A10088: caterer,
};

export interface Quarter {
  year: number;
  quarter: number;
}
export class Checklist {
  private readonly set = new Map<string, string>();

  constructor(private readonly company: Company) {}

  /**
   * Returns the items of a quarter. In a closed quarter, they count as complete unless a user has
   * set another status.
   */
  itemsOf(asked: Quarter, language: Language): ChecklistItem[] {
    return Object.entries(this.names).map(([itemName, first]) => {
      const [title, subtitle] = texts[itemName]![language];
      const itemChecked =
        this.set.get(keyOf(asked, itemName)) ??
        (this.isClosed(asked) && first === incomplete ? complete : first);
      return { itemName, title, subtitle, itemChecked };
    });
  }
  get openItemCount(): number {
    const { today } = this.company;
    return this.itemsOf({ year: yearOf(today), quarter: quarterOf(today) }, 'en').filter(
      ({ itemChecked }) => itemChecked === incomplete,
    ).length;
  }

  has = (itemName: string): boolean => Object.hasOwn(this.names, itemName);
  isClosed = ({ year, quarter }: Quarter): boolean =>
    dayOf(otlDeadline(year, quarter)) < this.company.today;
  update(asked: Quarter, itemName: string, status: string): void {
    this.set.set(keyOf(asked, itemName), status);
  }

  /** Companies without employees have no items. */
  private get names(): Readonly<Record<string, string>> {
    return this.company.headcount > 0 ? (known[this.company.caid] ?? others) : {};
  }
}
const keyOf = ({ year, quarter }: Quarter, itemName: string) => `${year} ${quarter} ${itemName}`;
