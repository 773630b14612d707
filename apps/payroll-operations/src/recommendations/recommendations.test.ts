import { provide } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { fetchRecommendedActivities } from './recommendations-service';

test('Recommendations follow from the company’s missing data and pending payrolls', async () => {
  const { world, user } = signInToSandbox('admin');
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  const [bakery] = user.clients;
  const { health, payPeriods } = world.book('payroll', 'A10071');
  const recommended = async () => {
    const outlets = await fetchRecommendedActivities(bakery!);
    return outlets.map(({ contents }) =>
      contents!.map(({ activity, metadata }) => [activity, ...metadata!.localizedMessageParams!]),
    );
  };
  const bank = ['BANK_CHANGES', 1, 'Mateo Moreno'];
  const number = ['MISSING_SSN', 1, 'Hana Quispe'];
  const payroll = ['RUN_PAYROLL', 0];
  expect(await recommended()).toEqual([[bank], [number]]);

  const next = payPeriods.find(({ payPeriodStatusType: { id } }) => id === 'INITIAL')!;
  world.setClock(new Date(new Date(next.submitDateTime).getTime() - 3_600_000));
  expect(await recommended()).toEqual([[bank], [payroll, number]]);
  health.decide(
    health.bankChanges[0]!.changeRequestId,
    'APPROVE',
    world.users.find(({ username }) => username === 'admin')!,
  );
  expect(await recommended()).toEqual([[number], [payroll]]);
});
