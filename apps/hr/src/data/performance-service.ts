import { inLanguage, optionalRecord } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import { get, restService } from '@vandrel/framework/rest-service';
import type { DeIdentified } from './records';

/** Whoever comes back to the HR Center doesn’t wait for it again. */
const fiveMinutes = 300_000;

const performance = restService(
  'quon.humanresources.remote.url',
  {
    deIdentified: optionalRecord(get<DeIdentified>()('/rest_performancemanagement/companies/:caid/de-identified', { cache: fiveMinutes })),
    weid: optionalRecord(get<string>()('/rest_performancemanagement/companies/:caid/worker')),
  },
  inLanguage,
);

/** By which the HR services know the user. There is none for somebody who doesn't work there. */
export const ownWeid = (caid: string): Promise<string | undefined> => performance.weid({ caid });

/** The people of some companies are unknown to the HR services. Where that cannot be found out, they count as known. */
export async function isDeIdentified(caid: string): Promise<boolean> {
  const answer = await performance
    .deIdentified({ caid })
    .catch(logAndSwallow('PerformanceManagementDataService.getDeIdentify call failed.'));
  return answer?.isDeIdentified === true;
}
