import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { WayToLoans } from '../loans/way-to-loans';
import { rels } from '../shared/codes';
import { censusDrawers } from '../shared/drawers';
import { Opening } from '../shared/opening';
import { RetirementPageFrame } from '../shared/page-frame';
import { PlanCard } from '../shared/plan-card';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import type { EmployeeDataContext } from './entry';
import { ids } from './ids';
import { ReturnSection } from './return-section';
import { Rules } from './rules';
import { Workers } from './workers';

/** The people of a company’s plan, and what is missing of them. */
export const RetirementEmployeeDataApp = observer(function RetirementEmployeeDataApp() {
  const { entry } = useController(() => new Opening<EmployeeDataContext>('retirement.employeeData'));
  return (
    <RetirementPageFrame actions={({ company }) => <AddButtons company={company} />}>
      {(current) =>
        entry && (
          <>
            <ReturnSection current={current} entry={entry} />
            <PlanCard {...current} isFolded>
              <Rules />
            </PlanCard>
            <WayToLoans company={current.company} />
            <Workers current={current} initSort={entry.initSort} />
          </>
        )
      }
    </RetirementPageFrame>
  );
});

function AddButtons({ company }: { company: PlanCompany }) {
  if (!can(company, rels.census)) return null;
  return (
    <>
      <QelButton
        autoId={ids.EMPLOYEE_DATA.ADD_FROM_FILE}
        text="retirement.people.addMany"
        onClick={() => openDrawer(censusDrawers.addFromFile, { company })}
      />
      <QelButton
        autoId={ids.EMPLOYEE_DATA.ADD}
        kind="primary"
        text="retirement.people.add"
        onClick={() => openDrawer(censusDrawers.add, { company })}
      />
    </>
  );
}
