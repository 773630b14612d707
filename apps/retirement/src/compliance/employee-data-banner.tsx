import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { QuonNotificationBanner } from '@vandrel/quon/react/notification-banner';
import { PictureBanner } from '@vandrel/quon/view/picture-banner';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { compact } from 'es-toolkit';
import type { EmployeeDataContext } from '../employees/entry';
import { rels, retirementApps } from '../shared/codes';
import { PEOPLE_CHANGED } from '../shared/drawers';
import type { PlanCompany, RetirementPlan } from '../shared/records';
import { can } from '../shared/remote';
import { isOffered, openPage } from '../shared/ways';
import { workersOf } from '../shared/workers';
import { ids } from './ids';
import type { Key } from './texts/en';

const id = ids.COMPLIANCE_APP.EE_DATA_BANNER;

/** Of anybody in one of these companies. */
async function isDataMissing(companies: readonly PlanCompany[]): Promise<boolean> {
  const found = await Promise.all(companies.map((company) => workersOf(company, true)));
  return found.some(({ totalRetirementWorkers }) => totalRetirementWorkers > 0);
}

/** What the tests read, and whether that is complete. */
export function EmployeeDataBanner({ plan }: { plan: RetirementPlan }) {
  const companies = compact(plan.companies).filter((company) => can(company, rels.workers));
  return companies.length > 0 && <Known companies={companies} />;
}

function Known({ companies }: { companies: readonly PlanCompany[] }) {
  const { load } = useController(() => loadOnce(() => isDataMissing(companies), { follows: PEOPLE_CHANGED }));
  return <QelLoad load={load}>{(isMissing) => (isMissing ? <MissingData /> : <NoMissingData />)}</QelLoad>;
}

function MissingData() {
  const text = useText<Key>();
  return (
    <QuonNotificationBanner data-variant="new" data-testid={id.MISSING_DATA}>
      <svg zrt-glyph="" aria-hidden="true" slot="top-start">
        <use href="#zarnet-g-glyph-notification-exclamation-triangle" />
      </svg>
      <h2 slot="caption" className="quon-heading-04">
        {text('retirement.compliance.banner.missingData.title')}
      </h2>
      <span slot="description">{text('retirement.compliance.banner.missingData.message')}</span>
      <Way text="retirement.compliance.banner.missingData.button" />
    </QuonNotificationBanner>
  );
}

function NoMissingData() {
  const text = useText<Key>();
  return (
    <PictureBanner
      icon="quon-i-shape-starshining-01"
      title={text('retirement.compliance.banner.noMissingData.title')}
      text={text('retirement.compliance.banner.noMissingData.message')}
      data-testid={id.NO_MISSING_DATA}
    >
      <Way text="retirement.compliance.banner.noMissingData.button" />
    </PictureBanner>
  );
}

const context: EmployeeDataContext = { initSort: 'missingInfo', caller: 'compliance' };

function Way({ text: key }: { text: Key }) {
  const text = useText<Key>();
  if (!isOffered(retirementApps.employees)) return null;
  return (
    <ZrtButton data-variant="primary" data-testid={id.BUTTON} onClick={() => openPage(retirementApps.employees, context)}>
      {text(key)}
    </ZrtButton>
  );
}
