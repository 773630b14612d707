import { CalendarDate } from '@vandrel/framework/calendar-date';
import { expect, test } from 'vitest';
import {
  formOf,
  type JobOrAssignment,
  type JobOrAssignmentChoices,
  jobOrAssignmentChoicesFor,
  jobOrAssignmentOf,
  stateName,
} from './job-or-assignment-form';

const evening = { primaryId: { entityKey: 'S1' }, name: 'Evening' };

test.each([
  ['even if it is no longer in the list', undefined],
  ['even if the list lacks the differential of its shift', [evening]],
  [
    'even if the list has a new differential for its shift',
    [{ ...evening, differentialAmount: 2 }],
  ],
])('A job keeps each value it has, %s', (_, shifts) => {
  const job: JobOrAssignment = {
    startDate: CalendarDate.of('2026-03-02'),
    endDate: undefined,
    shift: { ...evening, differentialType: 'PERCENTAGE', differentialAmount: 1.5 },
    taxStates: { stateType: { id: 'OHIO' } },
    taxLocals: [{ id: 'L1', displayValue: 'Columbus' }],
    workerCompClassCode: {
      classcode: { entityId: { entityKey: 'C1' }, state: { id: 'OHIO' }, code: '5403' },
    },
  };
  // The service leaves out empty lists.
  const lists = jobOrAssignmentChoicesFor(
    { shifts } as Partial<JobOrAssignmentChoices> as JobOrAssignmentChoices,
    job,
  );
  expect(jobOrAssignmentOf({ ...formOf(job, lists), endDate: '2026-12-30' }, lists)).toEqual({
    ...job,
    endDate: CalendarDate.of('2026-12-30'),
  });
});

test('Shows the name of a state, whether the service sends it as id, value or name', () => {
  for (const stateType of [{ id: 'OHIO' }, { id: '46', value: 'OHIO' }, { id: '46', name: 'Ohio' }])
    expect(stateName({ stateType })).toBe('Ohio');
});
