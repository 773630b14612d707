import { useController } from '@vandrel/framework/controller';
import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { usePlace } from '@vandrel/framework/place';
import { PEOPLE } from '@vandrel/people/adding';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import type { EmployeeDataPageContext } from '../employees/entry';
import { rels, retirementApps } from '../shared/codes';
import { type CurrentSelection, openForCompany } from '../shared/current-selection';
import type { PlanCompany } from '../shared/records';
import { can } from '../shared/remote';
import { WarningSign } from '../shared/warning-sign';
import { loadIncompleteWorkers } from '../shared/workers';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE_APP.EE_DATA_BANNER;

/** Returns the companies in which employees have missing data. */
async function incompleteAmong(companies: readonly PlanCompany[]): Promise<PlanCompany[]> {
  const workersByCompany = await Promise.all(companies.map(loadIncompleteWorkers));
  return companies.filter((_, index) => workersByCompany[index]!.totalRetirementWorkers > 0);
}

interface LoadedBannerProps {
  current: CurrentSelection;
  companies: readonly PlanCompany[];
}

/** Tells the user whether the employee data for the tests is complete. */
export function EmployeeDataBanner({ current }: { current: CurrentSelection }) {
  const companies = compact(current.plan.companies).filter((company) => can(company, rels.workers));
  return companies.length > 0 && <LoadedBanner current={current} companies={companies} />;
}

function LoadedBanner({ current, companies }: LoadedBannerProps) {
  const { load } = useController(() =>
    loadOnce(() => incompleteAmong(companies), { follows: PEOPLE }),
  );
  return (
    <QelLoad load={load}>
      {(incomplete) =>
        incomplete.length > 0 ? (
          <MissingData current={current} companies={incomplete} />
        ) : (
          <NoMissingData />
        )
      }
    </QelLoad>
  );
}

/** `companies` are those in which employees have missing data. */
function MissingData({ current, companies }: LoadedBannerProps) {
  const text = useText<Key>();
  const place = usePlace();
  const { plan, company } = current;
  const isCurrentIncomplete = companies.some(({ companyId }) => companyId === company.companyId);
  const openEmployees = () => {
    if (isCurrentIncomplete) openApp(retirementApps.employees, context);
    else openForCompany(place, plan, companies[0]!, retirementApps.employees, context);
  };
  const canComplete = companies.some((incomplete) => can(incomplete, rels.census));
  const companyNames = companies.map(({ companyName }) => companyName).join(', ');
  return (
    <QuonNotificationBanner data-variant="new" data-tone="warning" data-testid={id.MISSING_DATA}>
      <WarningSign />
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.compliance.banner.missingData.title')}
      </h2>
      <span slot="description">
        {text(`retirement.compliance.banner.missingData.${canComplete ? 'message' : 'onlyRead'}`)}{' '}
        {plan.companies.length > 1 &&
          text('retirement.compliance.banner.missingData.companies', companyNames)}
      </span>
      <EmployeesButton
        label={
          canComplete
            ? 'retirement.compliance.banner.missingData.button'
            : 'retirement.compliance.banner.noMissingData.button'
        }
        onClick={openEmployees}
      />
    </QuonNotificationBanner>
  );
}

function NoMissingData() {
  return (
    <PictureBanner
      icon="quon-i-shape-starshining-01"
      title="retirement.compliance.banner.noMissingData.title"
      text="retirement.compliance.banner.noMissingData.message"
      data-testid={id.NO_MISSING_DATA}
    >
      <EmployeesButton
        label="retirement.compliance.banner.noMissingData.button"
        onClick={() => openApp(retirementApps.employees, context)}
      />
    </PictureBanner>
  );
}

const context: EmployeeDataPageContext = { initSort: 'missingInfo', caller: 'compliance' };

interface EmployeesButtonProps {
  label: Key;
  onClick(): void;
}

function EmployeesButton({ label, onClick }: EmployeesButtonProps) {
  const text = useText<Key>();
  if (!isAppAvailable(retirementApps.employees)) return null;
  return (
    <ZrtButton data-variant="primary" data-testid={id.BUTTON} onClick={onClick}>
      {text(label)}
    </ZrtButton>
  );
}
