import { useController } from '@vandrel/framework/controller';
import { openDrawer } from '@vandrel/framework/drawers';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { LoansNavCard } from '../loans/loans-nav-card';
import { rels } from '../shared/codes';
import { censusDrawers } from '../shared/drawers';
import { KeptPageContext } from '../shared/kept-page-context';
import { RetirementPageFrame } from '../shared/page-frame';
import { PlanCard } from '../shared/plan-card';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import type { EmployeeDataPageContext } from './entry';
import { ids } from './ids';
import { LegalRules } from './legal-rules';
import { WayBackSection } from './way-back-section';
import { Workers } from './workers';

/** The page with the participants of a company's plan, and their missing data. */
export const RetirementEmployeeDataApp = observer(function RetirementEmployeeDataApp() {
  const { pageContext } = useController(
    () => new KeptPageContext<EmployeeDataPageContext>('retirement.employeeData'),
  );
  return (
    <RetirementPageFrame actions={({ company }) => <AddButtons company={company} />}>
      {(current) =>
        pageContext && (
          <>
            <WayBackSection current={current} pageContext={pageContext} />
            <PlanCard {...current} isFolded>
              <LegalRules />
            </PlanCard>
            <LoansNavCard company={current.company} />
            <Workers current={current} initSort={pageContext.initSort} />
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
