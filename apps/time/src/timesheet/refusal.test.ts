import { messageTextOf } from '@vandrel/framework/messages';
import { TimeRefusal } from '@vandrel/time/account';
import { timesheetErrors } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { timesheetRefusalOf } from './refusal';

const {
  TIMESLICEPREWORKTIMESHEETSUBMITDISABLED,
  TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS,
  MAXIMUMNEGATIVEBALANCE,
  INVALIDENTRY,
} = timesheetErrors;

test.each<{ what: string; answer: object; expected: string[]; isReloaded: boolean }>([
  {
    what: 'switched off',
    answer: { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED] },
    expected: ['disabled'],
    isReloaded: true,
  },
  {
    what: 'switched off, and more',
    answer: { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED, INVALIDENTRY], Value: 'Why' },
    expected: ['disabled', 'Why'],
    isReloaded: true,
  },
  {
    what: 'a department is missing',
    answer: { ErrorCodes: [TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS] },
    expected: ['requiredOrgs'],
    isReloaded: true,
  },
  {
    what: 'too much time off',
    answer: { ErrorCode: MAXIMUMNEGATIVEBALANCE, Value: 'Why' },
    expected: ['maxNegative'],
    isReloaded: true,
  },
  {
    what: 'one entry is wrong',
    answer: { ErrorCodes: [INVALIDENTRY], Value: 'Why' },
    expected: ['Why'],
    isReloaded: false,
  },
  {
    what: 'no reason is given',
    answer: { ErrorCode: INVALIDENTRY, ErrorCodes: null, RejectedNonWorkTypes: null },
    expected: ['refused'],
    isReloaded: false,
  },
])(
  'A refused timesheet shows the reason and reloads if necessary: $what',
  ({ answer, expected, isReloaded }) => {
    const refusal = timesheetRefusalOf(new TimeRefusal({ Success: false, ...answer }))!;
    expect(refusal.messages.map((one) => messageTextOf(one).split('.').at(-1))).toEqual(expected);
    expect(refusal.mustReload).toBe(isReloaded);
    expect(refusal.payTypes).toEqual([]);
  },
);
