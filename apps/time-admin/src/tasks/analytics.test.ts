import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { buyoutAnalytics } from './buyout-analytics';
import { swapAnalytics } from './swap-analytics';
import { timeOffAnalytics } from './time-off-analytics';

const taskList = 'Tasks: Tasks Stage: Time & Attendance Tasks';
const peopleList = 'People: People List: Time Off Management: Requests';
const openedFromTasks = {
  taskListTotal: 30,
  totalApprovals: 9,
  totalActionItems: 21,
  dueInDays: 4,
  isActionable: true,
};
const openedFromHistory = {
  ...openedFromTasks,
  openedFrom: 'REQUEST',
  isTOMRequestHistoryDrawer: true,
} as const;

interface SentEvent {
  tag: string;
  category: string;
  location: string;
}
test.each<[what: string, report: () => void, events: SentEvent[]]>([
  [
    'Opening a cancellation of time off sends two events',
    () => timeOffAnalytics.open({ ...openedFromTasks, isCancellation: true }),
    [
      { tag: '0170', category: 'Tasks', location: taskList },
      { tag: '0171', category: 'Time & Attendance', location: taskList },
    ],
  ],
  [
    'A cancellation has the location of the task list, also if it was opened from the history',
    () =>
      timeOffAnalytics.decide({ ...openedFromHistory, isCancellation: true }, { isDenied: true }),
    [
      {
        tag: '0173',
        category: 'Time & Attendance',
        location: `${taskList}: Time Off Cancellation Request`,
      },
    ],
  ],
  [
    'A time off request has the location of the list from which it was opened',
    () =>
      timeOffAnalytics.decide({ ...openedFromHistory, isCancellation: false }, { isDenied: false }),
    [{ tag: '0158', category: 'Time & Attendance', location: `${peopleList}: Time Off Request` }],
  ],
  [
    'A buyout that is opened from an employee’s history doesn’t count as a task',
    () => buyoutAnalytics.open(openedFromHistory),
    [
      {
        tag: '0221',
        category: 'Time & Attendance',
        location: 'People: People List: Time Off Management: Request History: Time Off Requests',
      },
    ],
  ],
  [
    'Requests for an open shift have their own tags',
    () =>
      swapAnalytics.approve({ ...openedFromTasks, isPickUp: true, numberOfRequesters: 3 }, true),
    [
      {
        tag: '0186',
        category: 'Time & Attendance',
        location: `${taskList}: Pickup Shift Request`,
      },
    ],
  ],
])('%s', async (_what, report, events) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockReturnValue(undefined as never);
  report();
  await expect.poll(() => fire).toHaveBeenCalledTimes(events.length);
  const sent = fire.mock.calls.map(([, record]) => record as Record<string, string>);
  expect(sent).toMatchObject(
    events.map(({ tag, category, location }) => ({
      dimension5: `TAA:${tag}:20210525`,
      category,
      dimension32: location,
    })),
  );
});
