import { useController } from '@vandrel/framework/controller';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelChart } from '@vandrel/framework/kit/chart';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { type ComparedHours, ComparingHours, periodDatesSuffix } from './comparing-hours';
import { hourFigures, visibleFiguresOf } from './figures';
import { hourNamesText, periodTexts } from './graph-analytics';
import { hubAnalytics } from './hub-analytics';
import type { Key } from './texts/en';

export const ComparingHoursCard = observer(function ComparingHoursCard() {
  const text = useText<Key>();
  const comparing = useController(() => new ComparingHours());
  const hours = comparing.load.value;
  const edit = () => {
    if (!hours) return;
    const { choice, selected, compared } = hours;
    hubAnalytics.editGraph({
      categoriesDisplayedCount: `${visibleFiguresOf(hourFigures, choice).length} Types`,
      periodComparison: `${text(periodTexts[selected])} vs ${text(periodTexts[compared])}`,
      togglesEnabledList: hourNamesText(choice),
    });
    comparing.edit(hours);
  };
  return (
    <QelCard
      className="time-hub-wide"
      autoId="vandrel.app.time.admin.hub.comparingHours"
      header="vandrel.app.time.admin.hub.comparing.title"
      headerActions={
        <QelButton
          kind="tertiary"
          text="vandrel.app.time.admin.hub.edit"
          autoId="vandrel.app.time.admin.hub.comparingHours.edit"
          disabled={!hours}
          onClick={edit}
        />
      }
    >
      <QelLoad load={comparing.load} header="vandrel.app.time.admin.hub.comparing.failed">
        {(compared) => <Hours hours={compared} />}
      </QelLoad>
    </QelCard>
  );
});

const twoDecimals = new Intl.NumberFormat('en-US', {
  minimumFractionDigits: 2,
  maximumFractionDigits: 2,
});

function Hours({
  hours: { choice, selected, compared, firstDay, totals },
}: {
  hours: ComparedHours;
}) {
  const text = useText<Key>();
  const rows = visibleFiguresOf(hourFigures, choice).map(({ text: key, member }) => ({
    text: text(key),
    values: totals.map((total) => (total[member] ?? 0) / 3600),
  }));
  if (rows.every(({ values }) => values.every((value) => value === 0)))
    return (
      <QelEmptyStateMessage
        title="vandrel.app.time.admin.hub.comparing.empty"
        description="vandrel.app.time.admin.hub.comparing.emptyText"
      />
    );
  return (
    <QelChart
      kind="columns"
      label={text('vandrel.app.time.admin.hub.comparing.title')}
      series={[selected, compared].map(
        (name) => text(periodTexts[name]) + periodDatesSuffix(name, firstDay),
      )}
      rows={rows}
      format={(value) => `${twoDecimals.format(value)}h`}
    />
  );
}
