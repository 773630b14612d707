import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { spoken } from './figures';
import { hubAnalytics } from './hub-analytics';
import { periodOf } from './periods';
import { durationTexts } from './summary-report';
import type { Key } from './texts/en';
import type { BreakdownRow, Duration } from './time-summary';
import { anyNumber, TimeSummaryEditing } from './time-summary-editing';

const kinds = ['currentWeek', 'lastWeek', 'custom'] as const;

/** The time of a company by day. */
export const TimeSummaryDrawer = observer(function TimeSummaryDrawer() {
  const text = useText<Key>();
  const summary = useController(() => new TimeSummaryEditing());
  const { edit, days, canSave } = summary;
  return (
    <EditFrame edit={edit} title="vandrel.app.time.admin.hub.summary.title" canSave={canSave}>
      {({ choice }) => (
        <>
          <DurationChoice summary={summary} />
          <section className="time-hub-days">
            <header>
              <h3>{text('vandrel.app.time.admin.hub.summary.breakdown')}</h3>
              <QelButton
                kind="tertiary"
                text="vandrel.app.time.admin.hub.summary.customize"
                disabled={days.state !== 'loaded'}
                onClick={summary.customize}
              />
            </header>
            <QelLoad load={days} header="vandrel.app.time.admin.hub.summary.failed">
              {({ duration, rows }) => (
                <>
                  <Subheader duration={duration} />
                  <Breakdown rows={rows.filter(({ figure }) => choice[figure.name])} />
                </>
              )}
            </QelLoad>
          </section>
        </>
      )}
    </EditFrame>
  );
});

const DurationChoice = observer(function DurationChoice({ summary }: { summary: TimeSummaryEditing }) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, context, canApply, apply } = summary;
  const { kind } = edit.value!;
  const detailOf = (one: Duration['kind']) => {
    if (one === 'custom') return '';
    const { from, to } = periodOf(one, context!.firstDay);
    return ` (${dates.period({ startDate: from, endDate: to })})`;
  };
  return (
    <fieldset className="time-hub-choice">
      <legend>{text('vandrel.app.time.admin.hub.summary.duration')}</legend>
      {kinds.map((one) => (
        <label key={one} className="qel-check">
          <input type="radio" name="kind" value={one} checked={kind === one} onChange={() => edit.field('kind').onChange(one)} />
          {text(durationTexts[one]) + detailOf(one)}
        </label>
      ))}
      {kind === 'custom' && <QelDayRange {...edit.field('days')} mostDays={anyNumber} />}
      <QelButton text="vandrel.app.time.admin.hub.summary.apply" disabled={!canApply} onClick={apply} />
    </fieldset>
  );
});

function Subheader({ duration }: { duration: Duration }) {
  const text = useText<Key>();
  const dates = useDates();
  const key = 'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description';
  if (duration.kind !== 'custom') return <p>{text(duration.kind === 'currentWeek' ? `${key}.currentWeek` : `${key}.previousWeek`)}</p>;
  return <p>{text(`${key}.customRange`, dates.period({ startDate: duration.days.from, endDate: duration.days.to }))}</p>;
}

/** Its total for each kind of time; its days for whoever opens it. */
function Breakdown({ rows }: { rows: readonly BreakdownRow[] }) {
  const text = useText<Key>();
  const dates = useDates();
  if (rows.length === 0) return <QelEmptyStateMessage title="vandrel.app.time.admin.hub.summary.none" />;
  return rows.map(({ figure, total, days }) => (
    <details key={figure.name}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a summary is pressed, by mouse and keyboard. */}
      <summary onClick={() => hubAnalytics.foldType(spoken(figure))}>
        <span>{text(figure.text)}</span>
        <strong>{total}</strong>
      </summary>
      <dl>
        {days.map(({ day, value }) => (
          <div key={day}>
            <dt>{dates.day(day, 'shortWeekday')}</dt>
            <dd>{value}</dd>
          </div>
        ))}
      </dl>
    </details>
  ));
}
