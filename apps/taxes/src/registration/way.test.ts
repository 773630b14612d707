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

test.each<[string, Parameters<typeof stepFor>, StepId]>([
  ['nothing is known yet', [{}, undefined, undefined], 'question'],
  ['somebody has left it half way', [{}, undefined, 'lookUp'], 'lookUp'],
  ['the address says where', [{}, 'apply', 'lookUp'], 'apply'],
  ['the number is still to come', [pending, undefined, 'apply'], 'pending'],
  ['… and somebody has come by “Back” to another answer', [pending, 'enter', undefined], 'enter'],
  ['Middesk sees to it', [byMiddesk, undefined, 'middesk'], 'appliedByMiddesk'],
  ['… and the address is older', [byMiddesk, 'pending', undefined], 'appliedByMiddesk'],
  ['nobody has applied, whatever the address says', [{}, 'applied', undefined], 'question'],
  ['there is no number, whatever the address says', [{}, 'done', 'done'], 'question'],
  ['the number has been saved', [onFile, 'enter', 'enter'], 'done'],
  ['… also after an application', [{ ...onFile, ...pending }, 'pending', undefined], 'done'],
])('Chooses the registration step when %s', (_, given, step) => {
  expect(stepFor(...given)).toBe(step);
});

const registered = { isRegistered: 'YES' } as const;
const applying = { isRegistered: 'NOT_YET' } as const;
const waiting = { ...registered, hasNumber: 'NOT_YET' } as const;
test.each<[Answers, questions: string, way: string, atOnce?: string]>([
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
  (answers, questions, way, atOnce = way) => {
    expect(questionsFor(answers, { hasMiddesk: true }).join(' ')).toBe(questions);
    expect(wayOf(answers, { hasMiddesk: true }).join(' ')).toBe(way);
    expect(wayOf(answers, { hasMiddesk: true, isGivenAtOnce: true }).join(' ')).toBe(atOnce);
    expect(wayOf(answers, { hasMiddesk: false }).join(' ')).not.toMatch(/middesk/i);
  },
);

test('After a reload, each registration step is still reached from the first question', () => {
  for (const step of stepIds) {
    const ways = [true, false].map((isGivenAtOnce) =>
      wayOf(answersByStep[step], { hasMiddesk: true, isGivenAtOnce }),
    );
    expect(ways.some((way) => way.includes(step) && way[0] === 'question')).toBe(true);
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
    expect(isMiddeskValid(agency, true)).toBe(isValid);
    expect(isMiddeskValid(agency)).toBe(true);
  },
);
