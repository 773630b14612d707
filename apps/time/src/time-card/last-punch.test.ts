import { timeAccount } from '@vandrel/time/account';
import { punchSources, punchTypes } from '@vandrel/time/codes';
import { signIn } from '@vandrel/time/for-tests';
import { nothingChosen } from '@vandrel/time/labor-levels';
import { instantOn } from '@vandrel/time/periods';
import { expect, test, vi } from 'vitest';
import { readLastPunch } from './last-punch';

// The tests run in the time zone of New York.
test.each([
  ['America/New_York', '2026-03-12T14:00:00.000Z'],
  ['America/Los_Angeles', '2026-03-12T17:00:00.000Z'],
  ['Pacific/Honolulu', '2026-03-12T20:00:00.000Z'],
])(
  'If the service sends the last punch only in UTC, the time card shows that the company is in %s',
  async (zone, tenOClock) => {
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-12T22:07:30Z') });
    const { world, company, alter } = signIn('employee');
    world.company('A10071')!.zone = zone;
    world.setClock('2026-03-12T22:07:30Z');
    alter('GET_EMPLOYEE_STATUS', (status) => delete status.TransactionDateTime);
    const account = timeAccount(company);
    await account.call(
      'EMPLOYEE.PUNCH.ADD_PUNCH',
      {
        ...nothingChosen,
        TransactionType: punchTypes.CLOCK_IN,
        IsMobileDevice: false,
        LocationCoordinates: '0,0,0',
        PunchPromptAnswers: null,
      },
      { headers: { PunchSource: punchSources.EMPLOYEE_STAGE } },
    );
    const lastPunch = await readLastPunch(account, await account.preference());
    expect(instantOn('2026-03-12T10:00:00', lastPunch)).toBe(tenOClock);
  },
);
