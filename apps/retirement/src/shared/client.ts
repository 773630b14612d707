import { inLanguage, optionalRecord } from '@vandrel/framework/answers';
import { logAndSwallow } from '@vandrel/framework/errors';
import type { Place } from '@vandrel/framework/place';
import { get, restService } from '@vandrel/framework/rest-service';
import { rightCodes, rightsOf } from '@vandrel/framework/rights';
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
  inLanguage,
);

/**
 * Returns the id of the portal's selected company in the retirement service. It is the `companyId`
 * as text.
 */
export const clientIdAt = ({ company }: Pick<Place, 'company'>): string | undefined =>
  company?.getQELSSOClientPlatform()?.clientId;

type Known = PlanList & Required<Pick<PlanList, 'plansList'>>;
/** Returns the plans. The firm's staff only get those of the selected client. */
export async function plansAt(place: Pick<Place, 'company'>): Promise<Known> {
  const clientId = isStaff() ? clientIdAt(place) : undefined;
  const { plansList = [], ...list } = (await plans.all({ clientId })) ?? {};
  const shown = plansList.map(async ({ id, companies = [], ...plan }) => ({
    ...plan,
    id: `${id ?? ''}`,
    companies: await Promise.all(
      companies.map(async (one) =>
        withoutHiddenData(one, await hiddenAt(caidFor(one, companies, place))),
      ),
    ),
  }));
  return { ...list, plansList: await Promise.all(shown) };
}

/**
 * Returns the company whose access rights apply. If the portal doesn't know the company, it is the
 * plan's parent company.
 */
function caidFor(
  company: PlanCompany,
  all: readonly PlanCompany[],
  place: Pick<Place, 'company'>,
): string {
  const clients = compact([place.company, ...UserInfoHelper.helper.getKnownClients()]);
  const known = compact([company, all.find(({ isParent }) => isParent)]).map(({ companyId }) =>
    clients.find((client) => clientIdAt({ company: client }) === `${companyId}`),
  );
  return (compact(known)[0] ?? place.company)?.caid ?? '';
}

const rights = {
  ...pick(rightCodes, ['pay', 'companyAccounts', 'workerAccounts']),
  taxIds: guardedFieldRights.taxId,
  birthDates: guardedFieldRights.birthDate,
} satisfies Record<Secret, string>;
const hasEnd = (name: Secret): name is SecretNumbers => name !== 'pay' && name !== 'birthDates';
/**
 * Returns which data is hidden from the user. Everything is hidden unless the user's rights allow
 * it.
 */
async function hiddenAt(caid: string): Promise<HiddenData[]> {
  const found = await rightsOf(caid, rights).catch(
    logAndSwallow('What the user may not see for certain stays hidden.'),
  );
  return (Object.keys(rights) as Secret[]).flatMap((name): HiddenData[] => {
    const { isMasked = true, visible = false, masked = true } = found?.[name] ?? {};
    if (!isMasked) return [];
    return [hasEnd(name) && visible && !masked ? `whole ${name}` : name];
  });
}
