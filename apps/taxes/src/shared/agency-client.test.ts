import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test } from 'vitest';
import { taxAgencies } from './agency-client';

const caid = 'A10071';
const envelope = { envelopeId: 'E1', status: 'SENT' };

test.each([
  [
    'a number on file',
    { governmentAgencyId: 7, governmentAgencyName: 'Ohio Taxes', number: '12-3' },
    { agencyId: '7', agencyName: 'Ohio Taxes', taxpayerIdNumber: '12-3' },
  ],
  [
    'what the firm can pay',
    {
      governmentAgencyId: 7,
      name: 'New York Taxes',
      fiskonEnrollmentStatus: 'NOT_STARTED',
      fiskonEnablementWorkflow: { currentStep: 'FISKON_DECISION_STEP' },
      agencyRequiresSignatory: false,
      agencyWorkflowData: {
        signatoryInformation: { title: 'Owner' },
        envelopeInformation: [envelope],
      },
      mergedAgencies: { 8: { governmentAgencyId: 8, name: 'City Taxes' } },
    },
    {
      agencyId: '7',
      agencyName: 'New York Taxes',
      fiskon: {
        status: 'NOT_STARTED',
        currentStep: 'FISKON_DECISION_STEP',
        requiresSignatory: false,
        signatory: { title: 'Owner' },
        envelopes: [envelope],
        merged: [{ agencyId: '8', agencyName: 'City Taxes' }],
      },
    },
  ],
])('Reads an agency whose fields have other names: %s', async (_, answer, agency) => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/agencies', body: [answer] });
  expect(await taxAgencies.all({ caid })).toMatchObject([agency]);
  expect(await taxAgencies.one({ caid, agencyId: '7' })).toMatchObject(agency);
});

test('An agency’s documents have a status even if its record only names them', async () => {
  const { alter } = signInToSandbox('admin');
  alter('/agencies/OH-TAX', ({ agencyWorkflowData }) => {
    for (const envelope of agencyWorkflowData?.envelopeInformation ?? [])
      delete envelope.webhookInformation;
  });
  const { fiskon } = await taxAgencies.one({ caid, agencyId: 'OH-TAX' });
  expect(fiskon!.envelopes).toMatchObject([
    { webhookInformation: { eventType: 'ENVELOPE_COMPLETED' } },
  ]);
});
