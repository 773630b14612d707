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

/** The defaults of most applications. */
const usual = {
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
  private readonly parts = new Map<string, unknown>();
  private readonly books = new Map<Company, Map<string, unknown>>();
  private ahead = 0;
  private toDo: { at: number; work: () => void }[] = [];

  constructor(readonly areas: readonly Area[]) {
    const offered = areas.flatMap(({ applications = [] }) =>
      applications.map((one) => ({ ...usual, ...one })),
    );
    this.applications = sortBy(offered, ['displaySequence']);
  }

  /** The clock of all sample services. They calculate all dates from it. */
  now(): Date {
    return new Date(Date.now() + this.ahead);
  }
  /** Sets the clock. It continues from this time. */
  setClock(now: Date | string): void {
    this.ahead = new Date(now).getTime() - Date.now();
  }
  /** Moves the clock forward at once. */
  advanceClock(milliseconds: number): void {
    this.ahead += milliseconds;
  }

  /** Schedules work for a later time. It is done before the next request after that time. */
  schedule(at: Date, work: () => void): void {
    this.toDo.push({ at: at.getTime(), work });
  }
  catchUp(): void {
    const now = this.now().getTime();
    const [due, others] = partition(this.toDo, ({ at }) => at <= now);
    this.toDo = others;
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
    const books = this.books.get(company) ?? new Map<string, unknown>();
    this.books.set(company, books);
    if (!books.has(name))
      books.set(name, this.areas.find((area) => area.name === name)?.book?.(company, this));
    return books.get(name) as Books[Name];
  }
  /** Returns data that doesn't belong to a company. Created when it is first used. */
  sharedBook<T>(name: string, make: () => T): T {
    if (!this.parts.has(name)) this.parts.set(name, make());
    return this.parts.get(name) as T;
  }

  applicationsOf(user: User): ApplicationInfo[] {
    const offered = this.applications.filter(
      (app) => app.for.includes(user.kind) && (app.concerns?.(user, this) ?? true),
    );
    return offered.map(({ for: _for, concerns: _concerns, es, ...app }) => ({
      ...app,
      i18n: { en: { name: app.name }, es: { name: es } },
    }));
  }
}

/** True if the user can open this company. Staff can open all of them. */
export const worksFor = ({ kind, caids }: User, caid: string) =>
  kind === 'staff' || caids.includes(caid);
