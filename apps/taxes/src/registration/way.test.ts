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
test.each<[Answers, questions: string, way: string, wayIfGivenAtOnce?: string]>([
  [{}, 'isRegistered', 'question enter done'],
  [{ ...registered, hasNumber: 'YES' }, 'isRegistered hasNumber', 'question enter done'],
  [{ ...registered, hasNumber: 'UNKNOWN' }, 'isRegistered hasNumber', 'question lookUp done'],
  [{ ...waiting, by: 'AGENCY' }, 'isRegistered hasNumber by', 'question pending done'],
  [{ ...waiting, by: 'MIDDESK' }, 'isRegistered hasNumber by', 'question appliedByMiddesk'],
  [
    { ...applying, by: 'AGENCY' },
    'isRegistered by',
    'question apply applied',
    'question register done',
  ],
  [{ ...applying, by: 'MIDDESK' }, 'isRegistered by', 'question middesk appliedByMiddesk'],
])(
  'The answers %j lead to the right questions and steps',
  (answers, questions, way, wayIfGivenAtOnce = way) => {
    expect(questionsFor(answers, { hasMiddesk: true }).join(' ')).toBe(questions);
    expect(wayOf(answers, { hasMiddesk: true }).join(' ')).toBe(way);
    expect(wayOf(answers, { hasMiddesk: true, isGivenAtOnce: true }).join(' ')).toBe(
      wayIfGivenAtOnce,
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
