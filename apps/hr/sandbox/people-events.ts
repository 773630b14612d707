import { type Day, yearOf } from '@vandrel/core/day';
import { guardedFieldRights, peopleAdministrationRight } from '@vandrel/people/codes';
import { isInAccessGroup } from '@vandrel/sandbox/access-groups';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import { entitlementsByCompany, isFullyVisible } from '@vandrel/sandbox/services/landing';
import type { Company, Person } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import { eventKinds, workerStatuses, workerTypes } from '../src/data/codes';
import type { EventWorker, PersonEvent } from '../src/data/records';

type Kind = PersonEvent['type'];
export interface OnDay<Event> {
  day: Day;
  event: Event;
}

const statuses: Readonly<Record<Person['status'], string>> = {
  active: workerStatuses.active,
  'on leave': workerStatuses.inactive,
  'on family leave': workerStatuses.inactive,
  left: workerStatuses.terminated,
  moved: workerStatuses.terminated,
  'to begin': 'PENDING',
};
export const statusOf = ({ status }: Person) => statuses[status];

export function typeOf({ pay, companyName }: Person): EventWorker['workerType'] {
  if (companyName) return workerTypes.companyContractor;
  return pay.type === 'contractor' ? workerTypes.independentContractor : workerTypes.employee;
}

/**
 * The names of an employee. One sample employee has no last name, because the HR services may leave
 * it out.
 */
export const namesOf = ({ firstName, lastName }: Pick<Person, 'firstName' | 'lastName'>) =>
  lastName === 'Rosenthal' ? { firstName } : { firstName, lastName };

/** Formats a day like "3/5/2026". */
export const eventDateOf = (day: Day) => {
  const [year, month, date] = day.split('-').map(Number);
  return `${month}/${date}/${year}`;
};

/**
 * Returns the same day in another year. 29 February becomes 1 March if that year isn't a leap year.
 */
export function withYear(day: Day, year: number): Day {
  const isLeap = new Date(year, 1, 29).getMonth() === 1;
  return day.endsWith('02-29') && !isLeap ? `${year}-03-01` : `${year}${day.slice(4)}`;
}
/** Returns each anniversary of a day within a range. The day itself isn't one. */
const anniversariesOf = (day: Day | undefined, from: Day, to: Day): Day[] =>
  day
    ? range(yearOf(from), yearOf(to) + 1)
        .map((year) => withYear(day, year))
        .filter((one) => one > day && from <= one && one <= to)
    : [];

/** Returns a function that tells whether the user may see a kind of event of an employee. */
function permissionFor(
  { world, user }: SandboxUserRequest,
  company: Company,
): (person: Person, kind: Kind) => boolean {
  const rights = entitlementsByCompany(world, user)[company.caid]?.components ?? {};
  const reads = (code: string) => rights[code]?.visible === true && !rights[code].masked;
  const may: Record<Kind, boolean> = {
    Anniversary: true,
    // A partly masked birth date hides only the year, so the birthday can be shown.
    Birthday: reads(guardedFieldRights.birthDate),
    NextRaise: isFullyVisible(rights['V1_PAYRATE_SALARY_AMOUNTS']),
  };
  return (person, kind) => {
    if (person.weid === user.weid && kind !== eventKinds.nextRaise) return true;
    return reads(peopleAdministrationRight) && may[kind] && isInAccessGroup(user, company, person);
  };
}

/** Returns the events of a company's employees that the user may see. */
export function peopleEvents(
  asked: SandboxUserRequest,
  company: Company,
  kinds: ReadonlySet<string>,
  from: Day,
  to: Day,
): OnDay<PersonEvent>[] {
  const { world } = asked;
  const { factsOf } = world.book('people', company);
  const mayKnow = permissionFor(asked, company);
  const userIds = new Map(world.users.flatMap(({ weid, guid }) => (weid ? [[weid, guid]] : [])));
  return company.people.flatMap((person) => {
    const { birthDate, hireDate, nextRaise, preferredFirstName } = factsOf(person);
    const userId = userIds.get(person.weid);
    const days: Record<Kind, Day[]> = {
      Birthday: anniversariesOf(birthDate, from, to),
      Anniversary: anniversariesOf(hireDate, from, to),
      NextRaise: nextRaise && from <= nextRaise && nextRaise <= to ? [nextRaise] : [],
    };
    return (Object.keys(days) as Kind[])
      .filter((kind) => days[kind].length > 0 && kinds.has(kind) && mayKnow(person, kind))
      .flatMap((type) =>
        days[type].map((day) => ({
          day,
          event: {
            type,
            eventDate: eventDateOf(day),
            ...namesOf(person),
            preferredName: preferredFirstName,
            workerId: person.workerId,
            worker: {
              workerType: typeOf(person),
              statusType: statusOf(person),
              workerEnterpriseId: person.weid,
              ...(userId && { user: { userId } }),
            },
          },
        })),
      );
  });
}
