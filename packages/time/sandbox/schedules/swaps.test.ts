import { expect, test } from 'vitest';
import { timeAccount } from '../../src/account/account';
import { dayStartWallClock } from '../../src/clock/clock';
import { signIn } from '../../src/for-tests/for-tests';
import { usualWorkDetails } from './planned-shift';
import { swapsOf } from './swaps';

test('Offering a shift early needs no approval, offering it late does, and a started shift can’t be offered', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-13T09:00:00-04:00');
  const account = timeAccount(company);
  const tasks = () =>
    swapsOf(world.book('time', 'A10071')).swapsToDecide.map(({ type, day }) => `${type} ${day}`);
  const shiftOn = async (day: string) => {
    const params = {
      StartDate: dayStartWallClock(day),
      EndDate: dayStartWallClock(day),
      LoadLaborLevelHierarchyData: true,
    };
    return (await account.rows('EMPLOYEE.SCHEDULEDETAIL.GET_EMPLOYEE_SCHEDULE_DETAIL', params))[0]!
      .ScheduleID;
  };
  const ScheduleIdList = await Promise.all(['2026-03-13', '2026-03-17', '2026-03-24'].map(shiftOn));
  const tasksBefore = tasks();

  const value = await account.rows('EMPLOYEE.SCHEDULE.SHIFT_SWAP.POST_SCHEDULED_SHIFTS', {
    ScheduleIdList,
    EmployeeNote: '',
  });
  expect(
    value.map(({ IsOperationSuccess, IsAutoApproved }) => [IsOperationSuccess, IsAutoApproved]),
  ).toEqual([
    [false, false],
    [true, false],
    [true, true],
  ]);
  expect(tasks().filter((task) => !tasksBefore.includes(task))).toEqual([
    'ShiftSwapPost 2026-03-17',
  ]);
  await account.call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS', { ScheduleIdList });
  expect(tasks()).toEqual(tasksBefore);
});

test('Employees who requested a shift are notified when it is no longer offered', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-13T09:00:00-04:00');
  const book = world.book('time', 'A10071');
  const { id, requests } = swapsOf(book).swapsToDecide.find(
    ({ type, shift }) => type === 'ShiftSwapPick' && shift?.weid === 'W1000',
  )!;
  await timeAccount(company).call('EMPLOYEE.SCHEDULE.SHIFT_SWAP.CANCEL_POSTED_SHIFTS', {
    ScheduleIdList: [id],
  });
  const requesters = book.people.filter(({ weid }) => requests.some((one) => one.weid === weid));
  expect(world.outbox.map(({ to }) => to)).toEqual(requesters.map(({ email }) => email));
  expect(requesters).toHaveLength(3);
});

test('An open shift is offered again when it is removed from the employee who got it', () => {
  const { world } = signIn('employee');
  world.setClock('2026-03-13T09:00:00-04:00');
  const book = world.book('time', 'A10071');
  const [marisol, luca] = ['Alvarez', 'Haas'].map((name) => book.person(name));
  const swaps = swapsOf(book);
  const sunday = '2026-03-22';
  const isOpen = () => swaps.openShiftsFor(luca!, sunday).length > 0;
  const [openShift] = swaps.openShiftsFor(marisol!, sunday);
  swaps.requestShift(marisol!, { id: openShift!.id, isOpen: true });
  const swap = swaps.swapsToDecide.find(({ day, shift }) => day === sunday && !shift)!;
  swaps.decide(swap, { isApproved: true, newWeid: marisol!.weid });
  const [takenShift] = book.roster.shiftsOn(marisol!, sunday);
  const isOpenWhenTaken = isOpen();
  // The shift then belongs to another employee, and must stay with them.
  const shiftOfColleague = book.roster.change(takenShift!, { weid: book.people[2]!.weid });
  const isOpenAfterHandover = isOpen();
  book.roster.remove(shiftOfColleague);
  expect(isOpenWhenTaken).toBe(false);
  expect(isOpenAfterHandover).toBe(false);
  expect(isOpen()).toBe(true);
});

test('Employees aren’t offered an open shift while they already work', async () => {
  const { world, company } = signIn('employee');
  world.setClock('2026-03-13T09:00:00-04:00');
  const account = timeAccount(company);
  const sunday = '2026-03-22';
  const openShifts = async () =>
    (
      await account.page('Employee.GetOtherEmployeeScheduleDetails', {
        Date: dayStartWallClock(sunday),
      })
    ).rows.filter(({ IsOpenShift }) => IsOpenShift);
  expect(await openShifts()).toHaveLength(1);
  const { roster, people } = world.book('time', 'A10071');
  const { weid } = people.find(({ lastName }) => lastName === 'Alvarez')!;
  roster.add({
    weid,
    start: `${sunday}T04:00:00`,
    end: `${sunday}T12:30:00`,
    segments: [],
    workDetails: usualWorkDetails,
    note: '',
  });
  expect(await openShifts()).toEqual([]);
});
