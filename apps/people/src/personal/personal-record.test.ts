import type { Day } from '@vandrel/core/day';
import { provide } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import type { PersonalData, WorkerRecord } from '@vandrel/people/records';
import { beforeEach, expect, test } from 'vitest';
import { changesIn, comingAddress, comingName } from './changes';
import { datesOf, recordFrom, recordOnDate } from './personal-record';

beforeEach(() => provide(LocaleService, { getLocaleId: () => 'en' }));

const today = '2026-03-05';
const worker = (lastName: string, street: string): WorkerRecord => ({
  caid: 'A1',
  weid: 'W1',
  workerType: 'EMPLOYEE',
  demographic: { firstName: 'Ana', lastName },
  communication: {
    postal: {
      home: { addressLine1: street, city: 'Columbus', state: 'OH', postalCode: '432151234' },
    },
  },
  isEmployee: true,
  isEmployeeContractor: false,
  isCompanyContractor: false,
  isContractor: false,
});
const data = (workerEffectivity: Record<Day, WorkerRecord>): PersonalData => ({
  identity: { weid: 'W1', ueid: 'U1' },
  user: { demographic: { firstName: 'Ana', lastName: 'Ruiz' } },
  workerEffectivity,
});
const married = data({
  '1800-01-01': worker('Ibarra', '1 Mill Street'),
  '2025-06-01': worker('Ruiz', '1 Mill Street'),
  '2026-04-01': worker('Ruiz', '9 Elm Court'),
});

test('Each date shows only its own changes, and today shows the whole record', () => {
  const record = recordFrom(married, { today });
  expect(datesOf(record)).toEqual(['2025-06-01', today, '2026-04-01']);
  expect(record.selectedPersonal.worker!.demographic!.lastName).toBe('Ruiz');

  const changesOn = (day: Day) =>
    changesIn(recordOnDate(record, day)).map(({ current, previous }) => [current, previous]);
  expect(changesOn('2025-06-01')).toEqual([['Ana Ruiz', 'Ana Ibarra']]);
  expect(changesOn('2026-04-01')).toEqual([
    [
      '9 Elm Court\nColumbus, OH 43215-1234\nUnited States',
      '1 Mill Street\nColumbus, OH 43215-1234\nUnited States',
    ],
  ]);
  expect(recordOnDate(recordOnDate(record, '2026-04-01'), today)).toEqual(record);
  expect(comingAddress(record)).toEqual({
    day: '2026-04-01',
    text: '9 Elm Court, Columbus, OH 43215-1234, United States',
  });
  expect(comingName(record)).toBe(undefined);
  expect(comingName(recordOnDate(record, '2025-01-01'))).toEqual({
    day: '2025-06-01',
    text: 'Ana Ruiz',
  });
});

test('A record without changes lists only today, and a user who isn’t an employee has no change history', () => {
  const unchanged = recordFrom(data({ '1800-01-01': worker('Ruiz', '') }), { today });
  expect(datesOf(unchanged)).toEqual([today]);

  const changeRequest = { id: 'P1' } as never;
  const user = { ...married, identity: { ueid: 'U1' } };
  const onlyUser = recordFrom(user, { today, changeRequest });
  expect(onlyUser).toMatchObject({
    selectedPersonal: { user: { demographic: { lastName: 'Ruiz' } } },
  });
  expect(onlyUser.workerEffectivity).toBe(undefined);
  expect(onlyUser.changeRequest).toBe(undefined);
  expect(onlyUser.selectedPersonal.worker).toBe(undefined);
});

test('A future employee’s record shows the data from their first day', () => {
  const { selectedPersonal, previousPersonal } = recordFrom(
    data({ '2026-04-01': worker('Ruiz', '') }),
    { today },
  );
  expect(selectedPersonal.worker?.demographic?.lastName).toBe('Ruiz');
  expect(previousPersonal).toBeUndefined();
});
