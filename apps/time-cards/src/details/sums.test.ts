import type { AdminShift } from '@vandrel/time/admin-time-card';
import { expect, test } from 'vitest';
import { placeName } from '../person-records/place-name';
import { distinctUnitNamesIn, sumsOf, totalOf } from './sums';

test('Hours in two departments with the same name are added up separately', () => {
  const units: Record<string, readonly [id: number, name: string][]> = {
    main: [
      [110, 'Main Street'],
      [111, 'Bakery'],
    ],
    harbor: [
      [120, 'Harbor Market'],
      [121, 'Bakery'],
    ],
    shop: [
      [110, 'Main Street'],
      [113, 'Shop'],
    ],
  };
  const worked = (unit: string, hours: number) =>
    ({
      IsWorkType: true,
      TypeName: 'Work',
      DurationSecs: hours * 3600,
      RegularSecs: hours * 3600,
      UnpaidSecs: 0,
      LaborLevels: [[100, 'Juniper Bakery'] as const, ...units[unit]!].map(
        ([LLDetailID, DetailName], index) => ({
          LLDetailID,
          DetailName,
          OrdinalPosition: index + 1,
          IsUnassigned: false,
        }),
      ),
    }) as unknown as AdminShift;
  const entries = [worked('main', 5), worked('harbor', 3), worked('main', 1), worked('shop', 2)];
  const { levels } = sumsOf({ Days: [{ TimeCardShiftDetails: entries }] } as never);
  expect(Object.fromEntries(levels.map(({ name, seconds }) => [name, seconds / 3600]))).toEqual({
    'Main Street / Bakery': 6,
    'Harbor Market / Bakery': 3,
    Shop: 2,
  });
  const distinctUnitNames = distinctUnitNamesIn(entries);
  expect(entries.map((entry) => placeName(entry, { distinctUnitNames }))).toEqual([
    'Main Street / Bakery',
    'Harbor Market / Bakery',
    'Main Street / Bakery',
    'Shop',
  ]);
});

test('Overtime that the service doesn’t report is unknown, not zero', () => {
  const worked = {
    IsWorkType: true,
    TypeName: 'Work',
    DurationSecs: 36_000,
    RegularSecs: Number.NaN,
    UnpaidSecs: Number.NaN,
  };
  const overtime = (fields: Partial<AdminShift>) => {
    const day = { TimeCardShiftDetails: [{ ...worked, ...fields }] };
    const sums = sumsOf({ Days: [day] } as never);
    return totalOf(sums.overtime);
  };
  expect(overtime({})).toBeNaN();
  expect(overtime({ RegularSecs: 36_000 })).toBe(0);
  expect(overtime({ OvertimeDetails: [{ OTName: 'Overtime', OTSecs: 7200 }] })).toBe(7200);
});
