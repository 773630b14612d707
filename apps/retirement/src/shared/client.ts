import { inLanguage, maybe } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import { get, restService } from '@vandrel/framework/rest-service';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { PlanList } from './records';

/** The only address that no link gives. */
const plans = restService(
  'retirement',
  {
    /** All plans of the user, or of one client. */
    all: maybe(get<PlanList>()('/retirement-rem/plans?clientId=:clientId?', { cache: true, retryCount: 1 })),
  },
  inLanguage,
);

/** The portal’s company, as the plans know it: the `companyId`, as text. */
export const clientIdAt = ({ company }: Pick<Place, 'company'>): string | undefined => company?.getQELSSOClientPlatform()?.clientId;

type Known = PlanList & Required<Pick<PlanList, 'plansList'>>;
/** The firm’s staff see those of whom they act for. */
export async function plansAt(place: Pick<Place, 'company'>): Promise<Known> {
  const clientId = inject(RuntimeConfigService).isInternalUser() ? clientIdAt(place) : undefined;
  const { plansList = [], ...list } = (await plans.all({ clientId })) ?? {};
  return { ...list, plansList: plansList.map(({ id, companies = [], ...plan }) => ({ ...plan, id: `${id ?? ''}`, companies })) };
}
