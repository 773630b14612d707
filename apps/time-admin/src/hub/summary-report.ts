import { type Choice, chosenOf, figures, spoken } from './figures';
import type { Key } from './texts/en';
import type { Duration } from './time-summary';

export const durationTexts = {
  currentWeek: 'vandrel.app.time.admin.hub.summary.currentWeek',
  lastWeek: 'vandrel.app.time.admin.hub.summary.lastWeek',
  custom: 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.durationCard.radioButton.custom.label',
} as const satisfies Record<Duration['kind'], Key>;

// As the statistics know them.
export const spokenDurations: Record<Duration['kind'], string> = {
  currentWeek: 'Current Week',
  lastWeek: 'Previous Week',
  custom: 'Custom Range',
};
export const shortNamesOf = (choice: Partial<Choice>): string =>
  chosenOf(figures, choice)
    .map(({ said }) => said)
    .sort()
    .join(', ');
export const longNamesOf = (choice: Partial<Choice>): string => chosenOf(figures, choice).map(spoken).join(', ');
