import type { Day } from '@vandrel/core/day';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState, openAppWithTrail } from '@vandrel/framework/way-back';
import { openTimeAdmin } from '@vandrel/time/admin-stage';
import type { PeriodSelection, ShownPeriod } from '@vandrel/time/period-navigator';
import type { TimePerson, UserId } from '@vandrel/time/records';
import type { StageFilters } from './summary-filters';

/** With what any list of people opens the time card of one of them. */
export interface TimeCardDetailsContext {
  fromDate: Day;
  toDate: Day;
  navigationMode: PeriodSelection;
  /** These days are no pay period of the company’s. */
  outsideCustomDateRange?: boolean;
  comingFromSummary?: boolean;
  comingFromEEList?: boolean;
  serviceOptions?: object;
  appliedFilters?: StageFilters;
  /** Of those whom the filters leave, only these: somebody looks for what is approved, or is not. */
  approvalFilteredUserIds?: readonly UserId[];
  selectedEE?: TimePerson;
  nameColumnInfo?: TimePerson;
  /** What was searched for among all, and whether from the last name to the first. */
  employeeSearchString?: string;
  isDescending?: boolean;
}

/** From the time cards of everybody. `QelTrail` leads back to them as they were left. */
export function openCard(app: string, context: TimeCardDetailsContext): void {
  openAppWithTrail('vandrel.app.time.cards.title', { app }, context);
}

/** The `otherwise` of a card's `QelTrail`: for whoever has come by a link, to the time cards of everybody. */
export const cardTrailFallback = {
  title: 'vandrel.app.time.cards.title',
  /** `period`: to which they have turned there. */
  open(period?: ShownPeriod) {
    const context = { activeTab: 'TIME_CARDS', useNewExperience: true, isNewTimeCardsView: true, isFromAdminTimeCardDetail: true };
    const days = period && { fromDate: period.from, toDate: period.to, navMode: period.selection };
    openTimeAdmin({ ...context, ...days });
  },
};

const days = 'time.cards.days';

/** The `changes` of a card's `QelTrail`, once somebody has turned to other days there: everybody's time cards follow. */
export const periodTrailChanges = (period: ShownPeriod) => ({ [days]: period });

/** The days to which somebody has turned on a card, for the time cards of everybody. They count once. */
export function takeChosenPeriod(place: Place): ShownPeriod | undefined {
  const period = keptScreenState<Partial<ShownPeriod>>(days, place);
  if (!period?.from) return undefined;
  keepScreenState(days, place, {});
  return period as ShownPeriod;
}
