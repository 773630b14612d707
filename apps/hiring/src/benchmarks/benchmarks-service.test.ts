import { inject } from '@vandrel/framework/injector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { BenchmarkCreditService } from './benchmarks-service';

const caid = 'A10121';
const job = { jobId: 'B101', jobName: 'Shop manager' };

test('Credits aren’t bought if their price has changed since it was shown', async () => {
  vi.stubGlobal('navigator', {
    locks: { request: (_name: string, work: () => unknown) => work() },
  });
  const { alter, bodiesSentTo, world } = signInToSandbox('group');
  world.book('benchmarks', caid).hasAcknowledgements = true;
  const accounts = inject(BenchmarkCreditService);
  const shown = await accounts.price(caid);
  alter('/current-credit-price', ({ content }) =>
    Object.assign(content.basePriceInfo, { price: 299.95 }),
  );
  await expect(accounts.buyCredits(caid, shown)).rejects.toThrow();
  expect(bodiesSentTo('/purchase')).toEqual([]);
  await accounts.buyCredits(caid, await accounts.price(caid));
  expect(bodiesSentTo('/purchase')).toHaveLength(1);
});

test('A job doesn’t need another credit if the response to using the last one was lost', async () => {
  const { conditions, world, bodiesSentTo, holdNextAnswer, loseNextAnswer } =
    signInToSandbox('group');
  const book = world.book('benchmarks', caid);
  book.hasAcknowledgements = true;
  book.purchases.push({ quantity: 1 });
  const accounts = inject(BenchmarkCreditService);
  loseNextAnswer('/consume');
  const releaseAnswer = holdNextAnswer('/consume');
  const spending = accounts.spendCredit(caid, job);
  await expect.poll(() => bodiesSentTo('/consume')).toHaveLength(1);
  conditions.add({ address: '/credits/', status: 500 });
  releaseAnswer();
  await expect(spending).rejects.toThrow();
  conditions.clear();

  expect(await accounts.balance(caid)).toBe(0);
  expect(await accounts.spendCredit(caid, job)).toBe(0);
});
