import { expect, test } from 'vitest';
import { isMiddeskValid } from './middesk';
import {
  type Answers,
  answersByStep,
  pageFor,
  questionsFor,
  type StepId,
  stepFor,
  stepIds,
  wayOf,
} from './way';

const pending = { appliedFor: 'PENDING_APPLICATION' } as const;
const byMiddesk = { appliedFor: 'PENDING_MID_DESK' } as const;
const onFile = { taxpayerIdNumber: '12-3456789' };

interface Opening {
  agency?: Parameters<typeof stepFor>[0];
  /** The step in the address of the page. */
  wished?: StepId;
  /** The step at which the user stopped last time. */
  left?: StepId;
}

test.each<[situation: string, opening: Opening, step: StepId]>([
  ['nothing is known yet', {}, 'question'],
  ['the user has stopped at a step', { left: 'lookUp' }, 'lookUp'],
  ['the address contains another step', { wished: 'apply', left: 'lookUp' }, 'apply'],
  ['the company waits for its number', { agency: pending, left: 'apply' }, 'pending'],
  ['the user has gone back while waiting', { agency: pending, wished: 'enter' }, 'enter'],
  ['Middesk has applied', { agency: byMiddesk, left: 'middesk' }, 'appliedByMiddesk'],
  [
    'Middesk has applied, but the address is older',
    { agency: byMiddesk, wished: 'pending' },
    'appliedByMiddesk',
  ],
  ['the address is wrong: the company hasn’t applied', { wished: 'applied' }, 'question'],
  ['the address is wrong: there is no number', { wished: 'done', left: 'done' }, 'question'],
  ['the number is saved', { agency: onFile, wished: 'enter', left: 'enter' }, 'done'],
  [
    'the number is saved after an application',
    { agency: { ...onFile, ...pending }, wished: 'pending' },
    'done',
  ],
])('Chooses the registration step when %s', (_, { agency = {}, wished, left }, step) => {
  expect(stepFor(agency, wished, left)).toBe(step);
});

const registered = { isRegistered: 'YES' } as const;
const applying = { isRegistered: 'NOT_YET' } as const;
const waiting = { ...registered, hasNumber: 'NOT_YET' } as const;
test.each<{
  answers: Answers;
  expectedQuestions: string;
  expectedWay: string;
  expectedWayIfGivenAtOnce?: string;
}>([
  { answers: {}, expectedQuestions: 'isRegistered', expectedWay: 'question enter done' },
  {
    answers: { ...registered, hasNumber: 'YES' },
    expectedQuestions: 'isRegistered hasNumber',
    expectedWay: 'question enter done',
  },
  {
    answers: { ...registered, hasNumber: 'UNKNOWN' },
    expectedQuestions: 'isRegistered hasNumber',
    expectedWay: 'question lookUp done',
  },
  {
    answers: { ...waiting, by: 'AGENCY' },
    expectedQuestions: 'isRegistered hasNumber by',
    expectedWay: 'question pending done',
  },
  {
    answers: { ...waiting, by: 'MIDDESK' },
    expectedQuestions: 'isRegistered hasNumber by',
    expectedWay: 'question appliedByMiddesk',
  },
  {
    answers: { ...applying, by: 'AGENCY' },
    expectedQuestions: 'isRegistered by',
    expectedWay: 'question apply applied',
    expectedWayIfGivenAtOnce: 'question register done',
  },
  {
    answers: { ...applying, by: 'MIDDESK' },
    expectedQuestions: 'isRegistered by',
    expectedWay: 'question middesk appliedByMiddesk',
  },
])(
  'The answers $answers lead to the right questions and steps',
  ({ answers, expectedQuestions, expectedWay, expectedWayIfGivenAtOnce = expectedWay }) => {
    expect(questionsFor(answers, { hasMiddesk: true }).join(' ')).toBe(expectedQuestions);
    expect(wayOf(answers, { hasMiddesk: true }).join(' ')).toBe(expectedWay);
    expect(wayOf(answers, { hasMiddesk: true, isGivenAtOnce: true }).join(' ')).toBe(
      expectedWayIfGivenAtOnce,
    );
    expect(wayOf(answers, { hasMiddesk: false }).join(' ')).not.toMatch(/middesk/i);
  },
);

test('After a reload, each registration step is still reached from the first question', () => {
  for (const step of stepIds) {
    const ways = [true, false].map((isGivenAtOnce) =>
      wayOf(answersByStep[step], { hasMiddesk: true, isGivenAtOnce }),
    );
    const waysToStep = ways.filter((way) => way.includes(step));
    expect(waysToStep.some(([firstStep]) => firstStep === 'question')).toBe(true);
  }
});

test.each([
  [onFile, undefined, 'agency'],
  [onFile, 'guide', 'guide'],
  [{}, 'agency', 'guide'],
  [{ peoFriendlyStatus: 'PEO_MANAGED' }, 'guide', 'agency'],
] as const)('%j opens at %s: %s', (agency, wished, page) => {
  expect(pageFor({ agencyId: 'A', agencyName: 'A', ...agency }, wished)).toBe(page);
});

test.each([
  ['Iowa Workforce Development', 'State Unemployment Tax', true],
  ['Iowa Department of Revenue', 'State Income Tax', false],
  ['New York State Department of Labor', 'UNEMPLOYMENT', false],
])(
  'If Middesk covers only some states, it can register with %s for %s: %s',
  (agencyName, taxTypeName, isValid) => {
    const agency = { agencyId: 'A', agencyName, regulations: [{ taxTypeName }] };
    const isRestricted = true;
    expect(isMiddeskValid(agency, isRestricted)).toBe(isValid);
    expect(isMiddeskValid(agency)).toBe(true);
  },
);
