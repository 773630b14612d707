import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRows } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { hubAnalytics } from './hub-analytics';
import { durationTexts, shortNamesOf, spokenDurations } from './summary-report';
import type { Key } from './texts/en';
import { rangeOf, TimeSummary } from './time-summary';

export const TimeSummaryCard = observer(function TimeSummaryCard() {
  const text = useText<Key>();
  const dates = useDates();
  const summary = useController(() => new TimeSummary());
  const { load } = summary;
  const shown = load.value;
  const range = shown && rangeOf(shown.duration, shown.firstDay);
  const open = () => {
    if (!shown) return;
    const { rows, choice, duration } = shown;
    hubAnalytics.ViewMoreDetailsClicked({
      cardName: 'Time Summary',
      countOfTypesDisplayed: rows.filter(({ figure }) => choice[figure.name]).length,
      duration: spokenDurations[duration.kind],
      linkText: 'View details',
      hourTypesShown: shortNamesOf(choice),
    });
    summary.open(shown);
  };
  return (
    <QelCard
      autoId="vandrel.app.time.admin.hub.timeSummary"
      header={text('vandrel.app.time.admin.hub.summary.title')}
      description={
        range &&
        text(
          'vandrel.app.time.admin.hub.summary.range',
          text(durationTexts[shown.duration.kind]),
          dates.period({ startDate: range.from, endDate: range.to }),
        )
      }
      actions={
        <QelButton
          kind="tertiary"
          text="vandrel.app.time.admin.hub.details"
          autoId="vandrel.app.time.admin.hub.timeSummary.details"
          disabled={!shown}
          onClick={open}
        />
      }
    >
      <QelLoad load={load} header="vandrel.app.time.admin.hub.summary.failed">
        {({ rows, choice }) => (
          <QelRows className="time-hub-figures">
            {rows
              .filter(({ figure }) => choice[figure.name])
              .map(({ figure, total }) => (
                <li key={figure.name}>
                  <span>{text(figure.text)}</span>
                  <strong>{total}</strong>
                </li>
              ))}
          </QelRows>
        )}
      </QelLoad>
    </QelCard>
  );
});
