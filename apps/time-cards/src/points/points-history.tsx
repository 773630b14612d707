import { dates } from '@vandrel/framework/kit/dates';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { dayIn } from '@vandrel/time/clock';
import type { PointsTrackingAuditEntry, PointsTrackingRecord } from '@vandrel/time/points';
import { showChanges } from '../person-records/changes-dialog';
import type { OpenPersonRecords } from '../person-records/person-records';
import { sourceOf } from './points';
import { pointsTestIds as ids } from './test-ids';
import type { Key } from './texts/en';

const idPrefix = 'vandrel.app.time.card.points';

export function showPointsHistory(
  { account, preference, person: { UserID } }: OpenPersonRecords,
  row: PointsTrackingRecord,
): void {
  const { PointsTrackingDataID } = row;
  showChanges<PointsTrackingAuditEntry>({
    title: [row.RuleName, dates.day(dayIn(row.ApplyToDate), 'shortWeekday')]
      .filter(Boolean)
      .join(', '),
    load: async () =>
      (await account.call('ADMIN.TIMECARD.GET_POINTS_HISTORY', { UserID, PointsTrackingDataID }))
        .PointsTrackingHistory ?? [],
    kindOf: ({ ActionType }) => (ActionType === 'INSERT' ? 'added' : 'edited'),
    draw: (entry) => <AsItWas entry={entry} />,
    preference,
    testId: ids.history,
  });
}

/** Shows one change. If the service sends the earlier values, only the differences appear. */
function AsItWas({ entry: { AuditData } }: { entry: PointsTrackingAuditEntry }) {
  const text = useText<Key>();
  const { DataBeforeAction: before, DataAfterAction: after = {} } = AuditData ?? {};
  const sides = (told: (one: typeof after) => string | undefined) => {
    const former = before && told(before);
    const now = told(after);
    if (former === undefined || former === null) return now;
    return former !== now && `${former || '–'} → ${now || '–'}`;
  };
  const points = (one: typeof after) =>
    [
      one.Points,
      one.IsExcused
        ? text(`${idPrefix}.excused`)
        : one.PointsSource === 'EXCEPTION' && text(`${idPrefix}.unexcused`),
    ]
      .filter((part) => part !== false)
      .join(' ');
  return (
    <Facts>
      <Fact label={`${idPrefix}.day`}>
        {sides((one) => dates.day(dayIn(one.ApplyToDate), 'shortWeekday'))}
      </Fact>
      <Fact label={`${idPrefix}.rule`}>{sides((one) => one.RuleName)}</Fact>
      <Fact label={`${idPrefix}.points`}>{sides(points)}</Fact>
      <Fact label={`${idPrefix}.note`}>{sides((one) => one.Note)}</Fact>
      <Fact label={`${idPrefix}.source`}>{!before && sourceOf(after)}</Fact>
    </Facts>
  );
}
