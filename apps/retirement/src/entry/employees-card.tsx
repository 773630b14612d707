import { useController } from '@vandrel/framework/controller';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { KeyFigure, KeyFigures } from '@vandrel/framework/kit/key-figures';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { PEOPLE } from '@vandrel/people/adding';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { loadIncompleteWorkers, workersOf } from '../shared/workers';
import { ids } from './ids';

async function countsOf(company: PlanCompany) {
  const [all, incomplete] = await Promise.all([workersOf(company), loadIncompleteWorkers(company)]);
  return { all: all.totalRetirementWorkers, incomplete: incomplete.totalRetirementWorkers };
}

/** Shows the number of participants, and how many of them have missing data. */
export function EmployeesCard({ company }: { company: PlanCompany }) {
  return can(company, rels.workers) ? <Counts company={company} /> : null;
}

const Counts = observer(function Counts({ company }: { company: PlanCompany }) {
  const { load } = useController(() => loadOnce(() => countsOf(company), { follows: PEOPLE }));
  const isIncomplete = (load.value?.incomplete ?? 0) > 0;
  const canComplete = isIncomplete && can(company, rels.census);
  const context = isIncomplete ? { initSort: 'missingInfo' } : undefined;
  return (
    <QelCard
      autoId={ids.RETIREMENT_DASHBOARD.EMPLOYEES}
      header="retirement.employees"
      actions={
        <QelButton
          kind={canComplete ? 'primary' : 'secondary'}
          text={canComplete ? 'retirement.employees.complete' : 'retirement.employees.open'}
          onClick={() => openApp(retirementApps.employees, context)}
        />
      }
    >
      <QelLoad load={load} skeleton={<QelSkeleton rows={1} />}>
        {({ all, incomplete }) => (
          <KeyFigures>
            <KeyFigure label="retirement.employees.all">{all}</KeyFigure>
            <KeyFigure label="retirement.employees.incomplete" isUrgent={isIncomplete}>
              {incomplete}
            </KeyFigure>
          </KeyFigures>
        )}
      </QelLoad>
    </QelCard>
  );
});
