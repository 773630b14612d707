import { answers } from '@vandrel/framework/answers';
import { inject } from '@vandrel/framework/injector';
import type { Place } from '@vandrel/framework/place';
import { get, restService } from '@vandrel/framework/rest-service';
import { RuntimeConfigService } from '@vandrel/framework/runtime-config';
import type { PlanList } from './records';
import { unwrapped } from './remote';

/** The only address that no link gives. */
const plans = restService(
  'retirement',
  {
    /** All plans of the user, or of one client. */
    all: get<PlanList>()('/retirement-rem/plans?clientId=:clientId?', { cache: true, retryCount: 1 }),
  },
  { ...answers, read: (response) => unwrapped(answers.read!(response) as PlanList) },
);

/** The portal’s company, as the plans know it: the `companyId`, as text. */
export const clientIdAt = ({ company }: Pick<Place, 'company'>): string | undefined => company?.getQELSSOClientPlatform()?.clientId;

/** The firm’s staff see those of whom they act for. */
export const plansAt = (place: Pick<Place, 'company'>): Promise<PlanList> =>
  plans.all({ clientId: inject(RuntimeConfigService).isInternalUser() ? clientIdAt(place) : undefined });
