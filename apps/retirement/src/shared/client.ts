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

/** The only address that no link gives. */
const plans = restService(
  'retirement',
  {
    /** All plans of the user, or of one client. */
    all: optionalRecord(get<PlanList>()('/retirement-rem/plans?clientId=:clientId?', { cache: 60_000, retryCount: 1 })),
  },
  inLanguage,
);

/** The portal’s company, as the plans know it: the `companyId`, as text. */
export const clientIdAt = ({ company }: Pick<Place, 'company'>): string | undefined => company?.getQELSSOClientPlatform()?.clientId;

type Known = PlanList & Required<Pick<PlanList, 'plansList'>>;
/** The firm’s staff see those of whom they act for. */
export async function plansAt(place: Pick<Place, 'company'>): Promise<Known> {
  const clientId = isStaff() ? clientIdAt(place) : undefined;
  const { plansList = [], ...list } = (await plans.all({ clientId })) ?? {};
  const shown = plansList.map(async ({ id, companies = [], ...plan }) => ({
    ...plan,
    id: `${id ?? ''}`,
    companies: await Promise.all(companies.map(async (one) => withoutHiddenData(one, await hiddenAt(caidFor(one, companies, place))))),
  }));
  return { ...list, plansList: await Promise.all(shown) };
}

/** Whose rights hold: for a company that the portal doesn’t know, those of the plan’s parent. */
function caidFor(company: PlanCompany, all: readonly PlanCompany[], place: Pick<Place, 'company'>): string {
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
/** What a company keeps from the user: all of it, unless their rights say otherwise. */
async function hiddenAt(caid: string): Promise<HiddenData[]> {
  const found = await rightsOf(caid, rights).catch(logAndSwallow('What the user may not see for certain stays hidden.'));
  return (Object.keys(rights) as Secret[]).flatMap((name): HiddenData[] => {
    const { isMasked = true, visible = false, masked = true } = found?.[name] ?? {};
    if (!isMasked) return [];
    return [hasEnd(name) && visible && !masked ? `whole ${name}` : name];
  });
}
