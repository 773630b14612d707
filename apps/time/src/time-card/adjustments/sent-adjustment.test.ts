import { BigDecimal } from '@vandrel/framework/big-decimal';
import { timeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { signIn } from '@vandrel/time/for-tests';
import { orgDetailsOf } from '@vandrel/time/labor-levels';
import { expect, test } from 'vitest';
import {
  changeAdjustment,
  newAdjustmentSave,
  readAdjustments,
  readCurrentAdjustment,
} from './sent-adjustment';

const save = 'SAVE_PAY_ADJUSTMENT_DATA';
const day = '2026-03-12T00:00:00';
const mileage = 1;
const tools = 2;
const drivers = 112;

function openAdjustments() {
  const { world, company, ...session } = signIn('employee');
  world.setClock('2026-03-12T15:00:00-04:00');
  const account = timeAccount(company);
  const enter = (PayAdjustmentID: number, units: number) => ({
    ...orgDetailsOf({}),
    JCDetailID: 0,
    LDDetailID: 0,
    PayAdjustmentID,
    PayAdjustmentDate: day,
    Unit: new BigDecimal(units),
    Notes: '',
  });
  const readStored = async () => {
    const value = await account.rows('EMPLOYEE.PAYADJUSTMENTDATA.GET_PAY_ADJUSTMENT_DATA', {
      StartDate: day,
      EndDate: day,
    });
    return value.map((one) => [one.PayAdjustmentID, one.Unit]);
  };
  return { ...session, account, enter, stored: readStored };
}

test('A pay adjustment is saved once even if the response is lost and the check afterwards fails', async () => {
  const { account, enter, stored, conditions, holdNextAnswer, loseNextAnswer, bodiesSentTo } =
    openAdjustments();
  await newAdjustmentSave(account).save(enter(mileage, 5));
  loseNextAnswer(save);
  await newAdjustmentSave(account).save(enter(mileage, 5));

  const releaseAnswer = holdNextAnswer(save);
  loseNextAnswer(save);
  const entry = newAdjustmentSave(account);
  const lostSave = entry.save(enter(mileage, 10));
  await expect.poll(() => bodiesSentTo(save)).toHaveLength(3);
  conditions.add({ address: 'GET_PAY_ADJUSTMENT_DATA', status: 503, times: 1 });
  releaseAnswer();
  await expect(lostSave).rejects.toThrow();
  await entry.save(enter(mileage, 12));
  expect(await stored()).toEqual([
    [mileage, 5],
    [mileage, 5],
    [mileage, 12],
  ]);
});

test('A pay adjustment whose first request arrives after the retry is saved once', async () => {
  const { account, enter, stored, fetch } = openAdjustments();
  const answer = fetch.getMockImplementation()!;
  let sendLostRequest: (() => Promise<unknown>) | undefined;
  fetch.mockImplementation(async (...request) => {
    if (sendLostRequest || !`${request[0]}`.includes(save)) return answer(...request);
    sendLostRequest = () => answer(...request);
    throw new TypeError('Failed to fetch');
  });
  const entry = newAdjustmentSave(account);
  await expect(entry.save(enter(tools, 35))).rejects.toThrow();
  await entry.save(enter(tools, 35));
  await sendLostRequest!();
  expect(await stored()).toEqual([[tools, 35]]);
});

test('A pay adjustment from another window is neither mistaken for this one nor overwritten', async () => {
  const { account, enter, stored, conditions } = openAdjustments();
  const first = newAdjustmentSave(account);
  const second = newAdjustmentSave(account);
  conditions.add({ address: save, status: 503, times: 1 });
  await expect(first.save(enter(mileage, 10))).rejects.toThrow();
  await second.save(enter(tools, 55));
  await first.save(enter(mileage, 10));
  expect(await stored()).toEqual([
    [tools, 55],
    [mileage, 10],
  ]);
});

test('A changed department isn’t reported as saved if the request never arrived', async () => {
  const { account, enter, conditions, loseNextAnswer } = openAdjustments();
  await newAdjustmentSave(account).save(enter(mileage, 5));
  const [entered] = await readAdjustments(account, { start: dayIn(day), end: dayIn(day) });
  const change = { ...enter(mileage, 5), LLDetailID1: drivers };
  conditions.add({ address: save, status: 503, times: 1 });
  await expect(changeAdjustment(account, entered!.PayAdjustmentDataID, change)).rejects.toThrow();
  loseNextAnswer(save, 503);
  await changeAdjustment(account, entered!.PayAdjustmentDataID, change);
});

test('A pay adjustment that a manager has moved to another period is found there', async () => {
  const { account, enter } = openAdjustments();
  await newAdjustmentSave(account).save(enter(mileage, 5));
  const [storedAdjustment] = await readAdjustments(account, { start: dayIn(day), end: dayIn(day) });
  const currentAdjustment = await readCurrentAdjustment(account, {
    ...storedAdjustment!,
    PayAdjustmentDate: '2026-02-17T00:00:00',
  });
  expect(dayIn(currentAdjustment?.PayAdjustmentDate)).toBe(dayIn(day));
});
