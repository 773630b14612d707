import { sandboxPerTest } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';

const sandbox = sandboxPerTest('group');
/** A company without free credits. */
const caid = 'A10121';
const ask = (address: string, body?: object) => sandbox.ask('group', address, body);
const buy = (order: object = {}) =>
  ask(`POST /compbenchmark-rem/credits/caid/${caid}/purchase`, {
    quantity: 5,
    expectedPrice: 249.95,
    ...order,
  });
const useCredit = (visierJobId = 'B101') =>
  ask(`POST /compbenchmark-rem/credits/caid/${caid}/consume`, {
    caid,
    visierJobId,
    visierJobTitle: 'Shop manager',
  });
const acceptTerms = () => ask(`PUT /compbenchmark-rem/terms/caid/${caid}`, { id: 3 });

test('A repeated purchase request buys credits only once, and each job uses only one credit', async () => {
  await acceptTerms();
  const withoutCredits = await useCredit();
  expect(withoutCredits.status).toBe(409);

  await buy({ requestId: 'one' });
  await buy({ requestId: 'one' });
  const remaining = { freeCreditsAvailable: 0, paidCreditsAvailable: 4 };
  const firstUse = await useCredit();
  expect(await firstUse.json()).toEqual({ content: remaining });
  const secondUse = await useCredit();
  expect(await secondUse.json()).toEqual({ content: remaining });
});

test('Credits aren’t sold before the terms are accepted, in other quantities or for unknown jobs', async () => {
  const beforeTerms = await buy();
  expect(beforeTerms.status).toBe(400);
  await acceptTerms();
  const otherQuantity = await buy({ quantity: 4 });
  expect(otherQuantity.status).toBe(400);
  const unknownJob = await useCredit('B999');
  expect(unknownJob.status).toBe(400);
});
