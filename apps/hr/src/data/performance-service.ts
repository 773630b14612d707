import { optionalRecord, textsInUserLanguage } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { get, restService } from '@vandrel/framework/rest-service';
import type { DeIdentified } from './records';

/**
 * In milliseconds. The response is cached, so that users who return to the HR Center don't wait
 * again.
 */
const fiveMinutes = 300_000;

const performance = restService(
  'quon.humanresources.remote.url',
  {
    deIdentified: optionalRecord(
      get<DeIdentified>()('/rest_performancemanagement/companies/:caid/de-identified', {
        cache: fiveMinutes,
      }),
    ),
    weid: optionalRecord(get<string>()('/rest_performancemanagement/companies/:caid/worker')),
  },
  textsInUserLanguage,
);

/**
 * The user's `weid`, which identifies them in the HR services. Undefined if they don't work at the
 * company.
 */
export const ownWeid = (caid: string): Promise<string | undefined> => performance.weid({ caid });

/**
 * True if the company hides its employees' data from the HR services. If the request fails, the
 * result is false.
 */
export async function isDeIdentified(caid: string): Promise<boolean> {
  const answer = await performance
    .deIdentified({ caid })
    .catch(logAndSwallow('PerformanceManagementDataService.getDeIdentify call failed.'));
  return answer?.isDeIdentified === true;
}
