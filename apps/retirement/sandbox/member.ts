import { addDays, type Day, yearOf } from '@vandrel/core/day';
import type { Person } from '@vandrel/sandbox/world';
import { compact, pickBy } from 'es-toolkit';
import { employmentStatuses, excludeTypes } from '../src/shared/codes';
import type { EnrollmentStatus, MissingInfo, RetirementWorker } from '../src/shared/records';
import { type CensusDetails, withoutEmpty } from './details';
import type { EmployedPerson, PlanYearClasses } from './employed-person';

/**
 * The contributions as a percentage of pay. 0 means opted out, and undefined means not decided yet.
 */
const firstRates = [6, 4, undefined, 10, 0, 5, 3, 8] as const;
/** The first employee number of the large companies. Fewer of their employees contribute. */
const firstOfMany = 1_010_000;
const ratesOfMany = [6, 5, undefined, 4, 0, 3, undefined, 0] as const;
/**
 * Fixed percentages for two employees: one without an employee ID at her company, and the owner of
 * the bakery.
 */
const fixedRates: Readonly<Record<number, number>> = { 1031004: 5, 1001001: 8 };
const daysBeforeEntry = 90;

/** The data that an employee's account is calculated from. */
export interface Standing {
  /** The id in the employer's records. Missing for employees that only the plan knows. */
  weid?: string;
  pay?: Person['pay'];
  /**
   * True during a leave. The employee stays in the plan, but there may be no pay to deduct from.
   */
  isOnLeave?: boolean;
  details: CensusDetails;
  status?: EnrollmentStatus;
  /** The first day on which the employee can contribute. */
  eligibleFrom?: Day;
  /** The percentage of pay. For employees who left, it is their last percentage. */
  rate: number;
}

/** Members come from the company's records, or a user has added them to the plan. */
type MemberSource =
  { employed: EmployedPerson; added?: never } | { employed?: never; added: CensusDetails };

/** A participant of the plan. Employees stay participants after they leave the company. */
export class Member {
  private readonly years = new Map<number, PlanYearClasses>();
  private readonly employed: EmployedPerson | undefined;
  private readonly isAdded: boolean;
  /** The data that only the plan stores. */
  private planDetails: CensusDetails = {};

  constructor(
    readonly employeeNumber: number,
    private readonly today: () => Day,
    { employed, added }: MemberSource,
  ) {
    this.employed = employed;
    this.isAdded = added !== undefined;
    if (added) this.change(added);
  }

  get year(): number {
    return yearOf(this.today());
  }
  classesIn(year: number): PlanYearClasses {
    return this.years.get(year) ?? this.employed?.firstYear ?? {};
  }
  classify(year: number, change: PlanYearClasses): void {
    this.years.set(year, { ...this.classesIn(year), ...change });
  }

  get details(): CensusDetails {
    return this.withPlanDetails(this.employed?.details);
  }
  get standing(): Standing {
    const details = this.withPlanDetails(this.employed?.standing);
    const { excludeType = excludeTypes.NONE, dateOfBirth, hireDate } = details;
    const mayTakePart = excludeType === excludeTypes.NONE && dateOfBirth && hireDate;
    const eligibleFrom = mayTakePart ? addDays(hireDate, daysBeforeEntry) : undefined;
    return {
      weid: this.employed?.person.weid,
      pay: this.employed?.person.pay,
      isOnLeave: this.employed?.person.status.endsWith('leave'),
      details,
      status: this.statusIn(details, eligibleFrom),
      eligibleFrom,
      rate: (!this.isAdded && this.rate) || 0,
    };
  }
  private statusIn(
    { employmentStatus, excludeType = excludeTypes.NONE }: CensusDetails,
    eligibleFrom?: Day,
  ): EnrollmentStatus | undefined {
    if (employmentStatus !== employmentStatuses.ACTIVE) return 'TERMINATED';
    if (excludeType !== excludeTypes.NONE) return 'NOT_ELIGIBLE';
    // Without a birth date and a hire date, the status is unknown.
    if (!eligibleFrom) return undefined;
    if (eligibleFrom > this.today()) return 'NOT_ELIGIBLE';
    if (this.isAdded) return 'ELIGIBLE';
    if (this.rate === 0) return 'OPTED_OUT';
    return this.rate ? 'ENROLLED' : 'ELIGIBLE';
  }
  /** Undefined if the employee hasn't decided yet. */
  private get rate(): number | undefined {
    const rates = this.employeeNumber < firstOfMany ? firstRates : ratesOfMany;
    return fixedRates[this.employeeNumber] ?? rates[this.employeeNumber % rates.length];
  }
  private withPlanDetails(employed: CensusDetails = {}): CensusDetails {
    const current = this.classesIn(this.year);
    const prior = this.classesIn(this.year - 1);
    const details = withoutEmpty({
      ...employed,
      ...this.planDetails,
      hceTypeCurrentYear: current.hceType,
      keyTypeCurrentYear: current.keyType,
      hceTypePriorYear: prior.hceType,
      keyTypePriorYear: prior.keyType,
    });
    const hasLeft =
      details.terminationDate !== undefined && details.terminationDate <= this.today();
    return {
      employmentStatus: hasLeft ? employmentStatuses.TERMINATED : employmentStatuses.ACTIVE,
      ...details,
    };
  }

  change(change: CensusDetails): void {
    const { hceTypeCurrentYear, keyTypeCurrentYear, hceTypePriorYear, keyTypePriorYear, ...rest } =
      change;
    const years: [number, PlanYearClasses][] = [
      [this.year, { hceType: hceTypeCurrentYear, keyType: keyTypeCurrentYear }],
      [this.year - 1, { hceType: hceTypePriorYear, keyType: keyTypePriorYear }],
    ];
    for (const [year, classes] of years) {
      const changedClasses = pickBy(classes, Boolean);
      if (Object.keys(changedClasses).length > 0) this.classify(year, changedClasses);
    }
    const storedByPlan = this.employed ? this.employed.saveInCompany(rest) : rest;
    this.planDetails = { ...this.planDetails, ...storedByPlan };
  }

  get worker(): RetirementWorker {
    const { details, status, rate } = this.standing;
    const {
      displayId,
      firstName,
      lastName,
      employmentStatus,
      dateOfBirth,
      hireDate,
      terminationDate,
      taxPayerId,
    } = details;
    const hasLeft = employmentStatus !== employmentStatuses.ACTIVE;
    const missingInfo = compact<MissingInfo | false>([
      !dateOfBirth && 'DATE_OF_BIRTH',
      !hireDate && 'HIRE_DATE',
      hasLeft && !terminationDate && 'TERMINATION_DATE',
      !taxPayerId && 'TAX_ID',
      !displayId && 'PAYROLL_NUMBER',
      !(details.hceTypeCurrentYear && details.keyTypeCurrentYear) && 'CLASSIFICATION',
    ]);
    return {
      employeeNumber: this.employeeNumber,
      payrollEmployeeNumber: displayId,
      firstName,
      lastName,
      employmentStatus,
      enrollmentStatus: status,
      dateOfBirth,
      hireDate,
      terminationDate,
      missingInfo: missingInfo.length > 0 ? missingInfo : undefined,
      deferralRate: status === 'ENROLLED' ? rate : undefined,
    };
  }
}
