import { StateGeoAreaType } from '@vandrel/company/geo-areas';
import { sandboxOnly } from '@vandrel/sandbox/area';
import type { Company, Person, World } from '@vandrel/sandbox/world';
import { compact } from 'es-toolkit';
import type { CodeGiven, WorkerWithoutCode, WorkerWithoutNumber } from '../src/shared/records';
import type { Refusal } from './messages';
import { occupations } from './occupations';

/** The employees without an occupation code when the sandbox starts. */
const lacksCodeAtStart: Readonly<Record<string, (person: Person, index: number) => boolean>> = {
  A10071: ({ weid }) => ['W1003', 'W1012', 'W1015', 'W1019', 'W1023'].includes(weid),
  A10120: () => true,
  A10140: (_, index) => index % 8 === 0,
};
/** This employee also delivers in the neighboring state. */
const secondStates: Readonly<Record<string, string>> = { W1012: 'KENTUCKY' };

interface Registration {
  person: Person;
  regId: string;
  state: string;
}
const keyOf = (workerId: string, regId: string) => `${workerId} ${regId}`;

/** The employees' data that tax agencies need. */
export class Workers {
  private readonly codesByRegistration = new Map<string, string>();
  private readonly remindedPeople = new Set<Person>();

  constructor(
    private readonly company: Company,
    private readonly world: World,
  ) {}

  get withoutCode(): WorkerWithoutCode[] {
    return this.registrations
      .filter(({ person, regId }) => !this.codesByRegistration.has(keyOf(person.workerId, regId)))
      .map(({ person, regId, state }) => ({
        caid: this.company.caid,
        ...(person.employeeNumber && { employeeId: person.employeeNumber }),
        photoId: person.photoId,
        demographic: this.namesOf(person),
        workerSOCCode: { workerId: person.workerId, regId, ...sandboxOnly({ state }) },
        ...sandboxOnly({ jobTitle: person.job }),
      }));
  }

  giveCode({ workers, occupationCode }: CodeGiven): Refusal | undefined {
    // Accepts codes that aren't in the list, because agencies know more of them. The first two
    // digits have to exist.
    const isCode =
      /^\d{6}$/.test(occupationCode) &&
      occupations().some(({ code }) => code.slice(0, 2) === occupationCode.slice(0, 2));
    if (!isCode) return { id: 'TAXES301', args: [occupationCode] };
    const wanted = workers.map(({ workerId, suiRegId }) => keyOf(workerId, suiRegId));
    const found = this.registrations.filter(({ person, regId }) =>
      wanted.includes(keyOf(person.workerId, regId)),
    );
    if (found.length < new Set(wanted).size) return { id: 'TAXES302' };
    for (const key of wanted) this.codesByRegistration.set(key, occupationCode);
    return undefined;
  }

  get withoutNumber(): WorkerWithoutNumber[] {
    return this.company.people
      .filter((person) => !this.hasNumber(person))
      .map((person) => ({
        weid: person.weid,
        ...(person.employeeNumber && { employeeId: person.employeeNumber }),
        ...this.namesOf(person),
        photoId: person.photoId,
        isMissingSSNReminderOn: this.remindedPeople.has(person),
      }));
  }
  /**
   * The employees who haven't been reminded yet. After a reminder, it is the employee's turn, so
   * they no longer count as a task.
   */
  get toRemind(): WorkerWithoutNumber[] {
    return this.withoutNumber.filter(({ isMissingSSNReminderOn }) => !isMissingSSNReminderOn);
  }

  find = (employeeId: string | undefined): Person | undefined =>
    this.company.people.find(
      ({ employeeNumber }) => employeeNumber && employeeNumber === employeeId,
    );
  remind(person: Person): Refusal | undefined {
    if (!person.email) return { id: 'TAXES314', args: [`${person.firstName} ${person.lastName}`] };
    this.remindedPeople.add(person);
    this.world.send({
      to: person.email,
      subject: `${this.company.name} needs your Social Security number`,
      text: `Hello ${person.firstName}, your tax forms lack your Social Security number. Please sign in and add it.`,
    });
    return undefined;
  }

  /** New employees who were added after the sandbox started have no code yet. */
  private get registrations(): Registration[] {
    const { caid, people, states } = this.company;
    return people.flatMap((person, index) => {
      const lacksCode =
        person.pay.type !== 'contractor' &&
        (person.firstDay !== undefined || lacksCodeAtStart[caid]?.(person, index));
      if (!lacksCode) return [];
      const ownStates = compact([states[index % states.length], secondStates[person.weid]]);
      return ownStates.map((value) => {
        const { abbreviation, name } = StateGeoAreaType.find((state) => state.value === value)!;
        return { person, regId: `${abbreviation}-${caid.slice(1)}`, state: name };
      });
    });
  }
  private get book() {
    return this.world.book('people', this.company);
  }
  private hasNumber = (person: Person): boolean => Boolean(this.book.factsOf(person).taxId);
  private namesOf(person: Person) {
    const { preferredFirstName, preferredLastName } = this.book.factsOf(person);
    return {
      displayFirstName: preferredFirstName || person.firstName,
      displayLastName: preferredLastName || person.lastName,
    };
  }
}
