import type { Day } from '@vandrel/core/day';
import { autoIdProps } from '@vandrel/framework/auto-id';
import { useController } from '@vandrel/framework/controller';
import { DataError } from '@vandrel/framework/errors';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { dateFormat, useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { PaySchedule } from '@vandrel/payroll/pay-schedule';
import { ZrtPill } from '@vandrel/zarnet/react/pill';
import { ZrtTooltip } from '@vandrel/zarnet/react/tooltip';
import { parseISO } from 'date-fns';
import { useRef, useState } from 'react';
import { useTask } from '../frame/task';
import { loadPayPeriods } from './schedule-editor';
import type { PreviewedPeriod } from './schedule-service';
import type { Key } from './texts/en';

const id = 'vandrel.cso.payroll.payScheduleView.preview';

/**
 * Shows the paydays of the first year when the user asks for them. Needs another `key` for each
 * schedule.
 */
export function SchedulePreview({ schedule }: { schedule: PaySchedule | undefined }) {
  const place = useRef<HTMLDivElement>(null);
  const [isShown, setIsShown] = useState(false);
  const show = () => {
    // The pressed button disappears, so the focus moves here.
    place.current?.focus({ preventScroll: true });
    setIsShown(true);
  };
  return (
    <QelCard header="setup.schedule.preview" description="setup.schedule.preview.text" autoId={id}>
      <div ref={place} tabIndex={-1}>
        {isShown && schedule ? (
          <Periods schedule={schedule} />
        ) : (
          <QelButton
            text="setup.schedule.preview.show"
            disabled={!schedule}
            onClick={show}
            autoId={`${id}.load`}
          />
        )}
      </div>
    </QelCard>
  );
}

function Periods({ schedule }: { schedule: PaySchedule }) {
  const text = useText<Key>();
  const { company } = useTask();
  const { load } = useController(() =>
    loadOnce(async () => {
      const periods = await loadPayPeriods(company, schedule);
      if (periods.length === 0)
        throw new DataError('The service has not answered with any pay periods.');
      return periods;
    }),
  );
  return (
    <QelLoad load={load} skeleton={<QelSkeleton />}>
      {(periods) => (
        // biome-ignore lint/a11y/noNoninteractiveTabindex: it can only be scrolled by keyboard if it has the focus
        <section className="setup-paydays" aria-label={text('setup.schedule.periods')} tabIndex={0}>
          <table className="zrt-table">
            <thead>
              <tr>
                <th scope="col" {...autoIdProps(`${id}.payPeriodHeader`)}>
                  {text('setup.schedule.period')}
                </th>
                <th scope="col" {...autoIdProps(`${id}.payrollDueHeader`)}>
                  {text('setup.schedule.due')}
                </th>
                <th scope="col" {...autoIdProps(`${id}.checkDateHeader`)}>
                  {text('setup.schedule.checkDate')}
                </th>
              </tr>
            </thead>
            <tbody>
              {periods.map((period, index) => (
                <PeriodRow key={period.startDate} period={period} autoId={`${id}.row.${index}`} />
              ))}
            </tbody>
          </table>
        </section>
      )}
    </QelLoad>
  );
}

function PeriodRow({ period, autoId }: { period: PreviewedPeriod; autoId: string }) {
  const text = useText<Key>();
  useDates();
  const { startDate, endDate, actualReportingDate, actualCheckDate, calculatedCheckDate } = period;
  return (
    <tr>
      <td {...autoIdProps(`${autoId}.payPeriod`)}>
        <span>{dayText(startDate)} -</span> <span>{dayText(endDate)}</span>
      </td>
      <td {...autoIdProps(`${autoId}.payrollDue`)}>{dayText(actualReportingDate)}</td>
      <td {...autoIdProps(`${autoId}.checkDate`)}>
        {dayText(actualCheckDate)}
        {actualCheckDate !== calculatedCheckDate && (
          <ZrtTooltip {...autoIdProps(`${autoId}.adjustedDateTooltipText`)}>
            <ZrtPill
              slot="trigger"
              className="setup-adjusted"
              {...autoIdProps(`${autoId}.adjustedDateTooltipIcon`)}
            >
              {text('setup.schedule.adjusted')}
            </ZrtPill>
            {text('setup.schedule.adjusted.text')}
          </ZrtTooltip>
        )}
      </td>
    </tr>
  );
}

/**
 * Returns "Fri, Jan 1", or "Fri, Jan 1, 2027" in another year. If there is not enough room, only
 * the year moves to the next line.
 */
function dayText(day: Day | undefined): string {
  if (!day) return '–';
  const date = parseISO(day);
  const isThisYear = date.getFullYear() === new Date().getFullYear();
  const format = dateFormat({
    weekday: 'short',
    month: 'short',
    day: 'numeric',
    ...(!isThisYear && { year: 'numeric' }),
  });
  return format.format(date).replace(/ (?!\d{4}$)/g, '\u00a0');
}
