import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { ToastFactory } from '@vandrel/framework/toasts';
import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { Points, PointsEditor, type PointsEntry, sourceNameOf } from './points';

async function open(period = { from: '2026-03-09', to: '2026-03-12' }) {
  const page = signIn('admin');
  const showSimpleToast = vi.fn();
  provide(ToastFactory, { showSimpleToast });
  answerDialogsWith();
  const { world, company } = page;
  world.setClock('2026-03-12T15:00:00-04:00');
  const book = world.book('time', company.caid);
  const person = book.nameOf(book.person('Dubois'));
  const points = new Points({ edit: true, isNoteRequired: false });
  const context = {
    account: timeAccount(company),
    person,
    period,
    lockOn: () => undefined,
    onChange: async () => undefined,
  };
  points.show(context as never);
  await points.list.reload();
  /** Enters points by hand for March 11. */
  const enter = async (entry: Partial<PointsEntry>, record = manualRecord()) => {
    const editor = new PointsEditor(points, record);
    await editor.rules.clearAndLoad('2026-03-11');
    editor.edit.change(entry);
    await editor.edit.save();
  };
  const manualRecord = () =>
    points.rows.find(({ PointsSource }) => PointsSource === 'MANUAL_ENTRY');
  return { ...page, points, enter, manualRecord, toasts: showSimpleToast.mock.calls };
}
const entry = { day: '2026-03-11', rule: '1', points: '2', note: 'Left early' };

test('New points are saved once even if the response is lost', async () => {
  const { points, enter, loseNextAnswer } = await open();
  loseNextAnswer('ADD_UPDATE_POINTS');
  await enter(entry);
  expect(points.rows.filter(({ Note }) => Note === entry.note)).toHaveLength(1);
});

test('Changing only the rule group of points is reported as saved only after it was saved', async () => {
  const { enter, manualRecord, toasts, conditions } = await open();
  await enter(entry);
  conditions.add({ address: 'ADD_UPDATE_POINTS', status: 500, times: 1 });
  await enter({ rule: '2' });
  expect(manualRecord()!.RuleName).toBe('Attendance');
  expect(toasts).toHaveLength(1);
});

test('Excused points stay excused when a note is added', async () => {
  const { points, enter, manualRecord } = await open();
  await enter(entry);
  await points.excuse(manualRecord()!, { isExcused: true, note: '' });
  await enter({ note: 'Doctor' });
  expect(manualRecord()).toMatchObject({ Points: 0, ActualPoints: 2, Note: 'Doctor' });
});

test('Adding a note to points keeps what a colleague has changed', async () => {
  const { enter, manualRecord } = await open();
  await enter(entry);
  const seenRecord = manualRecord();
  await enter({ rule: '2', points: '3' });
  await enter({ note: 'Doctor' }, seenRecord);
  expect(manualRecord()).toMatchObject({ Points: 3, RuleName: 'Punctuality', Note: 'Doctor' });
});

test('Adding a note to points that a colleague has moved to another period doesn’t move them back', async () => {
  const { enter, manualRecord, bodiesSentTo } = await open({
    from: '2026-03-09',
    to: '2026-06-08',
  });
  await enter(entry);
  const seenRecord = manualRecord()!;
  await enter({ day: '2026-03-03', rule: '1' });
  expect(manualRecord()).toBeUndefined();
  await enter({ note: 'Doctor' }, seenRecord);
  expect(manualRecord()).toBeUndefined();
  expect(bodiesSentTo('ADD_UPDATE_POINTS').at(-1)).toMatchObject({
    ApplyToDate: expect.stringContaining('2026-03-03'),
    Note: 'Doctor',
  });
});

test('Points that a colleague has changed aren’t deleted before the user sees the change', async () => {
  const { points, enter, manualRecord } = await open();
  await enter(entry);
  const seenRecord = manualRecord()!;
  await enter({ points: '5' });
  await points.deleting.run(seenRecord);
  expect(manualRecord()).toMatchObject({ ActualPoints: 5 });
  await points.deleting.run(manualRecord()!);
  expect(manualRecord()).toBeUndefined();
});

test('Points from an unknown source show a dash instead of its code', () => {
  provide(LocaleService, { has: (key) => key.endsWith('.MANUAL_ENTRY'), text: () => 'By hand' });
  expect(sourceNameOf({ PointsSource: 'MANUAL_ENTRY' })).toBe('By hand');
  expect(sourceNameOf({ PointsSource: 'IMPORT' as never })).toBe('–');
});
