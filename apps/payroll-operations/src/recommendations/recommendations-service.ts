import { done, rows } from '@vandrel/framework/answers';
import { RemoteOperationError, rethrowAs } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { isStaff } from '@vandrel/framework/runtime-config';
import { userInfo } from '@vandrel/framework/user';
import { withHeaders } from '@vandrel/payroll/kvx';
import { undefinedIfForbidden } from '@vandrel/payroll/service';
import { format } from 'date-fns';
import { mapValues } from 'es-toolkit';
import { getBetaEligibilityHeaders, insightsBeta, isEligible } from '../shared/beta';
import type { OutletAnswer } from './records';

const common = ':caid?guid=:guid&asOfDate=:asOfDate';
const forCompany =
  `${common}&cltPayrollInsightsBetaEligible=:cltPayrollInsightsBetaEligible` as const;
const forStaff =
  `${forCompany}&selectedExtCaidFromInternalUser=:selectedExtCaidFromInternalUser&selectedExtCltIdFromInternalUser=:selectedExtCltIdFromInternalUser` as const;
const calls = {
  recommended: rows(
    get<OutletAnswer>()(`/dorezavur-ado/recommended-activities/${forCompany}`, { timeout: 20_000 }),
    'outlets',
  ),
  recommendedToStaff: rows(
    get<OutletAnswer>()(`/dorezavur-ado/internal/recommended-activities/${forStaff}`, {
      timeout: 20_000,
    }),
    'outlets',
  ),
  displayed: done(
    post<void, Record<string, string[]>>()(`/dorezavur-ado/displayed-activities/${common}`),
  ),
};
const serviceWith = (headers: Record<string, string> = {}) =>
  restService('tovlik.dorezavur.remote.url', calls, withHeaders(headers));

function commonParameters({ caid }: ClientSelectionItem) {
  return { caid, guid: userInfo().guid, asOfDate: format(new Date(), "yyyy-MM-dd'T'HH:mm:ssxxx") };
}

export async function fetchRecommendedActivities(
  company: ClientSelectionItem,
): Promise<OutletAnswer[]> {
  const { caid, displayId } = company;
  const [betaHeaders, isInBeta] = await Promise.all([
    getBetaEligibilityHeaders(caid),
    isEligible(caid, insightsBeta).catch(() => false),
  ]);
  const service = serviceWith(betaHeaders);
  const params = { ...commonParameters(company), cltPayrollInsightsBetaEligible: `${isInBeta}` };
  const answer = isStaff()
    ? service.recommendedToStaff({
        ...params,
        selectedExtCaidFromInternalUser: caid,
        selectedExtCltIdFromInternalUser: displayId,
      })
    : service.recommended(params);
  const found = await answer
    .catch(undefinedIfForbidden)
    .catch(rethrowAs(RemoteOperationError, 'Failed to retrieve recommended activities', params));
  return found ?? [];
}

export async function sendDisplayedActivities(
  company: ClientSelectionItem,
  outlets: Readonly<Record<string, readonly string[]>>,
) {
  const activities = mapValues(outlets, (kinds) => [...kinds]);
  await serviceWith().displayed(commonParameters(company), activities);
}
