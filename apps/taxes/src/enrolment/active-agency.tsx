import { isAppAvailable, openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { observer } from 'mobx-react-lite';
import { taxApps } from '../shared/codes';
import { lacksNumber } from './agencies';
import { AgencyDetails } from './agency-details';
import { Banner } from './banner';
import { useGuide } from './guide';
import { ids } from './ids';
import { useRelativeDayFormatter } from './relative-day-formatter';

/**
 * The page of an agency that the firm pays, with the company's number there. The number may be
 * missing while it is being replaced.
 */
export const ActiveAgency = observer(function ActiveAgency() {
  const formatDay = useRelativeDayFormatter();
  const { enrolment, agency } = useGuide();
  const since = formatDay(enrolment.activeDate, 'long');
  return (
    <div className="taxes-payments-step">
      {agency && lacksNumber(agency) ? (
        <Banner icon="quon-i-shape-starshining-01" name="numberless">
          {isAppAvailable(taxApps.agencies) && (
            <QelButton
              kind="primary"
              text="taxes.payments.toNumber"
              autoId={`${ids.banner}.numberless.enter`}
              onClick={() => openApp(taxApps.agencies)}
            />
          )}
        </Banner>
      ) : (
        <Banner
          icon="quon-i-shape-starshining-01"
          name={since ? 'activeSince' : 'active'}
          args={[since]}
        />
      )}
      <AgencyDetails />
    </div>
  );
});
