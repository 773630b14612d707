import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';

const sandbox = sandboxPerTest('group');
/** A company without free credits. */
const caid = 'A10121';
const ask = (address: string, sent?: object) => sandbox.ask('group', address, sent);
const buy = (order: object = {}) =>
  ask(`POST /compbenchmark-rem/credits/caid/${caid}/purchase`, {
    quantity: 5,
    expectedPrice: 249.95,
    ...order,
  });
const use = (visierJobId = 'B101') =>
  ask(`POST /compbenchmark-rem/credits/caid/${caid}/consume`, {
    caid,
    visierJobId,
    visierJobTitle: 'Shop manager',
  });
const creditsIn = async (answer: Response) => {
  expect(answer.status).toBe(200);
  return (await answer.json()).content;
};
const accept = () => ask(`PUT /compbenchmark-rem/terms/caid/${caid}`, { id: 3 });

test('A repeated purchase request buys credits only once, and each job uses only one credit', async () => {
  expect((await buy()).status).toBe(400);
  await accept();

  expect((await use()).status).toBe(409);
  expect((await buy({ quantity: 4 })).status).toBe(400);
  for (const requestId of ['one', 'one']) await buy({ requestId });
  expect(await creditsIn(await use())).toEqual({
    freeCreditsAvailable: 0,
    paidCreditsAvailable: 4,
  });
  expect(await creditsIn(await use())).toEqual({
    freeCreditsAvailable: 0,
    paidCreditsAvailable: 4,
  });
  expect((await use('B999')).status).toBe(400);
});
