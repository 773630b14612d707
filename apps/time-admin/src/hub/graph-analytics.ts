import { sortBy } from 'es-toolkit';
import {
  type FigureVisibility,
  hourFigures,
  longAnalyticsNameOf,
  visibleFiguresOf,
} from './figures';
import type { PeriodName } from './periods';
import type { Key } from './texts/en';

const chart = 'vandrel.app.time.admin.tile.overviewHub.comparingHours.card.content.chart';

export const periodTexts = {
  lastWeek: `${chart}.lastWeek.label`,
  currentWeek: `${chart}.currentWeek.label`,
  lastMonth: `${chart}.lastMonth.label`,
  currentMonth: `${chart}.currentMonth.label`,
} as const satisfies Record<PeriodName, Key>;

/** Returns for example "Overtime hours, Regular hours", for analytics. */
export const hourNamesText = (choice: Partial<FigureVisibility>): string =>
  sortBy(visibleFiguresOf(hourFigures, choice), ['name']).map(longAnalyticsNameOf).join(', ');
