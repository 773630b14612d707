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

test.each<[what: string, answer: object, expected: string[], isReloaded: boolean]>([
  ['switched off', { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED] }, ['disabled'], true],
  [
    'switched off, and more',
    { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED, INVALIDENTRY], Value: 'Why' },
    ['disabled', 'Why'],
    true,
  ],
  [
    'a department is missing',
    { ErrorCodes: [TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS] },
    ['requiredOrgs'],
    true,
  ],
  ['too much time off', { ErrorCode: MAXIMUMNEGATIVEBALANCE, Value: 'Why' }, ['maxNegative'], true],
  ['one entry is wrong', { ErrorCodes: [INVALIDENTRY], Value: 'Why' }, ['Why'], false],
  [
    'no reason is given',
    { ErrorCode: INVALIDENTRY, ErrorCodes: null, RejectedNonWorkTypes: null },
    ['refused'],
    false,
  ],
])(
  'A refused timesheet shows the reason and reloads if necessary: %s',
  (_what, answer, expected, isReloaded) => {
    const refused = timesheetRefusalOf(new TimeRefusal({ Success: false, ...answer }))!;
    expect(refused.messages.map((one) => messageTextOf(one).split('.').at(-1))).toEqual(expected);
    expect(refused.mustReload).toBe(isReloaded);
    expect(refused.payTypes).toEqual([]);
  },
);
