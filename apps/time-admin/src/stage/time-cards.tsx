import { useController } from '@vandrel/framework/controller';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { loadOnce } from '@vandrel/framework/load';
import type { Place } from '@vandrel/framework/place';
import { timeAccount } from '@vandrel/time/account';
import { rightsIn } from '@vandrel/time/rights';
import type { Key } from './texts/en';

/** All that the time cards need to know: handed over once, since another load would draw them anew. */
async function loadArguments(company: Place['company']) {
  const account = timeAccount(company);
  const [featureAccessTemplate, preferenceData] = await Promise.all([account.access(), account.preference()]);
  return [
    {
      caid: account.caid,
      ssoCAID: account.ssoCaid,
      hasComponentSummaryFeature: true,
      featureAccessTemplate,
      preferenceData,
      hasTimeOffRequestViewAccess: rightsIn(featureAccessTemplate).section('TIMEOFF_REQUEST').view,
    },
  ];
}

/** The time cards of everybody are an application of their own. */
export function TimeCards() {
  const { load } = useController(() => loadOnce(loadArguments));
  return (
    <QelLoad load={load} header={'vandrel.app.time.admin.failed' satisfies Key}>
      {(handed) => <QelZrtLazyload component="TimeCardSummary" loadArguments={handed} />}
    </QelLoad>
  );
}
