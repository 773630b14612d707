import './workers.css';
import { useController } from '@vandrel/framework/controller';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelFilterDialog } from '@vandrel/framework/kit/filter-dialog';
import { QelList } from '@vandrel/framework/kit/list';
import { usePlace } from '@vandrel/framework/place';
import { testId } from '@vandrel/quon/test-ids';
import { observable } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { rels } from '../shared/codes';
import type { CurrentSelection } from '../shared/current-selection';
import { can } from '../shared/remote';
import type { EmployeeDataPageContext } from './entry';
import { ids } from './ids';
import { WorkerCard } from './worker-card';
import { CurrentSelectionContext, openPersonHandler } from './worker-cells';
import { workerList } from './worker-list';

const id = ids.EMPLOYEE_DATA.TABLE;
/** The largest number of employees that the list shows. */
const maxShown = 2000;

interface WorkersProps extends Pick<EmployeeDataPageContext, 'initSort'> {
  current: CurrentSelection;
}

export function Workers({ current, initSort }: WorkersProps) {
  if (can(current.company, rels.workers)) return <Table current={current} initSort={initSort} />;
  return (
    <QelEmptyStateMessage
      className="zrt-container"
      icon="lock-locked"
      title="retirement.people.closed"
      description="retirement.people.closedText"
    />
  );
}

const Table = observer(function Table({ current, initSort }: WorkersProps) {
  const { company } = current;
  const workers = useController(() =>
    workerList(company, initSort === 'missingInfo' ? 'missingInfo' : 'name'),
  );
  const [expanded] = useState(() => observable.set<number>());
  const place = usePlace();
  return (
    <CurrentSelectionContext value={current}>
      <QelList
        list={workers}
        label="retirement.people"
        ids={{ onlyAttribute: 'data-testid', head: (column) => testId(id.HEADER_PREFIX, column) }}
        narrowRow={(row) => (
          <WorkerCard row={row} company={company} workers={workers} expanded={expanded} />
        )}
        onOpen={openPersonHandler(place, current)}
        tools={
          <QelFilterDialog
            filters={workers.filters}
            names={['missingInfo', 'enrollmentStatus', 'employmentStatus']}
            quick="lacks"
          />
        }
        instead={workers.total > maxShown && <TooMany isFiltered={workers.isFiltered} />}
        empty={
          <QelEmptyStateMessage
            autoId={id.NO_RESULTS}
            icon="search_people"
            title="retirement.people.none"
            description="retirement.people.noneText"
          />
        }
      />
    </CurrentSelectionContext>
  );
});

const TooMany = ({ isFiltered }: { isFiltered: boolean }) => (
  <QelEmptyStateMessage
    autoId={id.EXCEEDED_THRESHOLD}
    icon="search_people"
    title={isFiltered ? 'retirement.people.stillTooMany' : 'retirement.people.tooMany'}
    description={
      isFiltered ? 'retirement.people.stillTooManyText' : 'retirement.people.tooManyText'
    }
  />
);
