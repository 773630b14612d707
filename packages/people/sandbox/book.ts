import type { Day } from '@vandrel/core/day';
import type { Books, Company, Person, User, World } from '@vandrel/sandbox/world';
import { memoize, pick } from 'es-toolkit';
import { beginning, guardedFields } from '../src/codes/codes';
import type { OfficialData, WorkerNote } from '../src/records/records';
import { type Addresses, addressesOf, type Facts, factsOf } from './facts';
import { firstEvents } from './first-events';
import { History } from './history';
import { Learning } from './learning';
import { changeOfficial, dayText, officialOn, officialText } from './official';
import { Onboarding } from './onboarding';
import { supervisorOf } from './person-records';
import { mayOf } from './rights';

const names = ['firstName', 'lastName', 'companyName'] as const;
export type Names = Pick<Person, (typeof names)[number]>;
/** Names stand here only of those who have changed them: all others have the ground's. */
interface Dated extends Partial<Names> {
  addresses: Addresses;
}

/** Of somebody who was added, only what was typed is known. */
export interface Added {
  person: Person;
  facts: Facts;
  addresses: Addresses;
  requestId?: string;
  applicationId?: string;
  /** Nobody asks them for what new people have to do. */
  isWithoutTasks?: boolean;
}

export interface ChangeRequest {
  id: string;
  person: Person;
  requestedBy: Requester;
  requestedOn: string;
  effectiveDate: Day;
  wished: OfficialData;
  /** Among all changes of the company that somebody has to agree to. */
  held: Held;
}
/** A user of the portal, or somebody who works there and isn’t one. */
type Requester = Pick<User, 'firstName' | 'lastName'> & Partial<Pick<User, 'guid'>>;
type Held = ReturnType<Books['approvals']['hold']>;

/** What is known of the people of a company, besides what the ground keeps for all areas. */
export class PeopleBook {
  readonly onboarding: Onboarding;
  readonly learning: Learning;
  readonly requests: ChangeRequest[] = [];
  readonly added: Added[] = [];
  /** Who was among the people already when they were hired, by their application. */
  readonly hiredAgain = new Map<string, Person>();
  /** By the tickets with which somebody is signed in at the screening service. */
  readonly screenings = new Map<string, { taskId: string; until: number }>();
  private readonly notes = new Map<string, WorkerNote[]>();
  private readonly histories = new Map<Person, History<Dated>>();

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.onboarding = new Onboarding(this);
    this.learning = new Learning(this);
    firstEvents(this);
  }

  get today(): Day {
    return this.company.today;
  }
  /** Also who has left, or is still to begin. */
  get everybody(): readonly Person[] {
    return this.company.everybody;
  }
  readonly find = (weid: string | undefined): Person | undefined =>
    weid === undefined ? undefined : this.everybody.find((person) => person.weid === weid);
  supervisorOf(person: Person): Person | undefined {
    return this.find(supervisorOf(this, person)?.weid);
  }
  /** They may be changed. */
  readonly factsOf: (person: Person) => Facts = memoize(
    (person: Person) => this.addedAs(person)?.facts ?? factsOf(person, this.today, this.company.nextFirstDay),
  );
  hiredFor = (applicationId: string): Person | undefined =>
    this.hiredAgain.get(applicationId) ?? this.added.find((one) => one.applicationId === applicationId)?.person;
  addedAs = (person: Person): Added | undefined => this.added.find((one) => one.person === person);

  historyOf(person: Person): History<Dated> {
    const known =
      this.histories.get(person) ?? new History<Dated>({ addresses: this.addedAs(person)?.addresses ?? addressesOf(this.company, person) });
    this.histories.set(person, known);
    return known;
  }
  namesOn(person: Person, day: Day): Names {
    return { ...pick(person, names), ...pick(this.historyOf(person).on(day), names) };
  }

  /** From then on everybody reads in the ground's record what holds today, also when a change falls due overnight. */
  rename(person: Person, from: Day, change: Partial<Names>): void {
    const history = this.historyOf(person);
    if (!history.on(beginning).firstName) {
      history.change(beginning, pick(person, names));
      // Whoever signs in is greeted by the same name.
      const user = this.world.users.find(({ weid }) => weid === person.weid);
      for (const name of names) {
        const property = {
          enumerable: true,
          configurable: true,
          get: () => history.on(this.today)[name],
          set: (value: string) => history.change(this.today, { [name]: value }),
        };
        Object.defineProperty(person, name, property);
        if (user && name !== 'companyName') Object.defineProperty(user, name, property);
      }
    }
    history.change(from, change);
  }

  pendingFor(person: Person): ChangeRequest | undefined {
    return this.requests.find((request) => request.person === person && request.held.status === 'PENDING');
  }
  ask(person: Person, requestedBy: Requester, effectiveDate: Day, wished: OfficialData): ChangeRequest {
    const id = `P${this.company.clientId}-${this.requests.length + 1}`;
    const requestedOn = this.world.now().toISOString();
    const present = officialOn(this, person, effectiveDate);
    const changed = Object.keys(wished) as (keyof OfficialData)[];
    const held = this.world.book('approvals', this.company).hold({
      id,
      changeType: 'PERSONAL_DATA',
      requestedAt: requestedOn,
      about: person,
      requestedBy: { guid: requestedBy.guid, name: `${requestedBy.firstName} ${requestedBy.lastName}` },
      changes: [
        ...changed.map((name) => ({
          name,
          before: officialText(present, name),
          after: officialText(wished, name),
          ...(name in guardedFields && { securityGuid: guardedFields[name as keyof typeof guardedFields] }),
        })),
        ...(effectiveDate === this.today ? [] : [{ name: 'effectiveDate' as const, after: dayText(effectiveDate) }]),
      ],
      mayDecide: (user) => mayOf(user, this.company).people.enableFull === true,
      carryOut: () => changeOfficial(this, person, effectiveDate, wished),
    });
    const request: ChangeRequest = { id, person, requestedBy, requestedOn, effectiveDate, wished, held };
    this.requests.push(request);
    return request;
  }

  notesOf(weid: string): WorkerNote[] {
    if (!this.notes.has(weid)) this.notes.set(weid, []);
    return this.notes.get(weid)!;
  }
}
