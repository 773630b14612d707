import { textIn } from '@vandrel/framework/messages';
import { TimeRefusal } from '@vandrel/time/account';
import { timesheetErrors } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { refusedBy } from './refusal';

const { TIMESLICEPREWORKTIMESHEETSUBMITDISABLED, TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS, MAXIMUMNEGATIVEBALANCE, INVALIDENTRY } =
  timesheetErrors;

test.each<[what: string, answer: object, said: string[], isReloaded: boolean]>([
  ['switched off', { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED] }, ['disabled'], true],
  [
    'switched off, and more',
    { ErrorCodes: [TIMESLICEPREWORKTIMESHEETSUBMITDISABLED, INVALIDENTRY], Value: 'Why' },
    ['disabled', 'Why'],
    true,
  ],
  ['a department is missing', { ErrorCodes: [TIMESHEETENTRYPAYTYPEREQUIRESORGSELECTIONS] }, ['requiredOrgs'], true],
  ['too much time off', { ErrorCode: MAXIMUMNEGATIVEBALANCE, Value: 'Why' }, ['maxNegative'], true],
  ['one entry is wrong', { ErrorCodes: [INVALIDENTRY], Value: 'Why' }, ['Why'], false],
  ['no reason is given', { ErrorCode: INVALIDENTRY, ErrorCodes: null, RejectedNonWorkTypes: null }, ['refused'], false],
])('%s: what is said, and whether what was typed stays', (_what, answer, said, isReloaded) => {
  const refused = refusedBy(new TimeRefusal({ Success: false, ...answer }))!;
  expect(refused.messages.map((one) => textIn(one).split('.').at(-1))).toEqual(said);
  expect(refused.isReloaded).toBe(isReloaded);
  expect(refused.payTypes).toEqual([]);
});
