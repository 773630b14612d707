import { provide } from '@vandrel/framework/injector';
import { BetaEligibilitySwitchService } from '@vandrel/framework/switches';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { subHours } from 'date-fns';
import { expect, test } from 'vitest';
import { fetchRecommendedActivities } from './recommendations-service';

test('Recommendations follow from the company’s missing data and pending payrolls', async () => {
  const { world, user } = signInToSandbox('admin');
  provide(BetaEligibilitySwitchService, { isBetaEligibilityTruthyOnClients: async () => true });
  const [bakery] = user.clients;
  const { health, payPeriods } = world.book('payroll', 'A10071');
  /** Returns the recommendations of each place on the dashboard, with the values of their texts. */
  const recommended = async () => {
    const outlets = await fetchRecommendedActivities(bakery!);
    return outlets.map(({ contents }) =>
      contents!.map(({ activity, metadata }) => [activity, ...metadata!.localizedMessageParams!]),
    );
  };
  const reviewBankChange = ['BANK_CHANGES', 1, 'Mateo Moreno'];
  const addNumber = ['MISSING_SSN', 1, 'Hana Quispe'];
  const runPayroll = ['RUN_PAYROLL', 0];
  expect(await recommended()).toEqual([[reviewBankChange], [addNumber]]);

  const next = payPeriods.find(({ payPeriodStatusType: { id } }) => id === 'INITIAL')!;
  const hourBeforeDeadline = subHours(next.submitDateTime, 1);
  world.setClock(hourBeforeDeadline);
  expect(await recommended()).toEqual([[reviewBankChange], [runPayroll, addNumber]]);
  health.decide(
    health.bankChanges[0]!.changeRequestId,
    'APPROVE',
    world.users.find(({ username }) => username === 'admin')!,
  );
  expect(await recommended()).toEqual([[addNumber], [runPayroll]]);
});
