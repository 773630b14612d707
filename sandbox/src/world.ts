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
  /** When a page of theirs last asked what they have. */
  loadedAt?: number;
}

/** What each area keeps of a company. It adds its own: `declare module '@vandrel/sandbox/world' { interface Books { tasks: Task[] } }`. */
// biome-ignore lint/suspicious/noEmptyInterface: the areas fill it.
export interface Books {}

/** Of most applications. */
const usual = {
  launchType: 'PAGE_TEMPLATE',
  availableDevices: ['all'],
  displaySequence: 900,
  groupCode: 1,
  globalClientSelector: true,
} as const;

/** Everything that the sample services know. What one service writes, the others read. */
export class World {
  readonly companies: Company[] = createCompanies(() => this.now());
  readonly firm: Company = createFirm(() => this.now());
  readonly users: User[] = createUsers();
  readonly sessions = new Map<string, Session>();
  readonly applications: readonly Application[];
  /** Whatever the services have sent, in its order. */
  readonly outbox: SentLetter[] = [];
  private readonly parts = new Map<string, unknown>();
  private readonly books = new Map<Company, Map<string, unknown>>();
  private ahead = 0;
  private toDo: { at: number; work: () => void }[] = [];

  constructor(readonly areas: readonly Area[]) {
    const offered = areas.flatMap(({ applications = [] }) => applications.map((one) => ({ ...usual, ...one })));
    this.applications = sortBy(offered, ['displaySequence']);
  }

  /** The clock of all sample services: whatever day they name is reckoned from it. */
  now(): Date {
    return new Date(Date.now() + this.ahead);
  }
  /** It goes on from there. */
  setClock(now: Date | string): void {
    this.ahead = new Date(now).getTime() - Date.now();
  }
  /** It is so much later at once. */
  advanceClock(milliseconds: number): void {
    this.ahead += milliseconds;
  }

  /** Work that takes its time: whoever asks a service from then on finds it done. */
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

  /** Each service knows companies by one of their ids, and by no other. */
  company(id: string, by: 'caid' | 'clientId' | 'displayId' = 'caid'): Company | undefined {
    return [...this.companies, this.firm].find((one) => one[by] === id);
  }
  /** Gives a company so many people. What the areas have kept of it begins anew. */
  setHeadcount(company: Company, headcount: number): void {
    company.setHeadcount(headcount);
    this.books.delete(company);
  }

  /** What an area keeps of a company, which may be named by its `caid`. Made when somebody first asks. */
  book<Name extends keyof Books>(name: Name, of: Company | string): Books[Name] {
    const company = typeof of === 'string' ? this.company(of)! : of;
    const books = this.books.get(company) ?? new Map<string, unknown>();
    this.books.set(company, books);
    if (!books.has(name)) books.set(name, this.areas.find((area) => area.name === name)?.book?.(company, this));
    return books.get(name) as Books[Name];
  }
  /** What a service keeps that is about no company, made when it is first used. */
  sharedBook<T>(name: string, make: () => T): T {
    if (!this.parts.has(name)) this.parts.set(name, make());
    return this.parts.get(name) as T;
  }

  /** What a user may open, as the page knows it. */
  applicationsOf(user: User): ApplicationInfo[] {
    const offered = this.applications.filter((app) => app.for.includes(user.kind) && (app.concerns?.(user, this) ?? true));
    return offered.map(({ for: _for, concerns: _concerns, es, ...app }) => ({
      ...app,
      i18n: { en: { name: app.name }, es: { name: es } },
    }));
  }
}

/** The firm's own staff help every company. */
export const worksFor = ({ kind, caids }: User, caid: string) => kind === 'staff' || caids.includes(caid);
