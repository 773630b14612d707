import { done, inLanguage, rows } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import type { PlanOffering, PlanSelection } from '../records/plans';

/** Whoever shows what a company offers follows this. */
export const PLANS = 'vandrel.app.hnb.plans.changed';

export const planService = restService(
  ['tovlik.hnb.remote.url', '/hnb-rem'],
  {
    all: rows(get<PlanOffering>()('/:caid/plans')),
    select: done(put<unknown, PlanSelection>()('/:caid/plans/:type', { changesClient: true, tells: PLANS })),
  },
  inLanguage,
);
