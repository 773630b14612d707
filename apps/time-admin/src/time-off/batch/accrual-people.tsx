import type { Day } from '@vandrel/core/day';
import type { EditBase } from '@vandrel/framework/edit-form';
import type { FilterValues } from '@vandrel/framework/filters';
import { QelField } from '@vandrel/framework/kit/field';
import { FigureInput } from '@vandrel/framework/kit/figure-field';
import { list } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import { hoursInputMode } from '@vandrel/time/clock';
import { timeFilters } from '@vandrel/time/filters';
import type { BatchEmployee, BatchEmployeeFilter } from '@vandrel/time/many-people';
import { type ManyPeopleEnvironment, nameOf } from '@vandrel/time/many-people-frame';
import type { UserId } from '@vandrel/time/records';
import { omit, uniqBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { createContext, type KeyboardEvent, useContext } from 'react';
import { accruedHours } from './figures';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.admin.timeOff';

/**
 * The hours as the user typed them, by employee. They are kept when the list is filtered or sorted.
 */
type TypedHours = Readonly<Record<UserId, string>>;
export interface Accruals {
  type: string;
  day: Day;
  note: string;
  hours: TypedHours;
  people: AccrualPeople;
}
export const AccrualsEditContext = createContext<EditBase<Accruals> | undefined>(undefined);

const idOf = ({ UserID }: BatchEmployee) => UserID;

/** Returns the hours after the user has typed the same for these employees, or cleared them. */
export const withTypedHours = (
  hours: TypedHours,
  people: readonly BatchEmployee[],
  typed: string,
): TypedHours => {
  const ids = people.map(idOf);
  if (!typed.trim()) return omit(hours, ids);
  return { ...hours, ...Object.fromEntries(ids.map((id) => [id, typed])) };
};

const filters = {
  custom: timeFilters.CUSTOMFILTER,
  unit: timeFilters.ORG,
  policy: timeFilters.PAYROLLPOLICY,
};
export const filterNames = Object.keys(filters) as (keyof typeof filters)[];

/** Returns the filter for the service, or `undefined` if no filter is set. */
function filterOf({
  custom,
  unit,
  policy,
}: FilterValues<typeof filters>): BatchEmployeeFilter | undefined {
  const filter: BatchEmployeeFilter = {
    ...(custom[0] && { SelectedCustomFilterID: Number(custom[0].id) }),
    ...(unit.length > 0 && { SelectedOrganizationIDs: unit.map(({ id }) => id) }),
    ...(policy.length > 0 && { SelectedPayrollPolicyIDs: policy.map(({ id }) => Number(id)) }),
  };
  return Object.keys(filter).length > 0 ? filter : undefined;
}

/** The employees who have one type of time off. */
export class AccrualPeople {
  type = '';
  /** All employees with this type of time off, also those that the current filter hides. */
  allPeople: readonly BatchEmployee[] = [];
  readonly list;
  readonly preference;

  constructor({ account, now, preference }: ManyPeopleEnvironment) {
    this.preference = preference;
    this.list = list<BatchEmployee>()({
      key: ({ UserID }) => `${UserID}`,
      subject: () => this.type || undefined,
      load: async (type: string, query) => {
        const Filter = filterOf(query.filters);
        const params = {
          SelectedDate: now,
          PayTypeID: Number(type),
          AnchorPointValidation: false,
          ReturnHomeOrgs: true,
        };
        const answer = await account.call('GETEMPLOYEELIST', {
          ...params,
          ...(Filter && { Filter }),
        });
        const people = answer.EmployeeList ?? [];
        // The user may have chosen another type in the meantime.
        if (type === this.type)
          this.allPeople = Filter ? uniqBy([...this.allPeople, ...people], idOf) : people;
        return people;
      },
      columns: {
        name: { text: `${textPrefix}.person`, value: nameOf, search: true, sort: 'asc' },
        EmpIdentifier: { text: `${textPrefix}.employeeId`, search: true, sort: 'asc' },
        HomeOrgDisplayName: {
          text: 'vandrel.app.time.shared.filter.organization',
          search: true,
          sort: 'asc',
        },
        hours: { text: `${textPrefix}.batch.hours`, draw: Hours, align: 'end' },
      },
      filters,
    });
    observed(this);
  }

  chooseType(type: string) {
    this.type = type;
    this.allPeople = [];
  }
  peopleWithHours(hours: TypedHours): readonly BatchEmployee[] {
    return this.allPeople.filter(({ UserID }) => accruedHours(hours[UserID]));
  }
  /**
   * Returns the employees whose hours aren't valid. Their rows may be scrolled out of view or
   * hidden by a filter.
   */
  peopleWithFaults(hours: TypedHours): readonly BatchEmployee[] {
    return this.allPeople.filter(
      ({ UserID }) => accruedHours(hours[UserID], this.preference) === undefined,
    );
  }
}

/**
 * As in a spreadsheet, Enter moves to the next row and Shift+Enter to the previous one. So users
 * can type hundreds of hours without a mouse.
 */
const toNextRow = (event: KeyboardEvent<HTMLInputElement>) => {
  if (event.key !== 'Enter') return;
  event.preventDefault();
  const row = event.currentTarget.closest<HTMLElement>('[data-index]')!;
  const next = Number(row.dataset['index']) + (event.shiftKey ? -1 : 1);
  row.parentElement!.querySelector<HTMLElement>(`[data-index="${next}"] input`)?.focus();
};

const Hours = observer(function Hours({ row }: { row: BatchEmployee }) {
  const text = useText<Key>();
  const edit = useContext(AccrualsEditContext)!;
  const { hours, people } = edit.value!;
  const typed = hours[row.UserID] ?? '';
  return (
    <QelField
      name={`hours.${row.UserID}`}
      label={text(`${textPrefix}.batch.hoursOf`, nameOf(row))}
      value={typed}
      error={`${textPrefix}.batch.hoursWrong`}
      className="days-off-batch-hours sr-labels"
      onChange={(next) => edit.change({ hours: withTypedHours(edit.value!.hours, [row], next) })}
    >
      {(control) => (
        <FigureInput
          {...control}
          isWrong={accruedHours(typed, people.preference) === undefined}
          inputMode={hoursInputMode(people.preference)}
          placeholder="0"
          data-testid={`vandrel.app.time.timeoff.importaccrualdata.hours.${people.list.rows.indexOf(row)}`}
          onKeyDown={toNextRow}
        />
      )}
    </QelField>
  );
});
