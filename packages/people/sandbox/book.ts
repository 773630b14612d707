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
/**
 * Names are only stored here if they have changed. Otherwise those in the `Person` record are
 * valid.
 */
interface HistoryValues extends Partial<OfficialNames> {
  addresses: AddressesByKey;
}

/** A person who was added by a user. Only the entered data is known. */
export interface AddedPerson {
  person: Person;
  facts: PersonFacts;
  addresses: AddressesByKey;
  requestId?: string;
  applicationId?: string;
  /** True if the person gets no onboarding tasks. */
  isWithoutTasks?: boolean;
}

export interface ChangeRequest {
  id: string;
  person: Person;
  requestedBy: Requester;
  requestedOn: string;
  effectiveDate: Day;
  wished: OfficialData;
  /** The same change in the list of all changes that wait for an approval. */
  heldChange: HeldChange;
}
/** A user of the portal, or an employee who has no account. */
type Requester = Pick<User, 'firstName' | 'lastName'> & Partial<Pick<User, 'guid'>>;
type HeldChange = ReturnType<Books['approvals']['hold']>;

/** The data about the people of a company that only this sample service needs. */
export class PeopleBook {
  readonly onboarding: Onboarding;
  readonly learning: Learning;
  readonly changeRequests: ChangeRequest[] = [];
  readonly addedPeople: AddedPerson[] = [];
  /** Former employees who were hired again, by the id of their job application. */
  readonly rehiredByApplicationId = new Map<string, Person>();
  /** The sessions at the screening service, by their tickets. */
  readonly screenings = new Map<string, { taskId: string; until: number }>();
  private readonly notes = new Map<string, WorkerNote[]>();
  private readonly histories = new Map<Person, DatedValues<HistoryValues>>();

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
  /** Includes former employees, and those who haven't started yet. */
  get everybody(): readonly Person[] {
    return this.company.everybody;
  }
  readonly find = (weid: string | undefined): Person | undefined =>
    weid === undefined ? undefined : this.everybody.find((person) => person.weid === weid);
  supervisorOf(person: Person): Person | undefined {
    return this.find(supervisorOf(this, person)?.weid);
  }
  /** Returns the details of a person. The returned object can be changed. */
  readonly factsOf: (person: Person) => PersonFacts = memoize(
    (person: Person) =>
      this.addedPersonOf(person)?.facts ??
      factsOf(person, this.today, this.company.startersFirstDay),
  );
  hiredPersonOf = (applicationId: string): Person | undefined =>
    this.rehiredByApplicationId.get(applicationId) ??
    this.addedPeople.find((one) => one.applicationId === applicationId)?.person;
  addedPersonOf = (person: Person): AddedPerson | undefined =>
    this.addedPeople.find((one) => one.person === person);

  historyOf(person: Person): DatedValues<HistoryValues> {
    const knownHistory = this.histories.get(person);
    if (knownHistory) return knownHistory;
    const addresses = this.addedPersonOf(person)?.addresses ?? addressesOf(this.company, person);
    const history = new DatedValues<HistoryValues>({ addresses });
    this.histories.set(person, history);
    return history;
  }
  namesOn(person: Person, day: Day): OfficialNames {
    const changedNames = pick(this.historyOf(person).valuesOn(day), names);
    return { ...pick(person, names), ...changedNames };
  }

  /**
   * Changes a person's name from a day on. All sample services then read the name that is valid
   * today, even if it changes overnight.
   */
  rename(person: Person, from: Day, change: Partial<OfficialNames>): void {
    const history = this.historyOf(person);
    if (!history.valuesOn(firstRecordDay).firstName) {
      history.change(firstRecordDay, pick(person, names));
      // The name of the person's user account changes, too.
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
    return this.changeRequests.find(
      (request) => request.person === person && request.heldChange.status === 'PENDING',
    );
  }
  requestChange(
    person: Person,
    requestedBy: Requester,
    effectiveDate: Day,
    wished: OfficialData,
  ): ChangeRequest {
    const id = `P${this.company.clientId}-${this.changeRequests.length + 1}`;
    const requestedOn = this.world.now().toISOString();
    const present = officialDataOn(this, person, effectiveDate);
    const changedFields = Object.keys(wished) as (keyof OfficialData)[];
    const heldChange = this.world.book('approvals', this.company).hold({
      id,
      changeType: 'PERSONAL_DATA',
      requestedAt: requestedOn,
      about: person,
      requestedBy: {
        guid: requestedBy.guid,
        name: `${requestedBy.firstName} ${requestedBy.lastName}`,
      },
      changes: [
        ...changedFields.map((name) => ({
          name,
          before: officialFieldText(present, name),
          after: officialFieldText(wished, name),
          ...(name in guardedFieldRights && {
            securityGuid: guardedFieldRights[name as keyof typeof guardedFieldRights],
          }),
        })),
        ...(effectiveDate === this.today
          ? []
          : [{ name: 'effectiveDate' as const, after: dayText(effectiveDate) }]),
      ],
      mayDecide: (user) => permissionsOf(user, this.company).people.enableFull === true,
      carryOut: () => changeOfficialData(this, person, effectiveDate, wished),
    });
    const request: ChangeRequest = {
      id,
      person,
      requestedBy,
      requestedOn,
      effectiveDate,
      wished,
      heldChange,
    };
    this.changeRequests.push(request);
    return request;
  }

  notesOf(weid: string): WorkerNote[] {
    if (!this.notes.has(weid)) this.notes.set(weid, []);
    return this.notes.get(weid)!;
  }
}
