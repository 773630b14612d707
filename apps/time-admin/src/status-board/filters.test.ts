import { statusTypes, transactionSources } from '@vandrel/time/codes';
import { expect, test } from 'vitest';
import { oneOf, orderOfPeople, orderOfPunches } from './clauses';
import { statuses } from './codes';
import { overtimeStateOf } from './overtime';
import { peopleFilterOf } from './people-filter';
import { punchSourceFilterOf } from './sources';

const byName = 'LastName asc, FirstName asc, EmpIdentifier asc';
const byNameDown = 'LastName desc, FirstName desc, EmpIdentifier desc';

test.each([
  [undefined, byName, `TransactionDateTime desc, ${byName}`],
  [{ by: 'employee', direction: 'desc' }, byNameDown, byNameDown],
  [
    { by: 'datetime', direction: 'asc' },
    'TransactionDateTime asc',
    `TransactionDateTime asc, ${byNameDown}`,
  ],
  [{ by: 'status', direction: 'desc' }, 'StatusType desc', `TransactionDateTime desc, ${byName}`],
  [
    { by: 'approachingOvertime', direction: 'desc' },
    'OvertimeSecs desc',
    `TransactionDateTime desc, ${byName}`,
  ],
] as const)('The service sorts employees and punches by %j', (sort, people, punches) => {
  expect(orderOfPeople(sort)).toEqual(people);
  expect(orderOfPunches(sort)).toEqual(punches);
});

test('Selected statuses are sent in menu order, and "On leave" is sent as three service statuses', () => {
  expect(oneOf('StatusType', statuses, [])).toBeUndefined();
  expect(oneOf('StatusType', statuses, ['absent', 'in'])).toBe(
    `StatusType eq ${statusTypes.WORKING} OR StatusType eq ${statusTypes.ABSENT}`,
  );
  expect(peopleFilterOf({ employment: ['active', 'onLeave'] }).EmployeeStatuses).toEqual([
    1, 2, 3, 0,
  ]);
});

test('The punch filter sends terminal ids and other sources separately, each once', () => {
  const { HARDWARE, WEB_KIOSK, WEB } = transactionSources;
  const chosen = ['3:111', '3:112', '12:120', 'others'].map((id) => ({ id, name: id }));
  const { TransactionSources, ...terminals } = punchSourceFilterOf(chosen);
  expect(terminals).toEqual({ HardwareTerminalIDs: [111, 112], WebKioskTerminalIDs: [120] });
  expect(TransactionSources!.slice(0, 2)).toEqual([HARDWARE, WEB_KIOSK]);
  expect(TransactionSources).toContain(WEB);
  expect(TransactionSources).toHaveLength(Object.keys(transactionSources).length);
});

const secondsPerHour = 3600;
test.each([
  { workedHours: 35, threshold: 40, state: undefined },
  { workedHours: 38, threshold: 40, state: 'APPROACHING' },
  { workedHours: 41, threshold: 40, state: 'OVERTIME' },
  { workedHours: 60, threshold: null, state: undefined },
])(
  'With $workedHours hours worked and an overtime threshold of $threshold, the overtime state is $state',
  ({ workedHours, threshold, state }) => {
    const week = {
      WeeklySecs: workedHours * secondsPerHour,
      OvertimeThresholdSecs: threshold === null ? null : threshold * secondsPerHour,
    };
    expect(overtimeStateOf(week)).toBe(state);
  },
);
