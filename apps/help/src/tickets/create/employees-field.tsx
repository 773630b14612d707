import { textMatcher } from '@vandrel/core/search-text';
import { useController } from '@vandrel/framework/controller';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import {
  closeSuggestions,
  QelSuggestions,
  type Suggestion,
} from '@vandrel/framework/kit/suggestions';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { loadPeople } from '@vandrel/people/client';
import { isContractor, nameOf } from '@vandrel/people/person';
import { compact, sortBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type KeyboardEvent, useRef, useState } from 'react';
import type { TicketEmployee } from '../../records/tickets';
import type { Key } from '../texts/en';
import { EmployeePills } from './employee-pills';
import type { TicketFormProps } from './new-ticket';

const maxSuggestions = 8;
const maxPills = 5;

/**
 * A field to choose employees of the company by name, including former ones. Contractors are left
 * out, because they get no W-2.
 */
export function EmployeesField(props: TicketFormProps) {
  const { load } = useController(() => loadOnce(() => employeesOf(props.company)));
  return (
    <QelLoad load={load} header="tickets.employees.failed">
      {(people) => <ChosenEmployees {...props} people={people} />}
    </QelLoad>
  );
}

/** Returns the employees with details that distinguish those with the same name. */
async function employeesOf(company: TicketFormProps['company']): Promise<Suggestion[]> {
  const people = await loadPeople([company]);
  const employees = people.filter(({ worker }) => worker && !isContractor(worker));
  const suggestions = employees.map(({ key, names, worker }) => ({
    id: key.weid,
    name: nameOf(names),
    detail: compact([worker?.jobTitle, worker?.employeeId]).join(' · '),
  }));
  return sortBy(suggestions, ['name']);
}

interface ChosenEmployeesProps extends TicketFormProps {
  people: readonly Suggestion[];
}

const ChosenEmployees = observer(function ChosenEmployees({
  edit,
  testIdPrefix,
  people,
}: ChosenEmployeesProps) {
  const text = useText<Key>();
  const searchField = useRef<HTMLInputElement>(null);
  const [typed, setTyped] = useState('');
  const { employees } = edit.value;

  const chosenIds = new Set(employees.map(({ id }) => id));
  const matchesTyped = textMatcher(typed);
  const suggestions = people
    .filter(({ id, name }) => !chosenIds.has(id) && matchesTyped(name))
    .slice(0, maxSuggestions);
  const choose = ({ id, name }: TicketEmployee) => {
    edit.change({ employees: [...employees, { id, name }] });
    setTyped('');
    searchField.current!.focus();
  };
  const chooseFirst = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || !typed) return;
    // Enter would submit the form.
    event.preventDefault();
    const [firstSuggestion] = suggestions;
    if (!firstSuggestion) return;
    closeSuggestions(event);
    choose(firstSuggestion);
  };
  return (
    <div className="tickets-employees">
      <QelField
        name="employees"
        label="tickets.employees"
        required
        error="tickets.employees.missing"
        isWrong={employees.length === 0}
      >
        {(control) => (
          <QelSuggestions
            field={control.id}
            label={text('tickets.employees')}
            options={suggestions}
            onChoose={choose}
            note={
              suggestions.length === 0 && (
                <p className="tickets-note">{text('tickets.employees.notFound')}</p>
              )
            }
          >
            <input
              {...control}
              // The search field is empty after each choice, so the browser's own check for
              // required fields doesn't work here.
              required={false}
              aria-required
              ref={searchField}
              type="search"
              placeholder={text('tickets.employees.search')}
              value={typed}
              onChange={({ target }) => setTyped(target.value)}
              onKeyDown={chooseFirst}
            />
          </QelSuggestions>
        )}
      </QelField>
      <EmployeePills
        employees={employees}
        max={maxPills}
        testIdPrefix={testIdPrefix}
        onDismiss={({ id }) => edit.change({ employees: employees.filter((one) => one.id !== id) })}
        onClear={() => edit.change({ employees: [] })}
      />
    </div>
  );
});
