import { optionalRecord, textsInUserLanguage } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { Place } from '@vandrel/framework/place';
import { get, restService } from '@vandrel/framework/rest-service';
import { loadRights, rightCodes } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { UserInfoHelper } from '@vandrel/framework/user';
import { guardedFieldRights } from '@vandrel/people/codes';
import { compact, pick } from 'es-toolkit';
import { type HiddenData, type Secret, type SecretNumbers, withoutHiddenData } from './pay-figures';
import type { PlanCompany, PlanList } from './records';

/** The only request with a fixed address. All others use links from responses. */
const plans = restService(
  'retirement',
  {
    /** Returns all plans of the user, or those of one client. */
    all: optionalRecord(
      get<PlanList>()('/retirement-rem/plans?clientId=:clientId?', {
        cache: 60_000,
        retryCount: 1,
      }),
    ),
  },
  textsInUserLanguage,
);

/**
 * Returns the id of the portal's selected company in the retirement service. It is the `companyId`
 * as text.
 */
export const clientIdAt = ({ company }: Pick<Place, 'company'>): string | undefined =>
  company?.getQELSSOClientPlatform()?.clientId;

type LoadedPlanList = PlanList & Required<Pick<PlanList, 'plansList'>>;
/**
 * Returns the plans, without the data that is hidden from the user. The firm's staff only get the
 * plans of the selected client.
 */
export async function loadPlans(place: Pick<Place, 'company'>): Promise<LoadedPlanList> {
  const clientId = isStaff() ? clientIdAt(place) : undefined;
  const { plansList = [], ...list } = (await plans.all({ clientId })) ?? {};
  const visiblePlans = plansList.map(async ({ id, companies = [], ...plan }) => {
    const visibleCompanies = companies.map(async (company) => {
      const hiddenData = await hiddenDataOf(caidFor(company, companies, place));
      return withoutHiddenData(company, hiddenData);
    });
    return { ...plan, id: `${id ?? ''}`, companies: await Promise.all(visibleCompanies) };
  });
  return { ...list, plansList: await Promise.all(visiblePlans) };
}

/**
 * Returns the id of the company whose access rights apply. If the portal doesn't know the company,
 * it is the plan's parent company, or else the company in the portal's header.
 */
function caidFor(
  company: PlanCompany,
  planCompanies: readonly PlanCompany[],
  place: Pick<Place, 'company'>,
): string {
  const knownClients = compact([place.company, ...UserInfoHelper.helper.getKnownClients()]);
  const clientOf = (planCompany: PlanCompany | undefined) =>
    planCompany &&
    knownClients.find((client) => clientIdAt({ company: client }) === `${planCompany.companyId}`);
  const parent = planCompanies.find(({ isParent }) => isParent);
  const client = clientOf(company) ?? clientOf(parent) ?? place.company;
  return client?.caid ?? '';
}

const rights = {
  ...pick(rightCodes, ['pay', 'companyAccounts', 'workerAccounts']),
  taxIds: guardedFieldRights.taxId,
  birthDates: guardedFieldRights.birthDate,
} satisfies Record<Secret, string>;
const isNumber = (name: Secret): name is SecretNumbers => name !== 'pay' && name !== 'birthDates';
/**
 * Returns which data is hidden from the user. Everything is hidden unless the user's rights allow
 * it.
 */
async function hiddenDataOf(caid: string): Promise<HiddenData[]> {
  const userRights = await loadRights(caid, rights).catch(
    logAndSwallow('What the user may not see for certain stays hidden.'),
  );
  const hiddenData: HiddenData[] = [];
  for (const name of Object.keys(rights) as Secret[]) {
    const right = userRights?.[name];
    if (right && !right.isMasked) continue;
    const canSeeLastDigits = isNumber(name) && right?.visible && !right.masked;
    hiddenData.push(canSeeLastDigits ? `${name} except last digits` : name);
  }
  return hiddenData;
}
