import { expect, test } from 'vitest';
import type { CompanyTask } from '../client';
import { setupTaxesPageContextOf } from './setup-taxes-page-context';

const company = { caid: 'A1', cltAcctNbr: '70-1' };
const agreement = (details?: CompanyTask['details']): CompanyTask => ({
  type: 'DOCUMENT_ESIG_SERVICE_AGREEMENTS',
  id: '1',
  details,
});

test('The tax page gets the task, the first bundle and whether the agreement has been sent', () => {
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
])('The tax page gets no bundle and no agreement to sign: %s', (_, tasks) => {
  expect(setupTaxesPageContextOf(company, 'CsoPartyApp', tasks, [])).toMatchObject({
    bundleName: undefined,
    stateAndLocalTaxInformationTask: {},
    hasMSABeenSent: false,
  });
});
