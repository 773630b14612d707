import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { signIn } from '../../src/for-tests/for-tests';
import { userIdOf } from '../schedules/usual';
import { midnightWallClock } from '../wall-clock';

function open(username: string) {
  const { world, company } = signIn(username);
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const book = world.book('time', company.caid);
  const UserID = userIdOf(book.person('Dubois'));
  const list = async () => {
    const { PointsTrackingDataList } = await account.call('ADMIN.TIMECARD.GET_POINTS', {
      UserID,
      FromDate: '2026-02-22T00:00:00',
      ToDate: '2026-03-14T00:00:00',
    });
    return PointsTrackingDataList!;
  };
  return { account, UserID, list };
}

test('Points for a late arrival can be excused and restored, and the history shows both', async () => {
  const { account, UserID, list } = open('admin');
  const findLateArrival = async () => {
    const points = await list();
    return points.find(({ Exceptions }) => Exceptions?.[0]?.ExceptionMessage === 'Late in')!;
  };
  const { PointsTrackingDataID, ActualPoints } = await findLateArrival();
  await account.call('EXCUSE_UNEXCUSE_POINTS', {
    PointsTrackingDataID,
    IsExcused: true,
    Note: 'The bus was late',
  });
  expect(await findLateArrival()).toMatchObject({
    Points: 0,
    ActualPoints,
    IsExcused: true,
    Note: 'The bus was late',
  });
  await account.call('EXCUSE_UNEXCUSE_POINTS', {
    PointsTrackingDataID,
    IsExcused: false,
    Note: '',
  });
  const restoredPoints = await findLateArrival();
  expect(restoredPoints.Points).toBe(ActualPoints);

  const { PointsTrackingHistory } = await account.call('ADMIN.TIMECARD.GET_POINTS_HISTORY', {
    UserID,
    PointsTrackingDataID,
  });
  expect(PointsTrackingHistory).toMatchObject([
    { ActionType: 'UPDATE', AuditData: { DataAfterAction: { Points: ActualPoints } } },
    { ActionType: 'UPDATE', AuditData: { DataAfterAction: { Points: 0 } } },
    { ActionType: 'INSERT', AuditData: { DataAfterAction: { Points: ActualPoints } } },
  ]);
});

test('Points can be added and deleted by hand, but not on a closed day', async () => {
  const { account, UserID, list } = open('admin');
  const pointsBefore = await list();
  const add = (day: string, PointsTrackingRuleID: number) =>
    account.call('ADD_UPDATE_POINTS', {
      PointsTrackingDataID: 0,
      Points: 9,
      UserID,
      ApplyToDate: midnightWallClock(day),
      Note: 'Left early',
      PointsTrackingRuleID,
    });
  await expect(add('2026-02-10', 1)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.stringContaining('closed') }] },
  });
  await expect(add('2026-02-27', 3)).rejects.toMatchObject({
    messageGroup: { messages: [{ messageText: expect.stringContaining('rule') }] },
  });
  await add('2026-03-12', 3);
  const pointsAfter = await list();
  const [addedPoints, notice, ...others] = pointsAfter.slice(pointsBefore.length);
  expect(addedPoints!.PointsSource).toBe('MANUAL_ENTRY');
  expect(addedPoints!.RuleName).toBe('Conduct');
  expect(notice!.IsNotificationRecord).toBe(true);
  expect(others).toEqual([]);
  await account.call('DELETE_POINTS', { PointsTrackingDataID: addedPoints!.PointsTrackingDataID });
  expect(await list()).toEqual(pointsBefore);
});

test('An acknowledged exception can be reopened and acknowledged again', async () => {
  const { account, UserID, list } = open('supervisor');
  const firstException = async () => {
    const points = await list();
    const exceptions = points.flatMap(({ Exceptions }) => Exceptions ?? []);
    return exceptions[0]!;
  };
  const { TimeSlicePostExceptionDetailID } = await firstException();
  const exception = {
    UserID,
    TimeSlicePostExceptionDetailIDs: [TimeSlicePostExceptionDetailID],
  };
  await account.call('UPDATE_EXCEPTION_ACKNOWLEDGEMENT', { ...exception, IsAcknowledge: false });
  expect(await firstException()).toMatchObject({ IsAcknowledged: false });
  await account.call('UPDATE_EXCEPTION_ACKNOWLEDGEMENT', { ...exception, IsAcknowledge: true });
  expect(await firstException()).toMatchObject({ IsAcknowledged: true });
});
