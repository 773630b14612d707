import type { Day } from '@vandrel/core/day';
import { asSearchText } from '@vandrel/core/search-text';
import { type FilterValues, loadedOptionsFilter } from '@vandrel/framework/filters';
import { translator } from '@vandrel/framework/locale';
import { timeAccount } from '@vandrel/time/account';
import { dayStartWallClock } from '@vandrel/time/clock';
import { employmentStatuses } from '@vandrel/time/codes';
import { employmentFilter, employmentStatusesByChoice, timeFilters } from '@vandrel/time/filters';
import type { ScheduleEmployee, ScheduleFilterRequest, ScheduleView } from '@vandrel/time/schedule';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const textPrefix = 'vandrel.app.time.admin.schedule';
/** Stands for employees without a template. */
const withoutTemplate = -1;

export const scheduleFilters = {
  template: loadedOptionsFilter(
    async (company) => {
      const templates = await timeAccount(company).rows(
        'ADMIN.SCHEDULE.SCHEDULETEMPLATE.GET_ALL_SCHEDULE_TEMPLATES',
        {},
      );
      const names = templates.flatMap(({ ScheduleTempID, ScheduleTempName = '–' }) =>
        ScheduleTempID ? { id: `${ScheduleTempID}`, name: ScheduleTempName } : [],
      );
      return [
        ...names,
        { id: `${withoutTemplate}`, name: textOf(`${textPrefix}.filter.unassigned`) },
      ];
    },
    [],
    `${textPrefix}.filter.template` satisfies Key,
  ),
  unit: timeFilters.NESTED_ORG,
  status: employmentFilter,
  data: { ...timeFilters.SCHEDULE_DATA, areSeveral: true },
  custom: timeFilters.CUSTOMFILTER,
};
export type ScheduleFilterValues = FilterValues<typeof scheduleFilters>;

const idsOf = (choices: readonly { id: string }[]) => choices.map(({ id }) => Number(id));

export function requestOf(
  { template, unit, status, data, custom }: ScheduleFilterValues,
  view: ScheduleView,
  day: Day,
): ScheduleFilterRequest {
  const chosenStatuses = new Set<number>(
    status.flatMap((choice) => [...employmentStatusesByChoice[choice]]),
  );
  return {
    SelectedTemplateIDs: idsOf(template),
    SelectedEmploymentStatuses: statusOrder.filter((code) => chosenStatuses.has(code)),
    SelectedOrganizationIDs: idsOf(unit),
    SelectedCheckBoxItems: {
      scheduleView: view,
      selectedDate: dayStartWallClock(day),
      checkBoxItems: data,
    },
    SelectedCustomFilter: idsOf(custom)[0] ?? 0,
  };
}
const { ACTIVE, INACTIVE, LEAVE_OF_ABSENCE, FMLA, TERMINATED } = employmentStatuses;
const statusOrder = [ACTIVE, INACTIVE, LEAVE_OF_ABSENCE, FMLA, TERMINATED];

/** Also removes spaces and apostrophes, so that "delisle" finds "Dé l’Isle". */
const comparable = (text: string) => asSearchText(text).replace(/[\s']+/g, '');

/**
 * Returns a function that finds employees by the beginning of a name or number. It also finds both
 * names in either order, such as "ortiz, b" or "ben ort".
 */
export function searchMatcher(typed: string): (person: ScheduleEmployee) => boolean {
  const wholeText = comparable(typed);
  // Two names can be separated by a comma or by a space.
  const splitTexts = [typed.split(/,+/).slice(0, 2), typed.trim().split(/\s+/)];
  const namePairs = splitTexts
    .filter(({ length }) => length === 2)
    .map((pair) => pair.map(comparable));
  return ({ FirstName, LastName, EmpIdentifier }) => {
    const first = comparable(FirstName ?? '');
    const last = comparable(LastName ?? '');
    const names = [first, last, comparable(EmpIdentifier ?? '')];
    if (names.some((name) => name.startsWith(wholeText))) return true;
    return namePairs.some(
      ([one = '', other = '']) =>
        (first.startsWith(one) && last.startsWith(other)) ||
        (last.startsWith(one) && first.startsWith(other)),
    );
  };
}
