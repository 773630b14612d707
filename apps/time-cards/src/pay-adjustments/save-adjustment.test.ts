import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import {
  LaborLevels,
  readWorkerLevels,
  unitOf,
  workDetailsOfAdjustment,
} from '@vandrel/time/labor-levels';
import { YesNoMessage } from '@vandrel/time/messages';
import { expect, test } from 'vitest';
import { readAdjustments } from './adjustment-list';
import { AdjustmentSaver, type AdjustmentToSave } from './save-adjustment';

const period = { from: '2026-03-02', to: '2026-03-15' };
const step = { transaction: 'ADMIN_PAY_ADJUSTMENTS_ADD', txid: '1' };

function open() {
  const page = signIn('admin');
  const { world, company } = page;
  world.setClock('2026-03-12T15:00:00-04:00');
  const book = world.book('time', company.caid);
  const person = book.nameOf(book.person('Dubois'));
  return { ...page, person, account: timeAccount(company) };
}

/** The response to the save is lost, and no other request works until the connection is back. */
async function saveInTheDark(copies: string[]) {
  const { person, account, bodiesSentTo, loseNextAnswer } = open();
  let isDark = false;
  const call: TimeAccount['call'] = async (name, ...rest) => {
    if (name === 'ADDPAYADJUSTMENTDATA') isDark = true;
    else if (isDark) throw new Error('No connection');
    return account.call(name, ...rest);
  };
  const context = { account: { call } as TimeAccount, person } as ConstructorParameters<
    typeof AdjustmentSaver
  >[0];
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  const saver = new AdjustmentSaver(context, undefined);
  const what: AdjustmentToSave = {
    day: '2026-03-09',
    typeId: 1,
    units: 10,
    note: '',
    details: levels.usual,
    copies,
  };
  const save = (more: Partial<AdjustmentToSave> = {}) =>
    saver.save({ ...what, ...more }, levels, step, () => undefined);
  loseNextAnswer('ADDPAYADJUSTMENTDATA');
  await expect(save()).rejects.toThrow();
  isDark = false;
  const rows = async () =>
    (await readAdjustments({ account, person }, period)).rows.map(
      (row) => `${row.PayAdjustmentDate!.slice(8, 10)}: ${row.Unit}`,
    );
  /** A colleague corrects the adjustment. */
  const correct = async (units: number) => {
    const colleagues = { account, person } as typeof context;
    const [row] = (await readAdjustments(colleagues, period)).rows;
    await new AdjustmentSaver(colleagues, row).save(
      { ...what, units },
      levels,
      step,
      () => undefined,
    );
  };
  return { save, rows, correct, sent: () => bodiesSentTo('ADDPAYADJUSTMENTDATA').length };
}

test('A pay adjustment saved without a response isn’t sent again, and days without a copy are listed', async () => {
  const { save, rows, sent } = await saveInTheDark(['2026-03-10', '2026-02-01']);
  expect(await save()).toEqual({ unsavedDays: [{ day: '2026-02-01' }], isEarlierTry: false });
  expect(await rows()).toEqual(['09: 10', '10: 10']);
  expect(sent()).toBe(1);
});

test('A pay adjustment changed after a lost response is saved once, with the latest values', async () => {
  const { save, rows } = await saveInTheDark([]);
  expect(await save({ units: 12 })).toEqual({ unsavedDays: [], isEarlierTry: false });
  expect(await rows()).toEqual(['09: 12']);
});

test('After a lost response and a colleague’s correction, a second pay adjustment needs a confirmation', async () => {
  const { save, rows, correct } = await saveInTheDark([]);
  await correct(9);
  for (const [answer, expected] of [
    [YesNoMessage.NO, ['09: 9']],
    [YesNoMessage.YES, ['09: 9', '09: 10']],
  ] as const) {
    answerDialogsWith(answer);
    await save().catch(() => undefined);
    expect(await rows()).toEqual(expected);
  }
});

test('A pay adjustment that the browser sends twice is saved once, without a question to the user', async () => {
  const { person, account } = open();
  const call = async (...asked: Parameters<TimeAccount['call']>) => {
    if (asked[0] === 'ADDPAYADJUSTMENTDATA') await account.call(asked[0], asked[1] as never);
    return account.call(...asked);
  };
  const context = { account: { call }, person } as unknown as ConstructorParameters<
    typeof AdjustmentSaver
  >[0];
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  const what = {
    day: '2026-03-09',
    typeId: 1,
    units: 10,
    note: '',
    details: levels.usual,
    copies: [],
  };
  const saved = new AdjustmentSaver(context, undefined).save(what, levels, step, () => undefined);
  expect(await saved).toEqual({ unsavedDays: [], isEarlierTry: false });
  expect((await readAdjustments({ account, person }, period)).rows).toHaveLength(1);
});

test('Changing a repeated pay adjustment after a lost response reports that the first attempt was saved', async () => {
  const { save, rows, sent } = await saveInTheDark(['2026-03-10']);
  expect(await save({ units: 12 })).toMatchObject({ isEarlierTry: true });
  expect(await rows()).toEqual(['09: 10', '10: 10']);
  expect(sent()).toBe(1);
});

/** Changes an existing adjustment on March 9. */
async function change(more: Partial<AdjustmentToSave>, failure?: number) {
  const { person, account, bodiesSentTo, conditions } = open();
  const context = { account, person } as ConstructorParameters<typeof AdjustmentSaver>[0];
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  const what = {
    day: '2026-03-09',
    typeId: 1,
    units: 10,
    note: '',
    details: levels.usual,
    copies: [],
  };
  await new AdjustmentSaver(context, undefined).save(what, levels, step, () => undefined);
  const row = (await readAdjustments(context, period)).rows[0]!;
  if (failure) conditions.add({ address: 'UPDATEPAYADJUSTMENTDATAV2', status: failure, times: 1 });
  const nowhere = new LaborLevels([], []);
  const saved = new AdjustmentSaver(context, row).save(
    { ...what, details: workDetailsOfAdjustment(row), ...more },
    nowhere,
    step,
    () => undefined,
  );
  return { saved, row, bodiesSentTo };
}

test('A failed move of a pay adjustment to another day isn’t reported as saved', async () => {
  const { saved } = await change({ day: '2026-03-10' }, 500);
  await expect(saved).rejects.toThrow();
});

test('A pay adjustment keeps its department when edited, even one that can’t be selected anymore', async () => {
  const { saved, row, bodiesSentTo } = await change({ note: 'To Columbus' });
  await saved;
  expect(row.SelectedOrgID).toBeGreaterThan(0);
  expect(unitOf(bodiesSentTo('UPDATEPAYADJUSTMENTDATAV2')[0].PayAdjustmentDataModel)).toBe(
    row.SelectedOrgID,
  );
});
