import { inject } from '@vandrel/framework/injector';
import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { BenchmarkAccounts } from './benchmarks-service';

const caid = 'A10121';
const job = { jobId: 'B101', jobName: 'Shop manager' };

test('a job that took the last credit, though nobody could tell, needs no other one', async () => {
  const { conditions, world, sent, holdNextAnswer, loseNextAnswer } = signIn('group');
  const book = world.book('benchmarks', caid);
  book.hasAcknowledgements = true;
  book.purchases.push({ quantity: 1 });
  const accounts = inject(BenchmarkAccounts);
  loseNextAnswer('/consume');
  const letGo = holdNextAnswer('/consume');
  const using = accounts.use(caid, job);
  await vi.waitFor(() => expect(sent('/consume')).toHaveLength(1));
  conditions.add({ address: '/credits/', status: 500 });
  letGo();
  await expect(using).rejects.toThrow();
  conditions.clear();

  expect(await accounts.balance(caid)).toBe(0);
  expect(await accounts.use(caid, job)).toBe(0);
});
