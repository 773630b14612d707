import './payroll.css';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { observer } from 'mobx-react-lite';
import { rels, retirementApps } from '../shared/codes';
import type { CurrentSelection } from '../shared/current-selection';
import { RetirementPageFrame } from '../shared/page-frame';
import { can } from '../shared/remote';
import { useIsAdvisor } from './advisor';
import { PayrollHistory } from './history';
import { ids } from './ids';
import { UnfinishedImport } from './import/unfinished';
import { SummaryOfChange } from './summary-of-change';

/** The page with earlier payrolls, and a link to send the next one. */
export function PayrollApp() {
  useSubappRegistration();
  return (
    <RetirementPageFrame rel={rels.payrolls}>
      {(current) => <Payrolls current={current} />}
    </RetirementPageFrame>
  );
}

function Payrolls({ current }: { current: CurrentSelection }) {
  const { company } = current;
  return (
    <>
      <Banner current={current} />
      <UnfinishedImport current={current} />
      {!company.isPayrollIntegration && <SummaryOfChange company={company} />}
      <PayrollHistory company={company} />
    </>
  );
}

const Banner = observer(function Banner({ current: { company } }: { current: CurrentSelection }) {
  const isAdvisor = useIsAdvisor();
  const isByHand = !company.isPayrollIntegration;
  const canAddPayroll =
    isByHand &&
    !isAdvisor &&
    can(company, rels.import) &&
    isAppAvailable(retirementApps.newPayroll);
  return (
    <PictureBanner
      icon="quon-i-money-coins-01"
      title="retirement.payroll.banner.hero.title"
      text={
        isByHand
          ? 'retirement.payroll.banner.hero.desc'
          : 'retirement.payroll.banner.hero.pi.client.desc'
      }
      data-testid={ids.PAYROLL_APP.PAYROLL_BANNER.MAIN}
    >
      <div className="retirement-actions">
        {canAddPayroll && (
          <QelButton
            kind="primary"
            text="retirement.payroll.banner.hero.button.addNewPayroll.label"
            autoId={ids.PAYROLL_APP.PAYROLL_BANNER.BUTTON.ADD_NEW_PAYROLL}
            onClick={() => openApp(retirementApps.newPayroll)}
          />
        )}
        <QelButton
          text="retirement.payroll.banner.hero.button.viewPlanYearTotals.label"
          autoId={ids.PAYROLL_APP.PAYROLL_BANNER.BUTTON.VIEW_PLAN_YEAR_TOTALS}
          onClick={() => openApp(retirementApps.payrollTotals)}
        />
      </div>
    </PictureBanner>
  );
});
