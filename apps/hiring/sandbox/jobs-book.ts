import { firstAndLastNameAt } from '@vandrel/sandbox/people';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { candidateStatuses, jobStatuses, sponsorshipPlans } from '../src/job-board/codes';
import type { JobBoardCandidate, JobBudget, PostedJob } from '../src/job-board/records';

/** The accounts of companies at the job board. All other companies can't use it. */
const accounts: Readonly<
  Record<string, { isConnected?: boolean; isExpired?: boolean; isLocked?: boolean; jobs: number }>
> = {
  A10071: { isConnected: true, jobs: 4 },
  A10120: { isConnected: true, jobs: 1000 },
  A10121: { isConnected: true, isExpired: true, jobs: 12 },
  A10122: { isConnected: true, isLocked: true, jobs: 3 },
  // This company posts its jobs with the hiring partner.
  A10123: { jobs: 0 },
  A10124: { isConnected: true, jobs: 0 },
  A10150: { jobs: 4 },
};
export const canPostJobs = ({ kind }: User, { caid }: Company): boolean =>
  kind === 'admin' && Object.hasOwn(accounts, caid);
/** False for one sample administrator, who can post jobs but not connect the company. */
export const canConnectJobBoard = ({ kind, username }: User): boolean =>
  kind === 'admin' && username !== 'cbennett';

export interface KeptJob extends Pick<PostedJob, 'title' | 'status' | 'budget' | 'requestId'> {
  index: number;
  postedAt: Date;
}

const hour = 3_600_000;
const day = 24 * hour;
const titles = [
  'R&D manager',
  'Shop manager',
  'Baker <nights>',
  'Cashier',
  'Driver',
  'Stock clerk',
  'Pâtissier',
  'Department manager with experience in opening new branches and training everybody who is going to work in them',
];

export class JobBook {
  isConnected: boolean;
  /** True if the job board no longer accepts the connection. */
  isConnectionExpired: boolean;
  readonly isLocked: boolean;
  readonly jobs: KeptJob[];

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {
    const {
      isConnected = false,
      isExpired = false,
      isLocked = false,
      jobs = 0,
    } = accounts[company.caid] ?? {};
    this.isConnected = isConnected;
    this.isConnectionExpired = isExpired;
    this.isLocked = isLocked;
    this.jobs = range(jobs).map((index) => this.sampleJob(index));
  }

  idOf({ index }: KeptJob): string {
    return `J${this.company.clientId}-${index + 1}`;
  }
  find(id: string | undefined): KeptJob | undefined {
    return this.jobs.find((job) => this.idOf(job) === id);
  }
  add(job: Omit<KeptJob, 'index' | 'postedAt'>): KeptJob {
    const kept = { ...job, index: this.jobs.length, postedAt: this.world.now() };
    this.jobs.push(kept);
    return kept;
  }

  /**
   * Returns the candidates so far. The first applies after an hour, and others follow for 30 days.
   * Some jobs get none.
   */
  candidatesOf({ index, postedAt, status }: KeptJob): JobBoardCandidate[] {
    const age = this.world.now().getTime() - postedAt.getTime();
    const pause = (6 + (index % 5) * 9) * hour;
    if (age < hour || index % 7 === 6) return [];
    const count = 1 + Math.floor((Math.min(age, 30 * day) - hour) / pause);
    const { new: unread, hired, ...laterStatuses } = candidateStatuses;
    const statusOf = (candidateIndex: number) => {
      if (status === jobStatuses.closed && candidateIndex === 0) return hired;
      const timeSinceApplication = age - hour - candidateIndex * pause;
      if (timeSinceApplication < 2 * day) return unread;
      return Object.values(laterStatuses)[candidateIndex % 3]!;
    };
    return range(count).map((candidateIndex) => ({
      fullName: firstAndLastNameAt(index * 31 + candidateIndex).join(' '),
      status: statusOf(candidateIndex),
    }));
  }

  private sampleJob(index: number): KeptJob {
    const { active, paused, closed } = jobStatuses;
    return {
      index,
      title: this.sampleTitle(index),
      status: [active, active, paused, active, closed][index % 5]!,
      postedAt: new Date(this.world.now().getTime() - 2 * day - index * 9 * hour),
      budget: this.sampleBudget(index),
    };
  }
  private sampleTitle(index: number): string | undefined {
    const title = titles[index % titles.length]!;
    if (index < titles.length) return title;
    // A few jobs have no title.
    if (index % 250 === 9) return undefined;
    const branches = this.company.units.filter(({ level }) => level === 2);
    return `${title}, ${branches[index % branches.length]!.name}`;
  }
  private sampleBudget(index: number): Partial<JobBudget> | undefined {
    const endDate = new Date(this.world.now().getTime() + (10 + (index % 40)) * day).toISOString();
    const { free, daily, monthly, other } = sponsorshipPlans;
    return [
      undefined,
      { plan: daily, amount: '25.00' },
      { plan: monthly, amount: '1450.50', endDate },
      { plan: free, amount: '0.00', endDate: '' as const },
      {},
      { plan: daily, amount: '7.25', endDate },
      { plan: other, amount: '99.00', endDate },
      { plan: 'CLICKS', amount: '0.35' },
    ][index % 8];
  }
}
