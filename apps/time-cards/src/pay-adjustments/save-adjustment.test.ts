import { answerDialogsWith } from '@vandrel/sandbox/for-tests';
import { type TimeAccount, timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import {
  LaborLevels,
  readWorkerLevels,
  unitIdOf,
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

type Context = ConstructorParameters<typeof AdjustmentSaver>[0];
const tenMiles = (details: AdjustmentToSave['details']): AdjustmentToSave => ({
  day: '2026-03-09',
  typeId: 1,
  units: 10,
  note: '',
  details,
  copies: [],
});

/** The response to the save is lost, and no other request works until the connection is back. */
async function saveWithoutConnection(copies: string[]) {
  const { person, account, bodiesSentTo, loseNextAnswer } = open();
  let isOffline = false;
  const call: TimeAccount['call'] = async (name, ...rest) => {
    if (name === 'ADDPAYADJUSTMENTDATA') isOffline = true;
    else if (isOffline) throw new Error('No connection');
    return account.call(name, ...rest);
  };
  const context = { account: { call } as TimeAccount, person } as Context;
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  const saver = new AdjustmentSaver(context);
  const adjustment = { ...tenMiles(levels.usualWorkDetails), copies };
  const save = (changes: Partial<AdjustmentToSave> = {}) =>
    saver.save({ ...adjustment, ...changes }, { levels, step });
  loseNextAnswer('ADDPAYADJUSTMENTDATA');
  await expect(save()).rejects.toThrow();
  isOffline = false;
  /** Returns the days and units of the adjustments, such as "09: 10". */
  const savedRows = async () => {
    const { rows } = await readAdjustments({ account, person }, period);
    return rows.map((row) => `${row.PayAdjustmentDate!.slice(8, 10)}: ${row.Unit}`);
  };
  const colleagueCorrects = async (units: number) => {
    const colleague = { account, person } as Context;
    const { rows } = await readAdjustments(colleague, period);
    const saverOfColleague = new AdjustmentSaver(colleague, { row: rows[0] });
    await saverOfColleague.save({ ...adjustment, units }, { levels, step });
  };
  return {
    save,
    savedRows,
    colleagueCorrects,
    sent: () => bodiesSentTo('ADDPAYADJUSTMENTDATA').length,
  };
}

test('A pay adjustment saved without a response isn’t sent again, and days without a copy are listed', async () => {
  const { save, savedRows, sent } = await saveWithoutConnection(['2026-03-10', '2026-02-01']);
  expect(await save()).toEqual({ unsavedDays: [{ day: '2026-02-01' }], isEarlierTry: false });
  expect(await savedRows()).toEqual(['09: 10', '10: 10']);
  expect(sent()).toBe(1);
});

test('A pay adjustment changed after a lost response is saved once, with the latest values', async () => {
  const { save, savedRows } = await saveWithoutConnection([]);
  expect(await save({ units: 12 })).toEqual({ unsavedDays: [], isEarlierTry: false });
  expect(await savedRows()).toEqual(['09: 12']);
});

test('After a lost response and a colleague’s correction, a second pay adjustment needs a confirmation', async () => {
  const { save, savedRows, colleagueCorrects } = await saveWithoutConnection([]);
  await colleagueCorrects(9);
  answerDialogsWith(YesNoMessage.NO);
  await expect(save()).rejects.toThrow();
  expect(await savedRows()).toEqual(['09: 9']);
  answerDialogsWith(YesNoMessage.YES);
  await save();
  expect(await savedRows()).toEqual(['09: 9', '09: 10']);
});

test('A pay adjustment that the browser sends twice is saved once, without a question to the user', async () => {
  const { person, account } = open();
  const call = async (...args: Parameters<TimeAccount['call']>) => {
    const [operation, params] = args;
    if (operation === 'ADDPAYADJUSTMENTDATA') await account.call(operation, params as never);
    return account.call(...args);
  };
  const context = { account: { call }, person } as unknown as Context;
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  const result = await new AdjustmentSaver(context).save(tenMiles(levels.usualWorkDetails), {
    levels,
    step,
  });
  expect(result).toEqual({ unsavedDays: [], isEarlierTry: false });
  const { rows } = await readAdjustments({ account, person }, period);
  expect(rows).toHaveLength(1);
});

test('Changing a repeated pay adjustment after a lost response reports that the first attempt was saved', async () => {
  const { save, savedRows, sent } = await saveWithoutConnection(['2026-03-10']);
  expect(await save({ units: 12 })).toMatchObject({ isEarlierTry: true });
  expect(await savedRows()).toEqual(['09: 10', '10: 10']);
  expect(sent()).toBe(1);
});

/** Changes an existing adjustment on March 9. */
async function change(
  changes: Partial<AdjustmentToSave>,
  { failWith }: { failWith?: number } = {},
) {
  const { person, account, bodiesSentTo, conditions } = open();
  const context = { account, person } as Context;
  const levels = await readWorkerLevels(account, person.UserID, '2026-03-09');
  await new AdjustmentSaver(context).save(tenMiles(levels.usualWorkDetails), { levels, step });
  const { rows } = await readAdjustments(context, period);
  const row = rows[0]!;
  if (failWith)
    conditions.add({ address: 'UPDATEPAYADJUSTMENTDATAV2', status: failWith, times: 1 });
  const noDepartments = new LaborLevels([], []);
  const savePromise = new AdjustmentSaver(context, { row }).save(
    { ...tenMiles(workDetailsOfAdjustment(row)), ...changes },
    { levels: noDepartments, step },
  );
  return { saved: savePromise, row, bodiesSentTo };
}

test('A failed move of a pay adjustment to another day isn’t reported as saved', async () => {
  const { saved } = await change({ day: '2026-03-10' }, { failWith: 500 });
  await expect(saved).rejects.toThrow();
});

test('A pay adjustment keeps its department when edited, even one that can’t be selected anymore', async () => {
  const { saved, row, bodiesSentTo } = await change({ note: 'To Columbus' });
  await saved;
  expect(row.SelectedOrgID).toBeGreaterThan(0);
  const [request] = bodiesSentTo('UPDATEPAYADJUSTMENTDATAV2');
  expect(unitIdOf(request.PayAdjustmentDataModel)).toBe(row.SelectedOrgID);
});
