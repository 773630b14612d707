import { dates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { PointsTrackingAuditEntry, PointsTrackingRecord } from '@vandrel/time/points';
import { showChanges } from '../person-records/changes-dialog';
import type { OpenPersonRecords } from '../person-records/person-records';
import { sourceNameOf } from './points';
import { pointsTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.card.points';

export function showPointsHistory(
  { account, preference, person: { UserID } }: OpenPersonRecords,
  row: PointsTrackingRecord,
): void {
  const { PointsTrackingDataID } = row;
  showChanges<PointsTrackingAuditEntry>({
    title: [row.RuleName, dates.day(dayIn(row.ApplyToDate), 'shortWeekday')]
      .filter(Boolean)
      .join(', '),
    load: async () => {
      const request = { UserID, PointsTrackingDataID };
      const answer = await account.call('ADMIN.TIMECARD.GET_POINTS_HISTORY', request);
      return answer.PointsTrackingHistory ?? [];
    },
    kindOf: ({ ActionType }) => (ActionType === 'INSERT' ? 'added' : 'edited'),
    draw: (entry) => <PointsChange entry={entry} />,
    preference,
    testId: ids.history,
  });
}

/** Shows one change. If the service sends the earlier values, only the differences appear. */
function PointsChange({ entry: { AuditData } }: { entry: PointsTrackingAuditEntry }) {
  const text = useText<Key>();
  const { DataBeforeAction: before, DataAfterAction: after = {} } = AuditData ?? {};
  const changeOf = (valueIn: (data: typeof after) => string | undefined) => {
    const valueBefore = before && valueIn(before);
    const valueAfter = valueIn(after);
    if (valueBefore === undefined || valueBefore === null) return valueAfter;
    return valueBefore !== valueAfter && `${valueBefore || '–'} → ${valueAfter || '–'}`;
  };
  const pointsText = ({ Points, IsExcused, PointsSource }: typeof after) => {
    if (IsExcused) return `${Points ?? ''} ${text(`${textPrefix}.excused`)}`;
    if (PointsSource === 'EXCEPTION') return `${Points ?? ''} ${text(`${textPrefix}.unexcused`)}`;
    return `${Points ?? ''}`;
  };
  return (
    <Facts>
      <Fact label={`${textPrefix}.day`}>
        {changeOf((one) => dates.day(dayIn(one.ApplyToDate), 'shortWeekday'))}
      </Fact>
      <Fact label={`${textPrefix}.rule`}>{changeOf((one) => one.RuleName)}</Fact>
      <Fact label={`${textPrefix}.points`}>{changeOf(pointsText)}</Fact>
      <Fact label={`${textPrefix}.note`}>{changeOf((one) => one.Note)}</Fact>
      <Fact label={`${textPrefix}.source`}>{!before && sourceNameOf(after)}</Fact>
    </Facts>
  );
}
