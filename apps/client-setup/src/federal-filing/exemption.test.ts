import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { loadExemptReason } from './exemption';

test('Reads the exemption reason from taxes in the contract format', async () => {
  const { user, conditions } = signInToSandbox('owner');
  const contract = (fields: object) => ({
    ns: 'Tax',
    attrs: Object.entries(fields).map(([name, value]) => ({ name, value })),
  });
  const federalUnemployment = contract({ exemptReasonDescription: 'Tribe' });
  const taxInfoGroup = contract({ federalTaxInfoGroup: contract({ federalUnemployment }) });
  const taxSummaryGroupList = [
    contract({ summaryName: 'Ohio' }),
    contract({ summaryName: 'US federal', pkList: 'US-1' }),
  ];
  conditions.add({ address: '/loadClientTaxSummaryData', body: { taxSummaryGroupList } });
  conditions.add({ address: '/loadClientTaxDetailData', body: { taxInfoGroup } });
  expect(await loadExemptReason(user.clients[0]!.caid)).toBe('Tribe');
});
