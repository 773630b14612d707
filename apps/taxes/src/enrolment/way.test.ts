import type { Envelope } from '@vandrel/company/envelopes';
import { expect, test } from 'vitest';
import { enrolmentSteps, type FiskonEnrolment, type TaxAgency } from '../shared/agency-records';
import {
  activeAgencies,
  eligibleAgencies,
  lacksNumber,
  matchingAgencies,
  nameOf,
  newYorkTaxAgencyId,
} from './agencies';
import { progressStepsOf } from './progress';
import { type StepId, stepFor, wayOf, withSaved } from './way';

const sent: Envelope = { envelopeId: 'E1', webhookInformation: { eventType: 'ENVELOPE_SENT' } };
const signed: Envelope = {
  envelopeId: 'E3',
  webhookInformation: { eventType: 'ENVELOPE_COMPLETED' },
};
const lost: Envelope = { envelopeId: 'E2', status: 'DELIVERY_FAILED' };
const begun = (step: keyof typeof enrolmentSteps, more: FiskonEnrolment = {}): FiskonEnrolment => ({
  status: 'USER_ADMIN_ACTION_REQUIRED',
  currentStep: enrolmentSteps[step],
  ...more,
});

test.each<[why: string, enrolment: FiskonEnrolment, wished: StepId | undefined, step: StepId]>([
  ['nothing has begun', { status: 'NOT_STARTED' }, undefined, 'decision'],
  ['an address leads nowhere ahead', { status: 'NOT_STARTED' }, 'documents', 'decision'],
  [
    'declined',
    { status: 'DECLINED', currentStep: enrolmentSteps.documents },
    'documents',
    'decision',
  ],
  [
    'a status that nobody knows',
    { status: 'NEW' as any, currentStep: enrolmentSteps.documents },
    undefined,
    'decision',
  ],
  ['left at a step, on whatever device', begun('signatory'), undefined, 'signatory'],
  ['back', begun('documents'), 'authorization', 'authorization'],
  ['further than anybody has come', begun('signatory'), 'documents', 'signatory'],
  [
    'where it was left is not known',
    { status: 'USER_ADMIN_ACTION_REQUIRED' },
    undefined,
    'decision',
  ],
  ['the agency needs no such step any more', begun('forms'), undefined, 'decision'],
  ['nor is there one in the address', begun('documents'), 'forms', 'documents'],
  [
    'the service has left out the status',
    { currentStep: enrolmentSteps.signatory },
    undefined,
    'signatory',
  ],
  ['the company still has something to do', begun('review'), undefined, 'documents'],
  ['all is done, and the service is slow to say so', begun('review'), 'review', 'review'],
  ['all is signed', begun('documents', { envelopes: [signed] }), 'review', 'review'],
  ['a part is signed', begun('documents', { envelopes: [signed, sent] }), 'review', 'documents'],
  [
    'documents couldn’t be delivered',
    begun('documents', { envelopes: [sent, lost] }),
    undefined,
    'signatory',
  ],
  [
    'but nobody is kept from going on',
    begun('documents', { envelopes: [sent, lost] }),
    'documents',
    'documents',
  ],
  [
    'they couldn’t be delivered, whatever the status',
    { status: 'ACTIVE', envelopes: [lost] },
    undefined,
    'signatory',
  ],
  [
    'what is in review isn’t opened again',
    { status: 'VANDREL_APPROVAL_NEEDED' },
    'signatory',
    'review',
  ],
  [
    'nor what waits for a payroll',
    { status: 'PAYROLL_NEEDED', currentStep: enrolmentSteps.documents },
    'documents',
    'review',
  ],
  ['paid', { status: 'ACTIVE' }, 'decision', 'active'],
])('Chooses the enrollment step: %s', (_, enrolment, wished, step) => {
  expect(stepFor(enrolment, wished)).toBe(step);
});

test.each<FiskonEnrolment>([
  {},
  { status: 'NOT_STARTED' },
  { status: 'DECLINED' },
  begun('decision'),
])('what has just been saved leads on, although the service still says %j', (enrolment) => {
  const saved = { currentStep: enrolmentSteps.signatory };
  expect(stepFor(withSaved(enrolment, saved), 'signatory')).toBe('signatory');
  expect(stepFor(withSaved({ ...enrolment, status: 'ACTIVE' }, saved), 'signatory')).toBe('active');
});

test('Users with read-only access see only the steps that the company has to do', () => {
  const steps = wayOf({ needsAddress: true });
  expect(
    steps.map((step) => stepFor({ status: 'NOT_STARTED', needsAddress: true }, step, false)),
  ).toEqual([...['decision', 'authorization', 'signatory', 'forms', 'documents'], 'decision']);
});

const agency = (
  agencyName: string,
  fiskon?: FiskonEnrolment,
  agencyId = agencyName,
): TaxAgency => ({ agencyId, agencyName, fiskon });

test('Agencies that need action are listed first, and those already paid aren’t among them', () => {
  const all = [
    agency('Beta', { status: 'DECLINED' }),
    agency('Alpha', { status: 'PAYROLL_NEEDED' }),
    agency('Zeta', { status: 'NOT_STARTED' }),
    agency('Élan', { status: 'NOT_STARTED' }),
    agency('Iota', { status: 'VANDREL_APPROVAL_NEEDED' }),
    agency('Paid', { status: 'ACTIVE' }),
    agency('Other'),
    agency('Unheard of', { status: 'NEW' as any }),
  ];
  const namesOf = (some: readonly TaxAgency[]) => some.map(({ agencyName }) => agencyName);
  expect(namesOf(eligibleAgencies(all))).toEqual(['Élan', 'Zeta', 'Alpha', 'Iota', 'Beta']);
  expect(namesOf(activeAgencies(all))).toEqual(['Paid']);
  expect(namesOf(matchingAgencies(all, ' OF unheard '))).toEqual(['Unheard of']);
  expect(namesOf(matchingAgencies(all, 'elan'))).toEqual(['Élan']);
  const merged = [agency('The City')];
  expect(nameOf(agency('The State', { merged }, newYorkTaxAgencyId))).toBe('The State, The City');
  expect(nameOf(agency('The State', { merged }))).toBe('The State');
});

test('A tax ID counts as missing only if the service returns tax IDs for the agency', () => {
  const agency = { agencyId: '7', agencyName: 'Ohio Taxes' };
  const told = { ...agency, taxpayerIdName: 'account number' };
  expect([agency, told, { ...told, taxpayerIdNumber: '12-3' }].map(lacksNumber)).toEqual([
    false,
    true,
    false,
  ]);
});

test('The progress of an enrollment depends on what the agency requires', () => {
  const statesOf = (enrolment: FiskonEnrolment) =>
    progressStepsOf(enrolment).map(({ state }) => state);
  expect(statesOf({ status: 'PAYROLL_NEEDED' })).toEqual([
    'complete',
    'complete',
    'active',
    'incomplete',
    'incomplete',
  ]);
  expect(statesOf({ status: 'VANDREL_APPROVAL_NEEDED', requiresSignatory: false })).toEqual([
    ...['complete', 'complete', 'active', 'incomplete'],
  ]);
});
