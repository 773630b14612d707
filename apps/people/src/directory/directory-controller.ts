import { httpStatusOf } from '@vandrel/framework/errors';
import { optionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { PEOPLE } from '@vandrel/people/adding';
import { loadPeople } from '@vandrel/people/client';
import { nameOf, type Person } from '@vandrel/people/person';
import { hasLeft } from '../adding/namesakes';
import { onPersonChange } from '../data/people-service';
import { PersonStatus, statusIn, statusTexts } from '../person/status';
import type { DirectoryStage } from './directory-stage';
import { PersonName } from './person-cells';

/**
 * Returns the list of all people of these companies. They are loaded at once, so that the search
 * works without further requests.
 */
function peopleList(companies: DirectoryStage['companies']) {
  const nameOfCompany = new Map(companies.map(({ caid, displayName }) => [caid, displayName]));
  return list<Person>()({
    key: ({ key }) => `${key.ssoCaid} ${key.weid}`,
    subject: () => companies.map(({ caid }) => caid),
    load: () => loadPeople(companies),
    columns: {
      name: {
        text: 'people.name',
        value: ({ names }) => nameOf(names, { order: 'last' }),
        draw: PersonName,
        sort: 'asc',
        search: true,
      },
      job: {
        text: 'people.job',
        value: ({ worker }) => worker?.jobTitle,
        sort: 'asc',
        search: true,
        phone: false,
      },
      unit: {
        text: 'people.unit',
        value: ({ worker }) => worker?.organizationUnit,
        sort: 'asc',
        search: true,
        phone: false,
      },
      ...(companies.length > 1 && {
        company: {
          text: 'people.company',
          value: ({ key }: Person) => nameOfCompany.get(key.ssoCaid),
          sort: 'asc',
          search: true,
        } as const,
      }),
      hireDate: {
        text: 'people.hireDate',
        value: ({ worker }) => worker?.hireDate,
        date: 'medium',
        sort: 'asc',
        phone: false,
      },
      status: {
        text: 'people.status',
        value: statusIn,
        texts: statusTexts,
        draw: PersonStatus,
        sort: 'asc',
      },
      staff: {
        text: 'people.staff',
        value: (person) => (hasLeft(person) ? 'left' : 'now'),
        hidden: true,
      },
      // A hidden column, so that the search also finds people by their legal name.
      legalName: {
        text: 'people.name',
        value: ({ names }) => nameOf({ ...names, companyName: undefined }, { preferred: false }),
        search: true,
        hidden: true,
      },
      number: {
        text: 'people.number',
        value: ({ worker }) => worker?.employeeId,
        search: true,
        hidden: true,
      },
      account: {
        text: 'people.account',
        value: ({ contact }) => [contact.email, contact.phone].join(' '),
        search: true,
        hidden: true,
      },
    },
    sortedBy: 'name',
    filters: {
      staff: optionsFilter({ now: 'people.staff.now', left: 'people.staff.left' }, ['now']),
    },
    remember: 'people.directory',
    follows: PEOPLE,
    onChange: (changed) => onPersonChange(() => void changed()),
  });
}

export class DirectoryController {
  readonly people: ReturnType<typeof peopleList>;

  constructor(companies: DirectoryStage['companies']) {
    this.people = peopleList(companies);
    observed(this);
  }

  connect(place: Place) {
    return this.people.connect(place);
  }

  get isForbidden(): boolean {
    return httpStatusOf(this.people.error) === 403;
  }
  /**
   * True if nobody matches the search within the chosen filter, so that searching among all people
   * may help.
   */
  get isTooNarrow(): boolean {
    const { search, total, filters } = this.people;
    return search !== '' && total === 0 && filters.applied.staff.length > 0;
  }
  searchAmongAll(): void {
    const { filters } = this.people;
    filters.edit({ staff: [] });
    filters.apply('staff');
  }
}
