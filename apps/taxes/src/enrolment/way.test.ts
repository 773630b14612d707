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
import { type StepId, stepFor, withSaved } from './way';

const sentEnvelope: Envelope = {
  envelopeId: 'E1',
  webhookInformation: { eventType: 'ENVELOPE_SENT' },
};
const signed: Envelope = {
  envelopeId: 'E3',
  webhookInformation: { eventType: 'ENVELOPE_COMPLETED' },
};
const lost: Envelope = { envelopeId: 'E2', status: 'DELIVERY_FAILED' };
const begunAt = (
  step: keyof typeof enrolmentSteps,
  more: FiskonEnrolment = {},
): FiskonEnrolment => ({
  status: 'USER_ADMIN_ACTION_REQUIRED',
  currentStep: enrolmentSteps[step],
  ...more,
});

test.each<{ title: string; enrolment: FiskonEnrolment; wished: StepId | undefined; step: StepId }>([
  {
    title: 'the enrollment hasn’t begun',
    enrolment: { status: 'NOT_STARTED' },
    wished: undefined,
    step: 'decision',
  },
  {
    title: 'the address skips steps',
    enrolment: { status: 'NOT_STARTED' },
    wished: 'documents',
    step: 'decision',
  },
  {
    title: 'the company has declined',
    enrolment: { status: 'DECLINED', currentStep: enrolmentSteps.documents },
    wished: 'documents',
    step: 'decision',
  },
  {
    title: 'the status is unknown',
    enrolment: { status: 'NEW' as any, currentStep: enrolmentSteps.documents },
    wished: undefined,
    step: 'decision',
  },
  {
    title: 'the user has left at a step, even on another device',
    enrolment: begunAt('signatory'),
    wished: undefined,
    step: 'signatory',
  },
  {
    title: 'the user goes back',
    enrolment: begunAt('documents'),
    wished: 'authorization',
    step: 'authorization',
  },
  {
    title: 'the address skips steps that nobody has reached',
    enrolment: begunAt('signatory'),
    wished: 'documents',
    step: 'signatory',
  },
  {
    title: 'the service doesn’t return the last step',
    enrolment: { status: 'USER_ADMIN_ACTION_REQUIRED' },
    wished: undefined,
    step: 'decision',
  },
  {
    title: 'the agency no longer needs the last step',
    enrolment: begunAt('forms'),
    wished: undefined,
    step: 'decision',
  },
  {
    title: 'the agency doesn’t need the step in the address',
    enrolment: begunAt('documents'),
    wished: 'forms',
    step: 'documents',
  },
  {
    title: 'the service doesn’t return the status',
    enrolment: { currentStep: enrolmentSteps.signatory },
    wished: undefined,
    step: 'signatory',
  },
  {
    title: 'documents still have to be signed',
    enrolment: begunAt('review'),
    wished: undefined,
    step: 'documents',
  },
  {
    title: 'the review has begun, but the service returns the old status',
    enrolment: begunAt('review'),
    wished: 'review',
    step: 'review',
  },
  {
    title: 'all documents are signed',
    enrolment: begunAt('documents', { envelopes: [signed] }),
    wished: 'review',
    step: 'review',
  },
  {
    title: 'only some documents are signed',
    enrolment: begunAt('documents', { envelopes: [signed, sentEnvelope] }),
    wished: 'review',
    step: 'documents',
  },
  {
    title: 'documents couldn’t be delivered',
    enrolment: begunAt('documents', { envelopes: [sentEnvelope, lost] }),
    wished: undefined,
    step: 'signatory',
  },
  {
    title: 'documents couldn’t be delivered, but the user continues',
    enrolment: begunAt('documents', { envelopes: [sentEnvelope, lost] }),
    wished: 'documents',
    step: 'documents',
  },
  {
    title: 'documents couldn’t be delivered, although the firm already pays',
    enrolment: { status: 'ACTIVE', envelopes: [lost] },
    wished: undefined,
    step: 'signatory',
  },
  {
    title: 'the firm reviews the enrollment',
    enrolment: { status: 'VANDREL_APPROVAL_NEEDED' },
    wished: 'signatory',
    step: 'review',
  },
  {
    title: 'the enrollment waits for a payroll',
    enrolment: { status: 'PAYROLL_NEEDED', currentStep: enrolmentSteps.documents },
    wished: 'documents',
    step: 'review',
  },
  {
    title: 'the firm pays the agency',
    enrolment: { status: 'ACTIVE' },
    wished: 'decision',
    step: 'active',
  },
])('Chooses the enrollment step when $title', ({ enrolment, wished, step }) => {
  expect(stepFor(enrolment, wished)).toBe(step);
});

test.each<FiskonEnrolment>([
  {},
  { status: 'NOT_STARTED' },
  { status: 'DECLINED' },
  begunAt('decision'),
])('A saved step opens the next one, even if the service still returns %j', (enrolment) => {
  const saved = { currentStep: enrolmentSteps.signatory };
  expect(stepFor(withSaved(enrolment, saved), 'signatory')).toBe('signatory');
  expect(stepFor(withSaved({ ...enrolment, status: 'ACTIVE' }, saved), 'signatory')).toBe('active');
});

test('Users with read-only access see only the steps that the company has to do', () => {
  const enrolment = { status: 'NOT_STARTED', needsAddress: true } as const;
  const canChange = false;
  for (const step of ['decision', 'authorization', 'signatory', 'forms', 'documents'] as const)
    expect(stepFor(enrolment, step, canChange)).toBe(step);
  expect(stepFor(enrolment, 'review', canChange)).toBe('decision');
});

const agency = (
  agencyName: string,
  fiskon?: FiskonEnrolment,
  agencyId = agencyName,
): TaxAgency => ({ agencyId, agencyName, fiskon });

test('Agencies that need action are listed first, and those already paid aren’t among them', () => {
  const agencies = [
    agency('Beta', { status: 'DECLINED' }),
    agency('Alpha', { status: 'PAYROLL_NEEDED' }),
    agency('Zeta', { status: 'NOT_STARTED' }),
    agency('Élan', { status: 'NOT_STARTED' }),
    agency('Iota', { status: 'VANDREL_APPROVAL_NEEDED' }),
    agency('Paid', { status: 'ACTIVE' }),
    agency('Other'),
    agency('Unheard of', { status: 'NEW' as any }),
  ];
  const namesOf = (agencies: readonly TaxAgency[]) => agencies.map(({ agencyName }) => agencyName);
  expect(namesOf(eligibleAgencies(agencies))).toEqual(['Élan', 'Zeta', 'Alpha', 'Iota', 'Beta']);
  expect(namesOf(activeAgencies(agencies))).toEqual(['Paid']);
});

test('A search finds agencies by the words of their names, in any order and without accents', () => {
  const agencies = [agency('Élan'), agency('Unheard of')];
  const namesFor = (search: string) =>
    matchingAgencies(agencies, search).map(({ agencyName }) => agencyName);
  expect(namesFor(' OF unheard ')).toEqual(['Unheard of']);
  expect(namesFor('elan')).toEqual(['Élan']);
});

test('The name of the New York agency includes the one that was merged into it', () => {
  const merged = [agency('The City')];
  expect(nameOf(agency('The State', { merged }, newYorkTaxAgencyId))).toBe('The State, The City');
  expect(nameOf(agency('The State', { merged }))).toBe('The State');
});

test('A tax ID counts as missing only if the service returns tax IDs for the agency', () => {
  const agency = { agencyId: '7', agencyName: 'Ohio Taxes' };
  const withNumberName = { ...agency, taxpayerIdName: 'account number' };
  expect(lacksNumber(agency)).toBe(false);
  expect(lacksNumber(withNumberName)).toBe(true);
  expect(lacksNumber({ ...withNumberName, taxpayerIdNumber: '12-3' })).toBe(false);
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
    'complete',
    'complete',
    'active',
    'incomplete',
  ]);
});
