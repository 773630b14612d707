import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelDayRange } from '@vandrel/framework/kit/day-range';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { longAnalyticsNameOf } from './figures';
import { hubAnalytics } from './hub-analytics';
import { periodOf } from './periods';
import { summaryPeriodTexts } from './summary-analytics';
import type { Key } from './texts/en';
import type { BreakdownRow, SummaryPeriod } from './time-summary';
import { TimeSummaryEditor, unlimitedDays } from './time-summary-editor';

const periodKinds = ['currentWeek', 'lastWeek', 'custom'] as const;

export const TimeSummaryDrawer = observer(function TimeSummaryDrawer() {
  const text = useText<Key>();
  const summary = useController(() => new TimeSummaryEditor());
  const { edit, days, canSave } = summary;
  return (
    <EditDrawerFrame edit={edit} title="vandrel.app.time.admin.hub.summary.title" canSave={canSave}>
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
    </EditDrawerFrame>
  );
});

const DurationChoice = observer(function DurationChoice({
  summary,
}: {
  summary: TimeSummaryEditor;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { edit, context, canApply, apply } = summary;
  const chosenKind = edit.value!.kind;
  const datesSuffixOf = (kind: SummaryPeriod['kind']) => {
    if (kind === 'custom') return '';
    const { from, to } = periodOf(kind, context!.firstDay);
    return ` (${dates.period({ startDate: from, endDate: to })})`;
  };
  return (
    <fieldset className="time-hub-choice">
      <legend>{text('vandrel.app.time.admin.hub.summary.duration')}</legend>
      {periodKinds.map((kind) => (
        <label key={kind} className="qel-check">
          <input
            type="radio"
            name="kind"
            value={kind}
            checked={kind === chosenKind}
            onChange={() => edit.field('kind').onChange(kind)}
          />
          {text(summaryPeriodTexts[kind]) + datesSuffixOf(kind)}
        </label>
      ))}
      {chosenKind === 'custom' && <QelDayRange {...edit.field('days')} mostDays={unlimitedDays} />}
      <QelButton
        text="vandrel.app.time.admin.hub.summary.apply"
        disabled={!canApply}
        onClick={apply}
      />
    </fieldset>
  );
});

function Subheader({ duration }: { duration: SummaryPeriod }) {
  const text = useText<Key>();
  const dates = useDates();
  const key =
    'vandrel.app.time.admin.drawers.OverviewHubDrawers.TimeSummaryDrawer.detailedBreakdownCard.header.description';
  if (duration.kind === 'currentWeek') return <p>{text(`${key}.currentWeek`)}</p>;
  if (duration.kind === 'lastWeek') return <p>{text(`${key}.previousWeek`)}</p>;
  const { from, to } = duration.days;
  return <p>{text(`${key}.customRange`, dates.period({ startDate: from, endDate: to }))}</p>;
}

function Breakdown({ rows }: { rows: readonly BreakdownRow[] }) {
  const text = useText<Key>();
  const dates = useDates();
  if (rows.length === 0)
    return <QelEmptyStateMessage title="vandrel.app.time.admin.hub.summary.none" />;
  return rows.map(({ figure, total, days }) => (
    <details key={figure.name}>
      {/* biome-ignore lint/a11y/noStaticElementInteractions: a summary is pressed, by mouse and keyboard. */}
      <summary onClick={() => hubAnalytics.foldType(longAnalyticsNameOf(figure))}>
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
