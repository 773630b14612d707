import { dayOf } from '@vandrel/core/day';
import { staffReviewHoldId } from '@vandrel/payroll/records';
import type { Company, World } from '@vandrel/sandbox/world';
import { addDays, addHours, addSeconds } from 'date-fns';
import {
  HoldClassification,
  HoldType,
  PayPeriodStatus,
  type PayrollHold,
  type PayrollInfo,
} from '../src/status-manager/records';
import { type Colleague, colleaguesIn } from './staff';

type Hold = PayrollHold & { type: { id: number }; setDate: string };
type Kept = 'payPeriodCheckDate' | 'payPeriodStatus' | 'activeHoldTypes';

export interface WatchedPayroll extends Omit<PayrollInfo, 'uiId' | Kept> {
  hold?: Hold;
  serviceLocation?: ReturnType<typeof allServiceLocations>[number];
  payPeriodCheckDate: string;
  payPeriodStatus: { id: number };
  activeHoldTypes: readonly number[];
  company: Company;
  assignedTo: Colleague;
  serviceModel: string;
  startDate: string;
  endDate: string;
  completedOn?: string;
  /** True once the wire transfer that the payroll waits for has arrived. */
  hasWireArrived: boolean;
  /** A change that is still being processed, and when it takes effect. */
  pendingChange?: { at: Date; change(): void };
}

const { INITIAL, ENTRY, SUBMITTED, PROCESSING, COMPLETED } = PayPeriodStatus;
/** Each company has ten payrolls, with these statuses. */
const statuses = [
  PROCESSING,
  INITIAL,
  ENTRY,
  SUBMITTED,
  SUBMITTED,
  SUBMITTED,
  SUBMITTED,
  SUBMITTED,
  PROCESSING,
  SUBMITTED,
];
const holdTypesInTurn = [
  HoldType.REVIEW,
  HoldType.RISK,
  HoldType.LATE,
  HoldType.INVOICE,
  HoldType.REVIEW,
  HoldType.FIRST_PAYROLL,
];
const comments = ['Called, no answer yet.', 'The owner will send the bank’s letter on Monday.'];
const branches = [
  'Albany',
  'Boise',
  'Camden',
  'Dayton',
  'Elmira',
  'Fresno',
  'Gary',
  'Helena',
  'Ithaca',
  'Joplin',
  'Keene',
  'Lowell',
];
const clusters = ['e', 'w', 'n', 's'];
const serviceModels = ['DEDICATED', 'TEAM', 'SELF'];
const system = { id: 1188120, lastName: 'Batch' };

export const allServiceLocations = () =>
  branches.map((branchName, index) => ({
    cluster: clusters[index % clusters.length]!,
    branchName,
    branchNumber: `${index * 31 + 7}`,
  }));

/** The list's statuses, by the status in the payroll sample service. */
const listStatuses: Readonly<Record<string, number>> = {
  INITIAL,
  ENTRY,
  SUBMITTED,
  RELEASED: COMPLETED,
};
/** The kind of hold, by the id that the payroll sample service gives it. */
const holdTypesById: Readonly<Record<number, number>> = {
  1: HoldType.LATE,
  2: HoldType.REVIEW,
  3: HoldType.INVOICE,
  [staffReviewHoldId]: HoldType.REVIEW,
};
const payrollHoldIdsOf = (hold: Hold | undefined) => {
  const ids = Object.keys(holdTypesById).map(Number);
  return ids.filter((id) => holdTypesById[id] === hold?.type.id);
};

/**
 * The payrolls of all companies. Some are taken from the payroll sample service, with their current
 * state. The others belong to companies that have no other sample data.
 */
export class WatchedPayrolls {
  readonly colleagues: readonly Colleague[];
  private readonly inventedPayrolls: WatchedPayroll[];
  private readonly payrollsById = new Map<string, WatchedPayroll>();
  private lastHold = 9000;

  constructor(private readonly world: World) {
    this.colleagues = colleaguesIn(world);
    const clients = world.companies.filter(
      ({ headcount, products }) => headcount === 0 && products.includes('PAYROLL'),
    );
    this.inventedPayrolls = clients.flatMap((company, companyIndex) =>
      statuses.flatMap((status, index) =>
        this.inventPayrolls(company, companyIndex, status, index),
      ),
    );
  }

  get currentPayrolls(): readonly WatchedPayroll[] {
    const now = this.world.now();
    const companies = this.world.companies.filter(
      ({ headcount, products }) => headcount > 0 && products.includes('PAYROLL'),
    );
    const payrolls = [
      ...this.inventedPayrolls,
      ...companies.flatMap((company, companyIndex) => this.payrollsFromBook(company, companyIndex)),
    ];
    for (const payroll of payrolls) {
      if (!payroll.pendingChange || payroll.pendingChange.at > now) continue;
      payroll.pendingChange.change();
      payroll.pendingChange = undefined;
      payroll.modificationPending = false;
    }
    return payrolls;
  }

  /** Applies a change after four seconds, as the real service needs time to process it. */
  changeLater(payroll: WatchedPayroll, change: () => void): void {
    payroll.modificationPending = true;
    payroll.pendingChange = { at: addSeconds(this.world.now(), 4), change };
  }

  removeHold(payroll: WatchedPayroll): void {
    const { hold } = payroll;
    this.changeHoldsForCompany(payroll, payrollHoldIdsOf(hold), { isOn: false });
    payroll.hold = undefined;
    payroll.activeHoldTypes = payroll.activeHoldTypes.filter((type) => type !== hold?.type.id);
  }
  addReviewHold(payroll: WatchedPayroll, by: Colleague): void {
    this.changeHoldsForCompany(payroll, [staffReviewHoldId], { isOn: true, text: '' });
    payroll.hold = this.createHold(HoldType.REVIEW, by, this.world.now());
    payroll.activeHoldTypes = [HoldType.REVIEW];
  }
  /** Shows the company the comment that staff have written about the hold. */
  tellCompany(payroll: WatchedPayroll, text: string): void {
    this.changeHoldsForCompany(payroll, payrollHoldIdsOf(payroll.hold), { text });
  }

  /**
   * If the payroll sample service has this payroll, the change is made there too, so that the
   * company sees it.
   */
  private changeHoldsForCompany(
    { company: { caid }, payPeriodId }: WatchedPayroll,
    holds: readonly number[],
    decision: { isOn?: boolean; text?: string },
  ) {
    const company = this.world.company(caid)!;
    if (company.headcount === 0) return;
    const book = this.world.book('payroll', company);
    const payPeriod = book.payPeriod(`${payPeriodId}`);
    if (!payPeriod) return;
    for (const hold of holds) book.decideHold(payPeriod, hold, decision);
  }

  private createHold(
    type: number,
    setBy: PayrollHold['setBy'],
    setAt: Date,
    comment?: string,
  ): Hold {
    this.lastHold += 1;
    const classification =
      type === HoldType.RISK ? HoldClassification.RISK : HoldClassification.OPERATIONS;
    return {
      id: this.lastHold,
      version: 1,
      type: { id: type },
      classification,
      comment,
      setBy,
      setDate: setAt.toISOString(),
    };
  }

  private colleagueAt = (number: number) => this.colleagues[number % this.colleagues.length]!;

  private factsAbout(company: Company, companyIndex: number) {
    return {
      company,
      client: { accountNumber: company.displayId.replace(/\D/g, ''), name: company.name },
      serviceLocation:
        companyIndex % 40 === 39
          ? undefined
          : allServiceLocations()[companyIndex % branches.length]!,
      // Every tenth company is assigned to the staff member who signs in.
      primarySpecialist:
        companyIndex % 10 === 0 ? this.colleagues[0]! : this.colleagueAt(companyIndex),
      assignedTo: this.colleagueAt(companyIndex * 3 + 1),
      workGroupLeader: this.colleagueAt(2 + (companyIndex % 6)),
      serviceModel: company.products.includes('PEO')
        ? 'PEO'
        : serviceModels[companyIndex % serviceModels.length]!,
      isPEOPayroll: company.products.includes('PEO') || companyIndex % 23 === 22,
    };
  }

  /** Invents one of a company's payrolls. The numbers decide how it differs from the others. */
  private inventPayrolls(
    company: Company,
    companyIndex: number,
    status: number,
    index: number,
  ): WatchedPayroll[] {
    const now = this.world.now();
    const number = companyIndex * statuses.length + index;
    const isCompleted = index === 0 && companyIndex % 10 === 0;
    // Two payrolls get the same check date, so that they are processed together.
    const dayIndex = index === 6 ? 5 : index;
    const checkDate = addDays(now, isCompleted ? -3 : 2 + dayIndex + (companyIndex % 4));
    const isHeld = status === SUBMITTED && index !== 9;
    const setBy = number % 4 === 0 ? system : this.colleagueAt(number);
    const type = holdTypesInTurn[(companyIndex + index) % holdTypesInTurn.length]!;
    const setAt = addHours(now, -1 - (number % 90));
    const comment = number % 5 === 0 ? comments[companyIndex % 2] : undefined;
    const hold = isHeld ? this.createHold(type, setBy, setAt, comment) : undefined;
    const hasTimeDelay = status === SUBMITTED && index % 3 === 1;
    const payroll: WatchedPayroll = {
      ...this.factsAbout(company, companyIndex),
      payrollId: 500_000 + number,
      payPeriodId: 800_000 + number,
      payPeriodCheckDate: dayOf(checkDate),
      startDate: dayOf(addDays(checkDate, -11)),
      endDate: dayOf(addDays(checkDate, -5)),
      payPeriodStatus: { id: isCompleted ? COMPLETED : status },
      payrollLastSubmittedBy: status >= SUBMITTED ? this.colleagueAt(number * 5) : undefined,
      hold,
      activeHoldTypes: hold ? [type] : [],
      payrollTimeDelayExpirationTs: hasTimeDelay
        ? addHours(now, 5 + (number % 40)).toISOString()
        : undefined,
      payrollTimeDelayExpirationVersion: 1,
      hasWireArrived: companyIndex % 8 < 4,
      ...(isCompleted && { completedOn: dayOf(addDays(now, -1 - (companyIndex % 20))) }),
    };
    const hasSecondHold = index === 3 && companyIndex % 25 === 0 && type !== HoldType.LATE;
    if (!hasSecondHold) return [payroll];
    // A payroll with two holds has two rows in the list.
    const activeHoldTypes = [type, HoldType.LATE];
    return [
      { ...payroll, activeHoldTypes },
      { ...payroll, activeHoldTypes, hold: this.createHold(HoldType.LATE, system, now) },
    ];
  }

  /** Returns a company's payrolls from the payroll sample service, with their current state. */
  private payrollsFromBook(company: Company, companyIndex: number): WatchedPayroll[] {
    const book = this.world.book('payroll', company);
    return book.payPeriods.map((payPeriod) => {
      const payPeriodId = Number(payPeriod.primaryId.entityKey);
      const payroll: WatchedPayroll = this.payrollsById.get(payPeriod.primaryId.entityKey) ?? {
        ...this.factsAbout(company, companyIndex),
        payrollId: payPeriodId,
        payPeriodId,
        payPeriodCheckDate: payPeriod.checkDate.day,
        startDate: payPeriod.startDate.day,
        endDate: payPeriod.endDate.day,
        payPeriodStatus: { id: INITIAL },
        activeHoldTypes: [],
        hasWireArrived: false,
      };
      this.payrollsById.set(payPeriod.primaryId.entityKey, payroll);
      const status = payPeriod.payPeriodStatusType.id;
      // Before a payroll is submitted, only the hold that staff have set applies.
      const holds = book
        .holdsOn(payPeriod)
        .filter(({ id }) => status === 'SUBMITTED' || id === staffReviewHoldId);
      const types = holds.flatMap(({ id }) => holdTypesById[id] ?? []);
      if (!types.some((type) => type === payroll.hold?.type.id))
        payroll.hold = types[0] ? this.createHold(types[0], system, this.world.now()) : undefined;
      return Object.assign(payroll, {
        payPeriodCheckDate: payPeriod.checkDate.day,
        payPeriodStatus: { id: listStatuses[status] ?? PROCESSING },
        activeHoldTypes: types,
        ...(status === 'RELEASED' && { completedOn: payPeriod.checkDate.day }),
      });
    });
  }
}
