import { openDrawer } from '@vandrel/framework/drawers';
import { prepareChart } from '@vandrel/framework/kit/chart';
import { dates } from '@vandrel/framework/kit/dates';
import type { Place } from '@vandrel/framework/place';
import { keepScreenState, keptScreenState } from '@vandrel/framework/way-back';
import type { TimeAccount } from '@vandrel/time/account';
import { dayEndWallClock, dayStartWallClock } from '@vandrel/time/clock';
import { measuredTransactions } from '@vandrel/time/codes';
import type { TimeTotals } from '@vandrel/time/operations';
import { measureStep } from '@vandrel/time/step';
import { type FigureVisibility, figureVisibilityIn } from './figures';
import { hubLoad } from './hub-load';
import { firstDayOfWeek, type PeriodName, periodOf } from './periods';

export interface ComparedHours {
  account: TimeAccount;
  firstDay: number;
  choice: FigureVisibility;
  selected: PeriodName;
  compared: PeriodName;
  /** The totals of the selected period, and of the period that it is compared with. */
  totals: readonly [Partial<TimeTotals>, Partial<TimeTotals>];
}

const measureName = 'Load [TimeApp AdminHubCompareTile]';
const transaction = measuredTransactions.ADMIN_HUB_LOAD_COMPARE_HOURS_TILE;

/** Returns for example " (12/21/26–12/27/26)". */
export function periodDatesSuffix(name: PeriodName, firstDay: number): string {
  const { from, to } = periodOf(name, firstDay);
  return ` (${dates.day(from, 'short')}–${dates.day(to, 'short')})`;
}

type ComparedPeriods = readonly [selected: PeriodName, compared: PeriodName];
const screenStateKey = 'time.hub.compared';

/**
 * Compares the hours of two periods. The choice of periods isn't saved: each visit starts with the
 * current and the last week.
 */
export class ComparingHours {
  private periods: ComparedPeriods = ['currentWeek', 'lastWeek'];
  private place: Place | undefined;
  private readonly hub = hubLoad((account) => this.compare(account));
  readonly load = this.hub.load;

  connect(place: Place) {
    this.place = place;
    this.periods = keptScreenState<ComparedPeriods>(screenStateKey, place) ?? this.periods;
    void prepareChart('columns');
    return this.hub.connect(place);
  }

  edit({ totals: _, ...hours }: ComparedHours) {
    const onSave = (selected: PeriodName, compared: PeriodName) => {
      this.periods = [selected, compared];
      keepScreenState(screenStateKey, this.place!, this.periods);
    };
    const id = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.CustomizeGraphDrawer';
    openDrawer(id, { ...hours, onSave });
  }

  private async compare(account: TimeAccount): Promise<ComparedHours> {
    const [selected, compared] = this.periods;
    const [firstDay, preference] = await Promise.all([
      firstDayOfWeek(account),
      account.preference(),
    ]);
    const totalsOf = (name: PeriodName) => {
      const { from, to } = periodOf(name, firstDay);
      return account.call(
        'ADMIN.HUB.GET_TIME_TOTALS',
        { fromDate: dayStartWallClock(from), toDate: dayEndWallClock(to) },
        { transaction },
      );
    };
    const tags = ['admin', 'hub', 'tile', 'load'];
    const totals = await measureStep(measureName, transaction, tags, () =>
      Promise.all([totalsOf(selected), totalsOf(compared)]),
    );
    return {
      account,
      firstDay,
      choice: figureVisibilityIn(preference, 'Graph'),
      selected,
      compared,
      totals,
    };
  }
}
