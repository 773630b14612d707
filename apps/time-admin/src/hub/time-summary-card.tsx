import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelCardList } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { hubAnalytics } from './hub-analytics';
import { HubCard } from './hub-card';
import {
  shortFigureNamesText,
  summaryPeriodAnalyticsNames,
  summaryPeriodTexts,
} from './summary-analytics';
import type { Key } from './texts/en';
import { type ShownSummary, summaryDaysOf, TimeSummary } from './time-summary';

const visibleRowsOf = ({ rows, choice }: ShownSummary) =>
  rows.filter(({ figure }) => choice[figure.name]);

export function TimeSummaryCard() {
  const text = useText<Key>();
  const dates = useDates();
  const summary = useController(() => new TimeSummary());
  const periodText = ({ duration, firstDay }: ShownSummary) => {
    const { from, to } = summaryDaysOf(duration, firstDay);
    const days = dates.period({ startDate: from, endDate: to });
    return text(
      'vandrel.app.time.admin.hub.summary.range',
      text(summaryPeriodTexts[duration.kind]),
      days,
    );
  };
  const open = (shown: ShownSummary) => {
    hubAnalytics.openSummary({
      countOfTypesDisplayed: visibleRowsOf(shown).length,
      duration: summaryPeriodAnalyticsNames[shown.duration.kind],
      hourTypesShown: shortFigureNamesText(shown.choice),
    });
    summary.open(shown);
  };
  return (
    <HubCard
      name="summary"
      autoId="timeSummary"
      load={summary.load}
      description={periodText}
      onOpen={open}
    >
      {(shown) => (
        <QelCardList className="time-hub-figures">
          {visibleRowsOf(shown).map(({ figure, total }) => (
            <li key={figure.name}>
              <span>{text(figure.text)}</span>
              <strong>{total}</strong>
            </li>
          ))}
        </QelCardList>
      )}
    </HubCard>
  );
}
