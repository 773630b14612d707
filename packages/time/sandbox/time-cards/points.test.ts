import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { signIn } from '../../src/for-tests/for-tests';
import { userIdOf } from '../schedules/usual';
import { midnight } from '../wall-clock';

function open(username: string) {
  const { world, company } = signIn(username);
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const UserID = userIdOf(
    world.book('time', company.caid).people.find(({ lastName }) => lastName === 'Dubois')!,
  );
  const list = async (FromDate = '2026-02-22', ToDate = '2026-03-14') =>
    (
      await account.call('ADMIN.TIMECARD.GET_POINTS', {
        UserID,
        FromDate: midnight(FromDate),
        ToDate: midnight(ToDate),
      })
    ).PointsTrackingDataList;
  const historyOf = async (PointsTrackingDataID: number) =>
    (await account.call('ADMIN.TIMECARD.GET_POINTS_HISTORY', { UserID, PointsTrackingDataID }))
      .PointsTrackingHistory;
  return { account, UserID, list, historyOf };
}

test('Points for a late arrival can be excused and restored, and the history shows both', async () => {
  const { account, list, historyOf } = open('admin');
  const late = async () =>
    (await list())!.find(({ Exceptions }) => Exceptions?.[0]?.ExceptionMessage === 'Late in')!;
  const { PointsTrackingDataID, ActualPoints } = await late();
  const excuse = (IsExcused: boolean, Note: string) =>
    account.call('EXCUSE_UNEXCUSE_POINTS', { PointsTrackingDataID, IsExcused, Note });
  await excuse(true, 'The bus was late');
  expect(await late()).toMatchObject({
    Points: 0,
    ActualPoints,
    IsExcused: true,
    Note: 'The bus was late',
  });
  await excuse(false, '');
  expect((await late()).Points).toBe(ActualPoints);
  expect(
    (await historyOf(PointsTrackingDataID))!.map(({ ActionType, AuditData }) => [
      ActionType,
      AuditData!.DataAfterAction!.Points,
    ]),
  ).toEqual([
    ['UPDATE', ActualPoints],
    ['UPDATE', 0],
    ['INSERT', ActualPoints],
  ]);
});

test('Points can be added and deleted by hand, but not on a closed day', async () => {
  const { account, UserID, list } = open('admin');
  const before = await list();
  const add = (day: string, PointsTrackingRuleID: number) =>
    account.call('ADD_UPDATE_POINTS', {
      PointsTrackingDataID: 0,
      Points: 9,
      UserID,
      ApplyToDate: midnight(day),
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
  const [added, notice, ...others] = (await list())!.slice(before!.length);
  expect(added!.PointsSource).toBe('MANUAL_ENTRY');
  expect(added!.RuleName).toBe('Conduct');
  expect(notice!.IsNotificationRecord).toBe(true);
  expect(others).toEqual([]);
  await account.call('DELETE_POINTS', { PointsTrackingDataID: added!.PointsTrackingDataID });
  expect(await list()).toEqual(before);
});

test('An acknowledged exception can be reopened and acknowledged again', async () => {
  const { account, UserID, list } = open('supervisor');
  const exceptionOf = async () => (await list())!.flatMap(({ Exceptions }) => Exceptions ?? [])[0];
  const first = await exceptionOf().catch(() => undefined);
  expect(first).toBeDefined();
  const acknowledge = (IsAcknowledge: boolean) =>
    account.call('UPDATE_EXCEPTION_ACKNOWLEDGEMENT', {
      UserID,
      IsAcknowledge,
      TimeSlicePostExceptionDetailIDs: [first!.TimeSlicePostExceptionDetailID],
    });
  await acknowledge(false);
  expect((await exceptionOf())!.IsAcknowledged).toBe(false);
  await acknowledge(true);
  expect((await exceptionOf())!.IsAcknowledged).toBe(true);
});
