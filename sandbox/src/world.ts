import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { partition, sortBy } from 'es-toolkit';
import type { Application, Area } from './area';
import { type Company, createCompanies, createFirm } from './companies';
import type { Letter, SentLetter } from './outbox';
import { createUsers, type User } from './users';

export type { Company } from './companies';
export type { Person } from './people';
export type { User } from './users';

export interface Session {
  user: User;
  startedAt: number;
  /** When the page last loaded the user's record. */
  loadedAt?: number;
}

/**
 * The data that each area stores for a company. Areas add their own type: `declare module
 * '@vandrel/sandbox/world' { interface Books { tasks: Task[] } }`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: the areas fill it.
export interface Books {}

const applicationDefaults = {
  launchType: 'PAGE_TEMPLATE',
  availableDevices: ['all'],
  displaySequence: 900,
  groupCode: 1,
  globalClientSelector: true,
} as const;

/**
 * All data of the sample services. They share it, so each service sees the changes of the others.
 */
export class World {
  readonly companies: Company[] = createCompanies(() => this.now());
  readonly firm: Company = createFirm(() => this.now());
  readonly users: User[] = createUsers();
  readonly sessions = new Map<string, Session>();
  readonly applications: readonly Application[];
  readonly outbox: SentLetter[] = [];
  private readonly sharedBooks = new Map<string, unknown>();
  private readonly books = new Map<Company, Map<string, unknown>>();
  /** How far the clock is ahead of the real time, in milliseconds. */
  private clockAhead = 0;
  private scheduled: { at: number; work: () => void }[] = [];

  constructor(readonly areas: readonly Area[]) {
    const applications = areas.flatMap((area) => area.applications ?? []);
    const complete = applications.map((one) => ({ ...applicationDefaults, ...one }));
    this.applications = sortBy(complete, ['displaySequence']);
  }

  /** The clock of all sample services. They calculate all dates from it. */
  now(): Date {
    return new Date(Date.now() + this.clockAhead);
  }
  /** Sets the clock. It continues from this time. */
  setClock(now: Date | string): void {
    this.clockAhead = new Date(now).getTime() - Date.now();
  }
  /** Moves the clock forward at once. */
  advanceClock(milliseconds: number): void {
    this.clockAhead += milliseconds;
  }

  /** Schedules work for a later time. It is done before the next request after that time. */
  schedule(at: Date, work: () => void): void {
    this.scheduled.push({ at: at.getTime(), work });
  }
  /** Does the scheduled work whose time has come. */
  catchUp(): void {
    const now = this.now().getTime();
    const [due, later] = partition(this.scheduled, ({ at }) => at <= now);
    this.scheduled = later;
    for (const { work } of sortBy(due, ['at'])) work();
  }

  send(letter: Letter): void {
    this.outbox.push({ ...letter, sentOn: this.now().toISOString() });
  }

  /** Finds a company by one of its ids. Each service uses only one kind of id. */
  company(id: string, by: 'caid' | 'clientId' | 'displayId' = 'caid'): Company | undefined {
    return [...this.companies, this.firm].find((one) => one[by] === id);
  }
  /**
   * Sets the number of a company's employees. This resets the data that areas have stored for it.
   */
  setHeadcount(company: Company, headcount: number): void {
    company.setHeadcount(headcount);
    this.books.delete(company);
  }

  /**
   * Returns the data that an area stores for a company, or for its `caid`. Created when it is first
   * used.
   */
  book<Name extends keyof Books>(name: Name, of: Company | string): Books[Name] {
    const company = typeof of === 'string' ? this.company(of)! : of;
    const booksOfCompany = this.books.get(company) ?? new Map<string, unknown>();
    this.books.set(company, booksOfCompany);
    if (!booksOfCompany.has(name)) {
      const area = this.areas.find((one) => one.name === name);
      booksOfCompany.set(name, area?.book?.(company, this));
    }
    return booksOfCompany.get(name) as Books[Name];
  }
  /** Returns data that doesn't belong to a company. Created when it is first used. */
  sharedBook<T>(name: string, create: () => T): T {
    if (!this.sharedBooks.has(name)) this.sharedBooks.set(name, create());
    return this.sharedBooks.get(name) as T;
  }

  applicationsOf(user: User): ApplicationInfo[] {
    const applications = this.applications.filter(
      (app) => app.for.includes(user.kind) && (app.concerns?.(user, this) ?? true),
    );
    return applications.map(({ for: _for, concerns: _concerns, es, ...app }) => ({
      ...app,
      i18n: { en: { name: app.name }, es: { name: es } },
    }));
  }
}

/** True if the user can open this company. Staff can open all of them. */
export const worksFor = ({ kind, caids }: User, caid: string) =>
  kind === 'staff' || caids.includes(caid);
