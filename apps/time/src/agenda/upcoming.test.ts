import { timeAccount } from '@vandrel/time/account';
import { withoutZone } from '@vandrel/time/clock';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test, vi } from 'vitest';
import { Upcoming } from './upcoming';

test.each(['America/New_York', 'Pacific/Kiritimati'])(
  'An employee in the time zone %s sees the next shift at the company’s time',
  async (zone) => {
    vi.stubEnv('TZ', zone);
    vi.useFakeTimers({ toFake: ['Date'], now: new Date('2026-03-04T23:00:00-05:00') });
    const { company, world } = signIn('employee');
    world.setClock(new Date());
    const { week } = new Upcoming(timeAccount(company));
    await week.clearAndLoad();
    expect(week.value!.now).toBe('2026-03-04T23:00:00');
    expect(withoutZone(week.value!.events[0]!.start)).toBe('2026-03-05T04:00:00');
  },
);
