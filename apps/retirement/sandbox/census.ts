import { type Day, dayOf } from '@vandrel/core/day';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { pickBy } from 'es-toolkit';
import { employmentStatuses } from '../src/shared/codes';
import { Accounts } from './accounts/accounts';
import { termsOf } from './accounts/terms';
import { type Fault, faultsIn } from './checks';
import type { CensusDetails } from './details';
import { EmployedPerson } from './employed-person';
import { Member } from './member';

declare module '@vandrel/sandbox/world' {
  interface Books {
    retirement: Census;
  }
}

/** The employee whose employee ID was never sent to the plan. */
const weidWithoutDisplayId = 'W1022';
/**
 * The plan's employee numbers start here. The last digits are the employee's number at the company.
 */
const firstEmployed = 1_000_000;
const firstAdded = 9_000_000;

const isInPlan = ({ pay, status }: Person) => pay.type !== 'contractor' && status !== 'to begin';

interface CensusSource {
  /** Missing for companies that only the plan knows. */
  company?: Company;
  /** The employees of such a company. */
  firstPeople?: readonly CensusDetails[];
}

/** The participants of a company's plan. */
export class Census {
  private readonly employed = new Map<Person, Member>();
  private readonly addedMembers: Member[] = [];
  private imports = 0;
  private readonly company: Company | undefined;
  readonly accounts: Accounts;

  constructor(
    planId: string,
    private readonly companyId: number,
    private readonly world: World,
    { company, firstPeople }: CensusSource,
  ) {
    this.company = company;
    this.accounts = new Accounts(termsOf(planId), this.today, () => this.members, company, world);
    if (firstPeople) this.add(firstPeople);
  }

  readonly today = (): Day => this.company?.today ?? dayOf(this.world.now());

  get members(): Member[] {
    const employed = this.company?.everybody.filter(isInPlan).map(this.memberOf) ?? [];
    if (this.addedMembers.length === 0) return employed;
    // The company may have added an employee who was added here before. Each employee is listed
    // once.
    const taxIds = new Set(employed.map(({ details }) => details.taxPayerId));
    return [
      ...employed,
      ...this.addedMembers.filter(({ details }) => !taxIds.has(details.taxPayerId)),
    ];
  }
  find(employeeNumber: number): Member | undefined {
    return this.members.find((one) => one.employeeNumber === employeeNumber);
  }
  private readonly memberOf = (person: Person): Member => {
    const known = this.employed.get(person);
    if (known) return known;
    const employeeNumber = firstEmployed + Number(person.weid.slice(1));
    const employed = new EmployedPerson(person, this.company!, this.world);
    const member = new Member(employeeNumber, this.today, { employed });
    if (person.weid === weidWithoutDisplayId) member.change({ displayId: undefined });
    this.employed.set(person, member);
    return member;
  };

  /** Returns the errors for each employee, in the order of `all`. */
  faultsIn(all: readonly CensusDetails[]): Fault[][] {
    const present = this.members.map((member) => member.details);
    return all.map((details, index) =>
      faultsIn(details, [...present, ...all.slice(0, index)], this.today()),
    );
  }
  /** Returns the confirmation number. */
  add(all: readonly CensusDetails[]): string {
    this.imports += 1;
    for (const added of all)
      this.addedMembers.push(
        new Member(firstAdded + this.addedMembers.length, this.today, { added }),
      );
    return `RC${this.companyId}-${this.imports}`;
  }

  /** Changes an employee. Returns the errors that prevent the change. */
  change(member: Member, change: CensusDetails): Fault[] {
    const present = member.details;
    const others = this.members.filter((one) => one !== member).map(({ details }) => details);
    const isReturning =
      change.employmentStatus === employmentStatuses.ACTIVE &&
      present.employmentStatus !== employmentStatuses.ACTIVE;
    const fullChange = { ...change, ...(isReturning && { terminationDate: undefined }) };
    const changed = Object.keys(
      pickBy(change, (value, field) => value !== present[field]),
    ) as (keyof CensusDetails)[];
    const faults = faultsIn({ ...present, ...fullChange }, others, this.today(), changed);
    // Only the company's payroll can change an existing tax number.
    if (present.taxPayerId && changed.includes('taxPayerId'))
      faults.push({ field: 'taxPayerId', code: 'taxPayerId.Invalid' });
    if (faults.length === 0) member.change(fullChange);
    return faults;
  }
}
