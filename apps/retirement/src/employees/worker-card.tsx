import './workers.css';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelIcon } from '@vandrel/framework/kit/icon';
import { ListCell, shownColumnsOf } from '@vandrel/framework/kit/list-parts';
import type { List } from '@vandrel/framework/list';
import { useText } from '@vandrel/framework/locale';
import { testId } from '@vandrel/quon/test-ids';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import type { ObservableSet } from 'mobx';
import { observer } from 'mobx-react-lite';
import type { PlanCompany, RetirementWorker } from '../shared/records';
import { ids } from './ids';
import type { Key } from './texts/en';
import { Actions, Enrollment, hasActions, Missing, Name, nameOf } from './worker-cells';
import { hasMissingInfo } from './worker-list';

interface WorkerCardProps {
  row: RetirementWorker;
  company: PlanCompany;
  workers: List<RetirementWorker, any>;
  /** The employee numbers whose cards show all details. */
  expanded: ObservableSet<number>;
}

/** The columns that the top of the card shows. */
const topColumns = ['name', 'missingInfo', 'enrollmentStatus', 'actions'];

/** An employee as a card, for narrow screens. */
export const WorkerCard = observer(function WorkerCard({
  row,
  company,
  workers,
  expanded,
}: WorkerCardProps) {
  const text = useText<Key>();
  const { employeeNumber, payrollEmployeeNumber, enrollmentStatus } = row;
  const details = shownColumnsOf(workers).filter(({ name }) => !topColumns.includes(name));
  const isExpanded = expanded.has(employeeNumber);
  const shownDetails = isExpanded ? details : details.slice(0, 1);
  const id = `retirement-worker-${employeeNumber}`;
  return (
    <div className="retirement-worker-card">
      <header>
        {hasActions(company) ? (
          <button type="button" className="qel-list-open">
            <Name row={row} />
          </button>
        ) : (
          <Name row={row} />
        )}
        {hasActions(company) && <Actions row={row} />}
      </header>
      <div className="retirement-worker-state">
        {hasMissingInfo(row) && <Missing row={row} />}
        {enrollmentStatus && <Enrollment row={row} />}
      </div>
      <div id={id}>
        <Facts>
          {shownDetails.map(({ name, column }) => (
            <Fact key={name} label={column.text}>
              <ListCell row={row} name={name} column={column} />
            </Fact>
          ))}
        </Facts>
      </div>
      <ZrtButton
        className="qel-button"
        data-variant="tertiary"
        data-size="small"
        aria-expanded={isExpanded}
        aria-controls={id}
        data-testid={testId(
          ids.EMPLOYEE_DATA.TABLE.EXPAND_BUTTON_PREFIX,
          `${payrollEmployeeNumber}`,
        )}
        onClick={() =>
          isExpanded ? expanded.delete(employeeNumber) : expanded.add(employeeNumber)
        }
      >
        {text(isExpanded ? 'retirement.people.less' : 'retirement.people.more')}
        <span className="sr-only">{nameOf(row)}</span>
        <QelIcon name={isExpanded ? 'arrow-solid-up' : 'arrow-solid-down'} />
      </ZrtButton>
    </div>
  );
});
