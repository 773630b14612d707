import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelRow, QelRows } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { isOpenFor } from './entry/card-context';
import type { CardStage } from './stage-controller';
import { dayStatus } from './statuses';
import type { Key } from './texts/en';

const own = 'vandrel.app.time.card';

/** Where there is no room for a table: each day opens a page of its own. */
export const DayList = observer(function DayList({ stage }: { stage: CardStage }) {
  const text = useText<Key>();
  const dates = useDates();
  const { details, preference, rights } = stage;
  return (
    <QelRows className="card-days">
      {(details.card.value?.Days ?? []).map((day) => {
        const at = dayIn(day.ApplyToDate);
        const status = dayStatus(day, false);
        const count = day.TimeCardShiftDetails.length + (day.TimeCardForecastedShiftDetails?.length ?? 0);
        if (count === 0)
          return (
            <QelRow key={at}>
              <span className="card-day">{dates.day(at, 'shortWeekday')}</span>
              {rights.add && !day.IsTimeCardClosed && (
                <QelButton
                  kind="tertiary"
                  size="small"
                  icon="cross-plus"
                  text={`${own}.add` satisfies Key}
                  disabled={!isOpenFor(day, rights)}
                  onClick={() => void details.edit({ day: at })}
                />
              )}
            </QelRow>
          );
        return (
          <QelRow key={at} onOpen={() => void details.open(at)} isFaulty={day.MissingPunchCount > 0}>
            <span className="card-day">
              {dates.day(at, 'shortWeekday')}
              {status && <QelStatusIndicator statusType={status.look} text={status.text} />}
            </span>
            {day.PaidSecs >= 0 && <span>{text(`${own}.hours`, displayDuration(day.PaidSecs, preference))}</span>}
          </QelRow>
        );
      })}
    </QelRows>
  );
});
