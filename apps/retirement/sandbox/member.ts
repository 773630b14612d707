import { addDays, type Day } from '@vandrel/core/day';
import { compact, omitBy, pickBy } from 'es-toolkit';
import { employmentStatuses, excludeTypes } from '../src/shared/codes';
import type { EnrollmentStatus, MissingInfo, RetirementWorker } from '../src/shared/records';
import { type Details, withoutEmpty } from './details';
import type { Employed, YearInPlan } from './employed';

/** As somebody was added, and what the request was answered with. */
export interface Added {
  details: Details;
  confirmationNumber: string;
}

/** Percent of their pay. Some have opted out, and some have not decided yet. */
const firstRates = [6, 4, undefined, 10, 0, 5, 3, 8] as const;
const daysBeforeEntry = 90;

/** Somebody in the plan, also after they have left the company. */
export class Member {
  private readonly years = new Map<number, YearInPlan>();
  private own: Details = {};

  constructor(
    readonly employeeNumber: number,
    private readonly today: () => Day,
    private readonly employed?: Employed,
    readonly added?: Added,
  ) {
    if (added) this.change(added.details);
  }

  get year(): number {
    return Number(this.today().slice(0, 4));
  }
  in(year: number): YearInPlan {
    return this.years.get(year) ?? this.employed?.firstYear ?? {};
  }
  classify(year: number, change: YearInPlan): void {
    this.years.set(year, { ...this.in(year), ...change });
  }

  get details(): Details {
    const [current, prior] = [this.in(this.year), this.in(this.year - 1)];
    const known = withoutEmpty({
      ...this.employed?.details,
      ...this.own,
      ...{ hceTypeCurrentYear: current.hceType, keyTypeCurrentYear: current.keyType },
      ...{ hceTypePriorYear: prior.hceType, keyTypePriorYear: prior.keyType },
    });
    const hasLeft = known.terminationDate !== undefined && known.terminationDate <= this.today();
    return { employmentStatus: hasLeft ? employmentStatuses.TERMINATED : employmentStatuses.ACTIVE, ...known };
  }

  change(change: Details): void {
    const { hceTypeCurrentYear, keyTypeCurrentYear, hceTypePriorYear, keyTypePriorYear, ...rest } = change;
    const years: [number, YearInPlan][] = [
      [this.year, { hceType: hceTypeCurrentYear, keyType: keyTypeCurrentYear }],
      [this.year - 1, { hceType: hceTypePriorYear, keyType: keyTypePriorYear }],
    ];
    for (const [year, classes] of years) {
      const given = pickBy(classes, Boolean);
      if (Object.keys(given).length > 0) this.classify(year, given);
    }
    this.own = { ...this.own, ...(this.employed?.take(rest) ?? rest) };
  }

  /** Nobody can say whether somebody may take part whose birth or first day isn’t known. */
  private enrollmentIn({
    employmentStatus,
    excludeType = excludeTypes.NONE,
    dateOfBirth,
    hireDate,
  }: Details): EnrollmentStatus | undefined {
    if (employmentStatus !== employmentStatuses.ACTIVE) return 'TERMINATED';
    if (excludeType !== excludeTypes.NONE) return 'NOT_ELIGIBLE';
    if (!dateOfBirth || !hireDate) return undefined;
    if (addDays(hireDate, daysBeforeEntry) > this.today()) return 'NOT_ELIGIBLE';
    if (this.added) return 'ELIGIBLE';
    const rate = firstRates[this.employeeNumber % firstRates.length];
    if (rate === 0) return 'OPTED_OUT';
    return rate ? 'ENROLLED' : 'ELIGIBLE';
  }

  get worker(): RetirementWorker {
    const { details } = this;
    const { displayId, firstName, lastName, employmentStatus, dateOfBirth, hireDate, terminationDate, taxPayerId } = details;
    const hasLeft = employmentStatus !== employmentStatuses.ACTIVE;
    const missingInfo = compact<MissingInfo | false>([
      !dateOfBirth && 'DATE_OF_BIRTH',
      !hireDate && 'HIRE_DATE',
      hasLeft && !terminationDate && 'TERMINATION_DATE',
      !taxPayerId && 'TAX_ID',
      !displayId && 'PAYROLL_NUMBER',
      !(details.hceTypeCurrentYear && details.keyTypeCurrentYear) && 'CLASSIFICATION',
    ]);
    const enrollmentStatus = this.enrollmentIn(details);
    const worker: RetirementWorker = {
      employeeNumber: this.employeeNumber,
      payrollEmployeeNumber: displayId,
      ...{ firstName, lastName, employmentStatus, enrollmentStatus, dateOfBirth, hireDate, terminationDate },
      missingInfo: missingInfo.length > 0 ? missingInfo : undefined,
      deferralRate: enrollmentStatus === 'ENROLLED' ? firstRates[this.employeeNumber % firstRates.length] : undefined,
    };
    return omitBy(worker, (value) => value === undefined) as RetirementWorker;
  }
}
