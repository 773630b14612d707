import { firstAndLastNameAt } from '@vandrel/sandbox/people';
import type { User, World } from '@vandrel/sandbox/world';
import { range } from 'es-toolkit';
import type {
  PayrollManagerUser,
  SavedFiltersAnswer,
  StaffPerson,
} from '../src/status-manager/records';
import { HoldType } from '../src/status-manager/records';

/** An employee of the payroll firm, as in the firm's directory. */
export interface Colleague extends StaffPerson {
  id: string;
  nickname?: string;
}

const inventedCount = 80;
const middleInitials = 'ABCDEFGHJKLMNPRSTW';

export function colleaguesIn({ users }: World): Colleague[] {
  const staffUsers = users
    .filter(({ kind }) => kind === 'staff')
    .map(({ username: id, firstName, lastName }) => ({ id, firstName, lastName }));
  const others = range(inventedCount).map((index) => {
    const [firstName, lastName] = firstAndLastNameAt(index + 10);
    return {
      id: `s${1000 + index}`,
      firstName,
      lastName,
      middleInitial: index % 3 === 0 ? middleInitials[index % middleInitials.length]! : null,
      ...(index % 7 === 0 && { nickname: firstName.slice(0, 2) }),
    };
  });
  return [...staffUsers, ...others];
}

const quickEntry = 'quick-entry';
const quickEntryOf = (language: string) => ({
  filterName: language === 'es' ? 'Todas las abiertas' : 'All open payrolls',
  searchCriteria: {},
});

export class SavedFilterBook {
  private readonly filtersByUsername = new Map<string, Required<SavedFiltersAnswer>>();

  filtersOf(
    { username, firstName, lastName }: User,
    language: string,
  ): Required<SavedFiltersAnswer> {
    const me = { value: username, label: `${lastName}, ${firstName}` };
    const ownFilters = {
      'my-clients': {
        filterName: 'My clients',
        searchCriteria: { primarySpecialist: { criteria: [me] } },
      },
      held: {
        filterName: 'Held',
        searchCriteria: { holdReason: { criteria: [{ value: 1, label: 'Any hold' }] } },
      },
    };
    const saved = this.filtersByUsername.get(username) ?? {
      defaultFilterId: username === 'staff' ? 'my-clients' : quickEntry,
      filters: username === 'staff' ? ownFilters : {},
    };
    this.filtersByUsername.set(username, saved);
    return { ...saved, filters: { [quickEntry]: quickEntryOf(language), ...saved.filters } };
  }

  save(
    { username }: User,
    {
      id,
      isDefault,
      ...filter
    }: { id: string; isDefault: boolean; filterName: string; searchCriteria: object },
  ) {
    const saved = this.filtersByUsername.get(username)!;
    const { [quickEntry]: _quick, ...filters } = { ...saved.filters, [id]: filter };
    const formerDefaultId = saved.defaultFilterId === id ? quickEntry : saved.defaultFilterId;
    this.filtersByUsername.set(username, {
      filters,
      defaultFilterId: isDefault ? id : formerDefaultId,
    });
  }
  remove({ username }: User, id: string) {
    const { defaultFilterId, filters } = this.filtersByUsername.get(username)!;
    const { [id]: _gone, ...others } = filters;
    this.filtersByUsername.set(username, {
      filters: others,
      defaultFilterId: defaultFilterId === id ? quickEntry : defaultFilterId,
    });
  }
}

/**
 * Returns which holds this staff member may remove. The user "limited" has a restricted role, with
 * fewer kinds of holds.
 */
export function holdRightsOf({
  username,
}: User): Required<Pick<PayrollManagerUser, 'holdTypes' | 'servesPeo'>> {
  const isLimited = username === 'limited';
  return {
    holdTypes: isLimited ? [HoldType.REVIEW, HoldType.LATE] : Object.values(HoldType),
    servesPeo: !isLimited,
  };
}
