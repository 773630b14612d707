import { expect, test } from 'vitest';
import type { CompanyTask } from '../client';
import { setupTaxesPageContextOf } from './setup-taxes-page-context';

const company = { caid: 'A1', cltAcctNbr: '70-1' };
const agreement = (details?: CompanyTask['details']): CompanyTask => ({ type: 'DOCUMENT_ESIG_SERVICE_AGREEMENTS', id: '1', details });

test('the taxes are told the task, the first bundle, and whether there is something to sign', () => {
  const tasks = [
    agreement({ documentTaskDetails: { envelopeId: '' } }),
    { type: 'STATE_LOCAL_TAX_INFORMATION', id: '7', status: 'In Progress' },
    { type: 'STATE_LOCAL_TAX_INFORMATION', id: '8' },
  ];
  const bought = [{}, { productCode: 'TIME' }, { productCode: 'BDL2', productName: 'Plus' }];
  expect(setupTaxesPageContextOf(company, 'CsoPartyApp', tasks, bought)).toEqual({
    appContext: company,
    bundleName: 'Plus',
    stateAndLocalTaxInformationTask: { id: '7', status: 'In Progress' },
    hasMSABeenSent: true,
    sourceApp: 'CsoPartyApp',
  });
});

test.each([
  ['no envelope yet', [agreement({ documentTaskDetails: {} })]],
  ['no details', [agreement()]],
  ['no such task', []],
])('there is nothing to sign, and no bundle: %s', (_, tasks) => {
  expect(setupTaxesPageContextOf(company, 'CsoPartyApp', tasks, [])).toMatchObject({
    bundleName: undefined,
    stateAndLocalTaxInformationTask: {},
    hasMSABeenSent: false,
  });
});
