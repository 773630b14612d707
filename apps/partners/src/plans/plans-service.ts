import { done, mapAnswer, rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { get, put, restService } from '@vandrel/framework/rest-service';
import type { PlanOffering, PlanSelection } from '../records/plans';

/** Fired after the company's plans have changed. Lists of plans load again. */
export const PLANS = 'vandrel.app.hnb.plans.changed';

/** Adds the fields that the service leaves out if they are empty. */
const offeringOf = ({
  type,
  plans = [],
  selected = [],
  isWaived = false,
  serviceAreas = [],
}: PlanOffering): PlanOffering => ({
  type,
  plans,
  selected,
  isWaived,
  serviceAreas: serviceAreas.map(({ name, employees = [] }) => ({ name, employees })),
});

export const planService = restService(
  ['tovlik.hnb.remote.url', '/hnb-rem'],
  {
    offerings: mapAnswer(rows(get<PlanOffering>()('/:caid/plans')), (all) => all.map(offeringOf)),
    select: done(
      put<unknown, PlanSelection>()('/:caid/plans/:type', { changesClient: true, tells: PLANS }),
    ),
  },
  textsInUserLanguage,
);
