import type { Day } from '@vandrel/core/day';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState, openAppWithTrail } from '@vandrel/framework/way-back';
import { openTimeAdmin } from '@vandrel/time/admin-stage';
import type { PeriodSelection, ShownPeriod } from '@vandrel/time/period-navigator';
import type { TimePerson, UserId } from '@vandrel/time/records';
import type { StageFilters } from './summary-filters';

/** The context with which any list of employees opens a time card. */
export interface TimeCardDetailsContext {
  fromDate: Day;
  toDate: Day;
  navigationMode: PeriodSelection;
  /** True if these days aren't a pay period of the company. */
  outsideCustomDateRange?: boolean;
  comingFromSummary?: boolean;
  comingFromEEList?: boolean;
  serviceOptions?: object;
  appliedFilters?: StageFilters;
  /** Limits the filtered employees to these. Set if the user filters by approval status. */
  approvalFilteredUserIds?: readonly UserId[];
  selectedEE?: TimePerson;
  nameColumnInfo?: TimePerson;
  /** The search text of the list. `isDescending` is the order of the list. */
  employeeSearchString?: string;
  isDescending?: boolean;
}

/** Opens a time card from the list. `QelBackLink` leads back to the list as the user left it. */
export function openCard(app: string, context: TimeCardDetailsContext): void {
  openAppWithTrail('vandrel.app.time.cards.title', { app }, context);
}

/**
 * The `otherwise` of a time card's `QelBackLink`. Users who came by a link go to the list of all
 * time cards.
 */
export const cardTrailFallback = {
  title: 'vandrel.app.time.cards.title',
  /** `period` is the one that the user has moved to on the card. */
  open(period?: ShownPeriod) {
    const context = {
      activeTab: 'TIME_CARDS',
      useNewExperience: true,
      isNewTimeCardsView: true,
      isFromAdminTimeCardDetail: true,
    };
    const days = period && { fromDate: period.from, toDate: period.to, navMode: period.selection };
    openTimeAdmin({ ...context, ...days });
  },
};

/** The storage key for the days that the user has moved to on a time card. */
const chosenPeriodKey = 'time.cards.days';

/**
 * The `changes` of a time card's `QelBackLink`. They make the list follow when the user has moved
 * to other days.
 */
export const periodTrailChanges = (period: ShownPeriod) => ({ [chosenPeriodKey]: period });

/** Returns the days that the user has moved to on a time card, and forgets them. */
export function takeChosenPeriod(place: Place): ShownPeriod | undefined {
  const period = keptScreenState<Partial<ShownPeriod>>(chosenPeriodKey, place);
  if (!period?.from) return undefined;
  keepScreenState(chosenPeriodKey, place, {});
  return period as ShownPeriod;
}
