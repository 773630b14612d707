import './workers.css';
import { useDates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { codeText, useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ObservableSet } from 'mobx';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { rels } from '../shared/codes';
import type { RetirementWorker } from '../shared/records';
import { can } from '../shared/remote';
import { ids } from './ids';
import type { Key } from './texts/en';
import { Actions, CurrentContext, Deferral, Enrollment, hasActions, Missing, Name, nameOf } from './worker-cells';
import { lacksSomething, showsBirthDates } from './worker-list';

/** Whose cards show everything, by their numbers in the plan. */
export const ExpandedContext = createContext<ObservableSet<number> | undefined>(undefined);

/** Somebody in the plan, where there is no room for a table. */
export const WorkerCard = observer(function WorkerCard({ row }: { row: RetirementWorker }) {
  const text = useText<Key>();
  const dates = useDates();
  const { company } = useContext(CurrentContext)!;
  const expanded = useContext(ExpandedContext)!;
  const { employeeNumber, payrollEmployeeNumber, hireDate, dateOfBirth, employmentStatus, enrollmentStatus } = row;
  const isExpanded = expanded.has(employeeNumber);
  const id = `retirement-worker-${employeeNumber}`;
  return (
    <div className="retirement-worker-card">
      <header>
        {can(company, rels.census) ? (
          <button type="button" className="qel-list-open">
            <Name row={row} />
          </button>
        ) : (
          <Name row={row} />
        )}
        {hasActions(company) && <Actions row={row} />}
      </header>
      <div className="retirement-worker-state">
        {lacksSomething(row) && <Missing row={row} />}
        {enrollmentStatus && <Enrollment row={row} />}
      </div>
      <div id={id}>
        <Facts>
          <Fact label="retirement.people.hireDate">{dates.day(hireDate) || '—'}</Fact>
          {isExpanded && (
            <>
              {showsBirthDates(company) && <Fact label="retirement.people.birthDate">{dates.day(dateOfBirth) || '—'}</Fact>}
              <Fact label="retirement.people.deferral">
                <Deferral row={row} />
              </Fact>
              <Fact label="retirement.people.employment">
                {employmentStatus ? codeText('retirement.employment.', employmentStatus) : '—'}
              </Fact>
            </>
          )}
        </Facts>
      </div>
      <ZrtButton
        className="qel-button"
        data-variant="tertiary"
        data-size="small"
        aria-expanded={isExpanded}
        aria-controls={id}
        data-testid={testId(ids.EMPLOYEE_DATA.TABLE.EXPAND_BUTTON_PREFIX, `${payrollEmployeeNumber}`)}
        onClick={() => (isExpanded ? expanded.delete(employeeNumber) : expanded.add(employeeNumber))}
      >
        {text(isExpanded ? 'retirement.people.less' : 'retirement.people.more')}
        <span className="sr-only">{nameOf(row)}</span>
        <QelIcon name={isExpanded ? 'arrow-solid-up' : 'arrow-solid-down'} />
      </ZrtButton>
    </div>
  );
});
