import type { Day } from '@vandrel/core/day';
import type { Books, Company, Person, User, World } from '@vandrel/sandbox/world';
import { memoize, pick } from 'es-toolkit';
import { firstRecordDay, guardedFieldRights } from '../src/codes/codes';
import type { OfficialData, WorkerNote } from '../src/records/records';
import { DatedValues } from './dated-values';
import { type AddressesByKey, addressesOf, factsOf, type PersonFacts } from './facts';
import { addFirstEvents } from './first-events';
import { Learning } from './learning';
import { changeOfficialData, dayText, officialDataOn, officialFieldText } from './official';
import { Onboarding } from './onboarding';
import { supervisorOf } from './person-records';
import { permissionsOf } from './rights';

const names = ['firstName', 'lastName', 'companyName'] as const;
export type OfficialNames = Pick<Person, (typeof names)[number]>;
/** Names stand here only of those who have changed them: all others have the ground's. */
interface Dated extends Partial<OfficialNames> {
  addresses: AddressesByKey;
}

/** Of somebody who was added, only what was typed is known. */
export interface AddedPerson {
  person: Person;
  facts: PersonFacts;
  addresses: AddressesByKey;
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
  readonly changeRequests: ChangeRequest[] = [];
  readonly addedPeople: AddedPerson[] = [];
  /** Who was among the people already when they were hired, by their application. */
  readonly rehiredByApplicationId = new Map<string, Person>();
  /** By the tickets with which somebody is signed in at the screening service. */
  readonly screenings = new Map<string, { taskId: string; until: number }>();
  private readonly notes = new Map<string, WorkerNote[]>();
  private readonly histories = new Map<Person, DatedValues<Dated>>();

  constructor(
    readonly company: Company,
    readonly world: World,
  ) {
    this.onboarding = new Onboarding(this);
    this.learning = new Learning(this);
    addFirstEvents(this);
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
  readonly factsOf: (person: Person) => PersonFacts = memoize(
    (person: Person) => this.addedPersonOf(person)?.facts ?? factsOf(person, this.today, this.company.startersFirstDay),
  );
  hiredPersonOf = (applicationId: string): Person | undefined =>
    this.rehiredByApplicationId.get(applicationId) ?? this.addedPeople.find((one) => one.applicationId === applicationId)?.person;
  addedPersonOf = (person: Person): AddedPerson | undefined => this.addedPeople.find((one) => one.person === person);

  historyOf(person: Person): DatedValues<Dated> {
    const known =
      this.histories.get(person) ??
      new DatedValues<Dated>({ addresses: this.addedPersonOf(person)?.addresses ?? addressesOf(this.company, person) });
    this.histories.set(person, known);
    return known;
  }
  namesOn(person: Person, day: Day): OfficialNames {
    return { ...pick(person, names), ...pick(this.historyOf(person).valuesOn(day), names) };
  }

  /** From then on everybody reads in the ground's record what holds today, also when a change falls due overnight. */
  rename(person: Person, from: Day, change: Partial<OfficialNames>): void {
    const history = this.historyOf(person);
    if (!history.valuesOn(firstRecordDay).firstName) {
      history.change(firstRecordDay, pick(person, names));
      // Whoever signs in is greeted by the same name.
      const user = this.world.users.find(({ weid }) => weid === person.weid);
      for (const name of names) {
        const property = {
          enumerable: true,
          configurable: true,
          get: () => history.valuesOn(this.today)[name],
          set: (value: string) => history.change(this.today, { [name]: value }),
        };
        Object.defineProperty(person, name, property);
        if (user && name !== 'companyName') Object.defineProperty(user, name, property);
      }
    }
    history.change(from, change);
  }

  pendingChangeOf(person: Person): ChangeRequest | undefined {
    return this.changeRequests.find((request) => request.person === person && request.held.status === 'PENDING');
  }
  requestChange(person: Person, requestedBy: Requester, effectiveDate: Day, wished: OfficialData): ChangeRequest {
    const id = `P${this.company.clientId}-${this.changeRequests.length + 1}`;
    const requestedOn = this.world.now().toISOString();
    const present = officialDataOn(this, person, effectiveDate);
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
          before: officialFieldText(present, name),
          after: officialFieldText(wished, name),
          ...(name in guardedFieldRights && { securityGuid: guardedFieldRights[name as keyof typeof guardedFieldRights] }),
        })),
        ...(effectiveDate === this.today ? [] : [{ name: 'effectiveDate' as const, after: dayText(effectiveDate) }]),
      ],
      mayDecide: (user) => permissionsOf(user, this.company).people.enableFull === true,
      carryOut: () => changeOfficialData(this, person, effectiveDate, wished),
    });
    const request: ChangeRequest = { id, person, requestedBy, requestedOn, effectiveDate, wished, held };
    this.changeRequests.push(request);
    return request;
  }

  notesOf(weid: string): WorkerNote[] {
    if (!this.notes.has(weid)) this.notes.set(weid, []);
    return this.notes.get(weid)!;
  }
}
