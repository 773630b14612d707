import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { loadOnce } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import { onNotice } from '@vandrel/time/notices';
import type { ShownPeriod } from '@vandrel/time/period-navigator';
import { rightsIn } from '@vandrel/time/rights';

/**
 * Loads all data that the time cards need, so that they get it at once. If a part came later, they
 * would be drawn again.
 */
async function loadTimeCardArguments(company: Place['company'], days: ShownPeriod | undefined) {
  const account = timeAccount(company);
  const [featureAccessTemplate, preferenceData, features] = await Promise.all([
    account.access(),
    account.preference(),
    account.features(),
  ]);
  const component = features.has('ADMINUNIFICATIONTIMECARDSUMMARY')
    ? 'TimeCardSummary'
    : 'AdminTimeCardSummary';
  const loadArguments = [
    {
      caid: account.caid,
      ssoCAID: account.ssoCaid,
      hasComponentSummaryFeature: true,
      featureAccessTemplate,
      preferenceData,
      hasTimeOffRequestViewAccess: rightsIn(featureAccessTemplate).section('TIMEOFF_REQUEST').view,
      ...(days && {
        dateRange: { StartDate: days.from, EndDate: days.to },
        dateNavMode: days.selection,
      }),
    },
  ];
  return { component, loadArguments };
}

/** The time cards reload when the user changes how times are shown. */
function timeCards(days: ShownPeriod | undefined) {
  const { load, connect } = loadOnce((company) => loadTimeCardArguments(company, days));
  return {
    load,
    connect: (place: Place) => [connect(place), onNotice('TIME_DISPLAY_CHANGED', load.reload)],
  };
}

/** The tab with the time cards of all employees, which are a separate application. */
export function TimeCards({ days }: { days?: ShownPeriod }) {
  const { load } = useController(() => timeCards(days));
  return (
    <QelLoad load={load} header="vandrel.app.time.admin.failed">
      {({ component, loadArguments }) => (
        <QelZrtLazyload component={component} loadArguments={loadArguments} />
      )}
    </QelLoad>
  );
}
