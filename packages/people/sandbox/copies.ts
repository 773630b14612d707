import { BigDecimal } from '@vandrel/framework/big-decimal';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { omit, pick } from 'es-toolkit';
import { type copyFailures, copyStatuses, type NewCopyJob } from '../src/copying/copying';
import { payOf } from './adding';
import { digitsIn } from './adding-input';
import type { PeopleBook } from './book';
import { invite } from './invitation';
import { hasOnboardingTracker } from './onboarding';
import type { GuardedField } from './rights';

/** How long it takes to copy one person. */
const copyingTimeInMs = 2000;

/** A person in a copy job. At the end, either `copy` or `reason` is set. */
export interface CopyJobPerson {
  id: string;
  person: Person;
  copy?: Person;
  reason?: keyof typeof copyFailures;
}
const isDone = ({ copy, reason }: CopyJobPerson) => copy !== undefined || reason !== undefined;

/** The data that the user may not see. */
export interface WithheldData {
  facts: readonly (GuardedField | 'salary')[];
  pay: boolean;
}

export interface KeptCopyJob extends NewCopyJob {
  id: string;
  /** This data isn't copied. Otherwise the user could see it in the other company. */
  withheld: WithheldData;
  source: Company;
  target: Company;
  createdOn: string;
  startsAt: number;
  people: readonly CopyJobPerson[];
}

/** Copies people from one company to another, one after the other. */
class Copies {
  /** The latest first. */
  jobs: readonly KeptCopyJob[] = [];
  constructor(private readonly world: World) {}

  /** Starts a copy job. Jobs for the same target company run one after the other. */
  start(
    source: Company,
    target: Company,
    people: readonly Person[],
    wished: NewCopyJob,
    withheld: WithheldData,
  ): KeptCopyJob {
    const now = this.world.now();
    const endsOfEarlierJobs = this.jobs
      .filter((job) => job.target === target)
      .map((job) => job.startsAt + job.people.length * copyingTimeInMs);
    const id = `C${this.jobs.length + 1}`;
    const job: KeptCopyJob = {
      ...wished,
      id,
      withheld,
      source,
      target,
      createdOn: now.toISOString(),
      startsAt: Math.max(now.getTime(), ...endsOfEarlierJobs),
      people: people.map((person, index) => ({ id: `${id}-${index + 1}`, person })),
    };
    for (const [index, jobPerson] of job.people.entries()) {
      const copiedAt = new Date(job.startsAt + (index + 1) * copyingTimeInMs);
      this.world.schedule(copiedAt, () =>
        Object.assign(jobPerson, this.copy(job, jobPerson.person)),
      );
    }
    this.jobs = [job, ...this.jobs];
    return job;
  }

  statusOf({ people, startsAt }: KeptCopyJob): string {
    if (this.world.now().getTime() < startsAt) return copyStatuses.WAITING;
    if (!people.every(isDone)) return copyStatuses.IN_PROGRESS;
    const failed = people.filter(({ reason }) => reason).length;
    if (failed === 0) return copyStatuses.COMPLETED;
    return failed === people.length ? copyStatuses.FAILED : copyStatuses.COMPLETED_WITH_ERRORS;
  }
  statusOfPerson(job: KeptCopyJob, person: CopyJobPerson): string {
    if (isDone(person)) return person.reason ? copyStatuses.FAILED : copyStatuses.COMPLETED;
    const isNext = person === job.people.find((other) => !isDone(other));
    return isNext ? this.statusOf(job) : copyStatuses.WAITING;
  }

  /**
   * Copies one person. The copy gets its own ids, works in a unit with people in the same position,
   * and starts today at the earliest.
   */
  private copy(job: KeptCopyJob, person: Person): Pick<CopyJobPerson, 'copy' | 'reason'> {
    const { source, target, sendQuonInvite, assignNewHireTasks, withheld } = job;
    const from = this.world.book('people', source);
    const to = this.world.book('people', target);
    const facts = from.factsOf(person);
    if (!digitsIn(facts.taxId)) return { reason: 'NO_TAX_ID' };
    const startsLater = person.status === 'to begin' && facts.hireDate && facts.hireDate > to.today;
    const firstDay = startsLater ? facts.hireDate! : to.today;
    const sameUnit = target.units.find(
      ({ above, name, lastDay }) => above && name === person.unit.name && !lastDay,
    );
    const copy = target.add({
      ...pick(person, ['firstName', 'lastName', 'companyName', 'email', 'job', 'isAtNight']),
      ...(!withheld.facts.includes('taxId') && { taxId: person.taxId }),
      unit: sameUnit ?? target.units[0]!,
      pay: withheld.pay ? { ...person.pay, rate: '' } : this.payIn(to, source, person),
      firstDay,
    });
    to.addedPeople.push({
      person: copy,
      facts: {
        ...structuredClone(omit(facts, ['lastDay', 'lastRaise', 'nextRaise', ...withheld.facts])),
        hireDate: firstDay,
      },
      addresses: structuredClone(from.historyOf(person).valuesOn(from.today).addresses),
      isWithoutTasks: !(assignNewHireTasks && hasOnboardingTracker(target)),
    });
    if (sendQuonInvite) invite(this.world, target, person);
    return { copy };
  }
  /** Converts the salary per payday, so that the yearly salary stays the same. */
  private payIn(to: PeopleBook, source: Company, { pay }: Person): Person['pay'] {
    if (pay.type !== 'salary' || !pay.rate) return { ...pay };
    const paydays = new BigDecimal(this.world.book('payroll', source).paydaysPerYear);
    const amount = new BigDecimal(pay.rate).times(paydays).toString(2);
    return payOf({ workerType: 'EMPLOYEE', pay: { amount, per: 'YEAR' } }, to);
  }
}
export const copyJobsOf = (world: World) =>
  world.sharedBook('copied people', () => new Copies(world));
