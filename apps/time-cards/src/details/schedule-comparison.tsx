import './schedule-comparison.css';
import { today } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { useDates } from '@vandrel/framework/kit/dates';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { AdminShift, TimeCardDay } from '@vandrel/time/admin-time-card';
import {
  dayEndWallClock,
  dayIn,
  dayStartWallClock,
  displayDuration,
  displayTime,
  orNaN,
} from '@vandrel/time/clock';
import { type PunchType, punchTypes } from '@vandrel/time/codes';
import { rowsWithTimes, type Seconds, type WallClock } from '@vandrel/time/records';
import type { ScheduleShift } from '@vandrel/time/schedule';
import { groupBy, sortBy, sumBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ReactNode } from 'react';
import type { CardStage } from './stage-controller';
import { paidSecsOf } from './sums';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.planned';
const testIdPrefix = 'vandrel.app.time.timecarddetails.stage.grid.scheduledview';
/** The columns below the two headers "scheduled" and "actual". */
const columns = [
  { head: 'in', testId: 'scheduledin' },
  { head: 'out', testId: 'scheduledout' },
  { head: 'hours', testId: 'scheduledhours' },
  { head: 'in', testId: 'actualin' },
  { head: 'out', testId: 'actualout' },
  { head: 'hours', testId: 'actualhours' },
] as const;

interface Stretch {
  start: WallClock | null;
  end: WallClock | null;
  seconds: Seconds;
}

/** The punches that begin a new stretch. After a meal, a break or a transfer, it continues. */
const firstPunchTypes: readonly PunchType[] = [punchTypes.CLOCK_IN, punchTypes.CALLBACK];

/** Returns each stretch from clocking in to clocking out. */
function workedStretches(entries: readonly AdminShift[]): Stretch[] {
  const stretches: Stretch[] = [];
  for (const entry of entries.filter((one) => one.IsWorkType)) {
    const {
      RoundedDateTimeIn: start,
      RoundedDateTimeOut: end,
      PunchTypeIn,
      HasMissingPunchShiftInType,
    } = entry;
    const seconds = paidSecsOf(entry);
    const current = stretches.at(-1);
    const isFirst = !HasMissingPunchShiftInType && firstPunchTypes.includes(PunchTypeIn);
    if (current && !isFirst) Object.assign(current, { end, seconds: current.seconds + seconds });
    else stretches.push({ start, end, seconds });
  }
  return stretches;
}

export const ScheduleComparison = observer(function ScheduleComparison({
  stage,
}: {
  stage: CardStage;
}) {
  const text = useText<Key>();
  const { load } = useController(() => plannedShiftsLoad(stage));
  const days = stage.details.card.value?.Days ?? [];
  return (
    <QelLoad load={load} header={`${textPrefix}.failed`}>
      {(planned) => {
        const plannedByDay = groupBy(planned, ({ StartDateTime }) => dayIn(StartDateTime));
        if (stage.isOnPhone)
          return (
            <QelCardList>
              {days.map((day) => (
                <PlannedRow
                  key={day.ApplyToDate}
                  day={day}
                  plannedShifts={plannedByDay[dayIn(day.ApplyToDate)] ?? []}
                  stage={stage}
                />
              ))}
            </QelCardList>
          );
        return (
          <div className="card-grid-place">
            <table className="card-planned">
              <thead>
                <tr>
                  <th rowSpan={2} scope="col">
                    {text('vandrel.app.time.card.head.day')}
                  </th>
                  <th rowSpan={2} scope="col" data-testid={`${testIdPrefix}.type_0`}>
                    {text(`${textPrefix}.type`)}
                  </th>
                  <th colSpan={3} scope="colgroup">
                    {text(`${textPrefix}.scheduled`)}
                  </th>
                  <th colSpan={3} scope="colgroup">
                    {text(`${textPrefix}.actual`)}
                  </th>
                  <th
                    rowSpan={2}
                    scope="col"
                    className="card-planned-figure"
                    data-testid={`${testIdPrefix}.variance_0`}
                  >
                    {text(`${textPrefix}.variance`)}
                  </th>
                </tr>
                <tr>
                  {columns.map(({ head, testId }) => (
                    <th
                      key={testId}
                      scope="col"
                      className={head === 'hours' ? 'card-planned-figure' : undefined}
                      data-testid={`${testIdPrefix}.${testId}_0`}
                    >
                      {text(`${textPrefix}.${head}`)}
                    </th>
                  ))}
                </tr>
              </thead>
              <tbody>
                {days.map((day) => (
                  <PlannedDay
                    key={day.ApplyToDate}
                    day={day}
                    plannedShifts={plannedByDay[dayIn(day.ApplyToDate)] ?? []}
                    stage={stage}
                  />
                ))}
              </tbody>
            </table>
          </div>
        );
      }}
    </QelLoad>
  );
});

const plannedShiftsLoad = ({ context: { account, person }, details: { period } }: CardStage) =>
  loadOnce(async () => {
    const request = {
      RangeStartDate: dayStartWallClock(period.from),
      RangeEndDate: dayEndWallClock(period.to),
      EmployeeUserIDList: [person.UserID],
    };
    const { WorkerScheduleList } = await account.call(
      'ADMIN.SCHEDULE.SCHEDULEINFO.GET_WORKER_SCHEDULE',
      request,
    );
    return sortBy(rowsWithTimes(WorkerScheduleList), ['StartDateTime']);
  });

interface PlannedDayProps {
  day: TimeCardDay;
  plannedShifts: readonly ScheduleShift[];
  stage: CardStage;
}

const secondsOf = ({ ShiftSeconds, UnpaidSeconds }: ScheduleShift) =>
  orNaN(ShiftSeconds) - orNaN(UnpaidSeconds);

/** Returns the day's totals, and the difference from the plan. */
function comparison({ day, plannedShifts, stage: { preference } }: PlannedDayProps) {
  const worked = workedStretches(day.TimeCardShiftDetails);
  const types = [...new Set(day.TimeCardShiftDetails.map(({ TypeName }) => TypeName))];
  const variance = sumBy(worked, (one) => one.seconds) - sumBy(plannedShifts, secondsOf);
  // Future days have no difference, as their hours can't be worked yet.
  const isComparable =
    types.length > 0 || (plannedShifts.length > 0 && dayIn(day.ApplyToDate) < today());
  return { worked, types, variance: isComparable ? displayDuration(variance, preference) : '—' };
}

function PlannedRow(props: PlannedDayProps) {
  const text = useText<Key>();
  const dates = useDates();
  const { day, plannedShifts, stage } = props;
  const { worked, variance } = comparison(props);
  const time = (at: WallClock | null) => (at ? displayTime(at, stage.preference) : '…');
  const times = (stretches: readonly Pick<Stretch, 'start' | 'end'>[]) =>
    stretches.map(({ start, end }) => `${time(start)} – ${time(end)}`).join(', ') || '—';
  return (
    <QelRow>
      <span className="card-planned-day">
        <strong>{dates.day(dayIn(day.ApplyToDate), 'shortWeekday')}</strong>
        <small>
          {text(`${textPrefix}.scheduled`)}:{' '}
          {times(plannedShifts.map((one) => ({ start: one.StartDateTime, end: one.EndDateTime })))}
        </small>
        <small>
          {text(`${textPrefix}.actual`)}: {times(worked)}
        </small>
      </span>
      <span>
        <span className="sr-only">{text(`${textPrefix}.variance`)}: </span>
        {variance}
      </span>
    </QelRow>
  );
}

function PlannedDay(props: PlannedDayProps) {
  const dates = useDates();
  const { day, plannedShifts, stage } = props;
  const { preference } = stage;
  const { worked, types, variance } = comparison(props);
  const time = (at: WallClock | null) => (at ? displayTime(at, preference) : '—');
  return (
    <tr>
      <th scope="row">{dates.day(dayIn(day.ApplyToDate), 'shortWeekday')}</th>
      <td>{types.join(', ') || '—'}</td>
      <td>{lines(plannedShifts.map((one) => time(one.StartDateTime)))}</td>
      <td>{lines(plannedShifts.map((one) => time(one.EndDateTime)))}</td>
      <td className="card-planned-figure">
        {lines(plannedShifts.map((one) => displayDuration(secondsOf(one), preference)))}
      </td>
      <td>{lines(worked.map((one) => time(one.start)))}</td>
      <td>{lines(worked.map((one) => time(one.end)))}</td>
      <td className="card-planned-figure">
        {lines(worked.map((one) => displayDuration(one.seconds, preference)))}
      </td>
      <td className="card-planned-figure">{variance}</td>
    </tr>
  );
}

function lines(texts: readonly string[]): ReactNode {
  if (texts.length === 0) return '—';
  return texts.map((text, index) => (
    <span key={index} className="card-fact-line">
      {text}
    </span>
  ));
}
