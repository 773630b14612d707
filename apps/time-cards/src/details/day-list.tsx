import { useDates } from '@vandrel/framework/kit/dates';
import { RowTool } from '@vandrel/framework/kit/icon-button';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { useText } from '@vandrel/framework/locale';
import { dayIn, displayDuration } from '@vandrel/time/clock';
import { observer } from 'mobx-react-lite';
import { isOpenFor } from './entry/card-context';
import type { CardStage } from './stage-controller';
import { dayStatus } from './statuses';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card';

/** Replaces the table on narrow screens. Each day opens its own page. */
export const DayList = observer(function DayList({ stage }: { stage: CardStage }) {
  const text = useText<Key>();
  const dates = useDates();
  const { details, preference, rights } = stage;
  return (
    <QelCardList className="card-days">
      {(details.card.value?.Days ?? []).map((day) => {
        const date = dayIn(day.ApplyToDate);
        const name = dates.day(date, 'shortWeekday');
        const status = dayStatus(day);
        const hasEntries =
          day.TimeCardShiftDetails.length + (day.TimeCardForecastedShiftDetails?.length ?? 0) > 0;
        const { PaidSecs, ForecastedSecs = 0 } = day;
        return (
          <QelRow
            key={date}
            onOpen={hasEntries ? () => void details.openDay(date) : undefined}
            isFaulty={day.MissingPunchCount > 0}
            tools={
              rights.add &&
              !day.IsTimeCardClosed && (
                <RowTool
                  icon="cross-plus"
                  label={text(`${textPrefix}.addTo`, name)}
                  disabled={!isOpenFor(day, rights)}
                  onClick={() => void details.edit({ day: date })}
                />
              )
            }
          >
            <span className="card-day">
              {name}
              {hasEntries && status && (
                <QelStatusIndicator statusType={status.look} text={status.text} />
              )}
            </span>
            {hasEntries && (
              <span className="card-day-hours">
                {PaidSecs >= 0 &&
                  text(`${textPrefix}.hours`, displayDuration(PaidSecs, preference))}
                {ForecastedSecs > 0 && (
                  <small>
                    {text(`${textPrefix}.forecasted`, displayDuration(ForecastedSecs, preference))}
                  </small>
                )}
              </span>
            )}
          </QelRow>
        );
      })}
    </QelCardList>
  );
});
