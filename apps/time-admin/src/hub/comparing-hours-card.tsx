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

const secondsPerHour = 3600;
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
  const rows = visibleFiguresOf(hourFigures, choice).map((figure) => ({
    text: text(figure.text),
    values: totals.map((total) => (total[figure.responseField] ?? 0) / secondsPerHour),
  }));
  const hasHours = rows.some(({ values }) => values.some((value) => value !== 0));
  if (!hasHours)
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
        (period) => text(periodTexts[period]) + periodDatesSuffix(period, firstDay),
      )}
      rows={rows}
      format={(value) => `${twoDecimals.format(value)}h`}
    />
  );
}
