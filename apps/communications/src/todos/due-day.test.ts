import { expect, test, vi } from 'vitest';
import { dueDay, dueMoment } from './due-day';

test.each(['Pacific/Kiritimati', 'Pacific/Pago_Pago'])(
  'A to-do is due on the chosen day, even in the time zone %s',
  (zone) => {
    vi.stubEnv('TZ', zone);
    expect(new Date(2026, 0, 1).getTimezoneOffset() !== 0).toBe(true);
    expect(dueMoment('2026-12-31')).toBe('2026-12-31T17:00:00.000Z');
    expect(dueDay('2026-12-31T17:00:00.000Z')).toBe('2026-12-31');
  },
);
