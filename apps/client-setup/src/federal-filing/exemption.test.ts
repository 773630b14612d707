import { signIn } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { exemptReasonOf, keysIn } from './exemption';

test.each([
  [' US-1, ,US-2 ', ['US-1', 'US-2']],
  [['US-1'], ['US-1']],
  [undefined, []],
])('the keys of the federal taxes: %j', (keys, expected) => {
  expect(keysIn(keys)).toEqual(expected);
});

test('the taxes may come as contracts', async () => {
  const { user, conditions } = signIn('owner');
  const contract = (fields: object) => ({ ns: 'Tax', attrs: Object.entries(fields).map(([name, value]) => ({ name, value })) });
  const federalUnemployment = contract({ exemptReasonDescription: 'Tribe' });
  const taxInfoGroup = contract({ federalTaxInfoGroup: contract({ federalUnemployment }) });
  const taxSummaryGroupList = [contract({ summaryName: 'Ohio' }), contract({ summaryName: 'US federal', pkList: 'US-1' })];
  conditions.add({ address: '/loadClientTaxSummaryData', body: { taxSummaryGroupList } });
  conditions.add({ address: '/loadClientTaxDetailData', body: { taxInfoGroup } });
  expect(await exemptReasonOf(user.clients[0]!.caid)).toBe('Tribe');
});
