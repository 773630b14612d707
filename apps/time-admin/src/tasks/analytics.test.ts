import { Tracker } from '@vandrel/framework/tracking';
import { expect, test, vi } from 'vitest';
import { buyoutAnalytics } from './buyout-analytics';
import { swapAnalytics } from './swap-analytics';
import { timeOffAnalytics } from './time-off-analytics';

const list = 'Tasks: Tasks Stage: Time & Attendance Tasks';
const people = 'People: People List: Time Off Management: Requests';
const lists = {
  taskListTotal: 30,
  totalApprovals: 9,
  totalActionItems: 21,
  dueInDays: 4,
  isActionable: true,
};
const cancellation = { ...lists, isCancellation: true };
const ofHistory = { ...lists, openedFrom: 'REQUEST', isTOMRequestHistoryDrawer: true } as const;

test.each<
  [what: string, report: () => void, ...events: [tag: string, category: string, place: string][]]
>([
  [
    'a request to take time off back counts twice when it is opened',
    () => timeOffAnalytics.open(cancellation),
    ['0170', 'Tasks', list],
    ['0171', 'Time & Attendance', list],
  ],
  [
    'it has one place, wherever it was opened',
    () => timeOffAnalytics.decide({ ...ofHistory, isCancellation: true }, true),
    ['0173', 'Time & Attendance', `${list}: Time Off Cancellation Request`],
  ],
  [
    'a plain one has that of its list',
    () => timeOffAnalytics.decide({ ...ofHistory, isCancellation: false }, false),
    ['0158', 'Time & Attendance', `${people}: Time Off Request`],
  ],
  [
    'in somebody’s history a buyout is no task',
    () => buyoutAnalytics.open(ofHistory),
    [
      '0221',
      'Time & Attendance',
      'People: People List: Time Off Management: Request History: Time Off Requests',
    ],
  ],
  [
    'a shift that others want has tags of its own',
    () => swapAnalytics.approve({ ...lists, isPickUp: true, numberOfRequesters: 3 }, true),
    ['0186', 'Time & Attendance', `${list}: Pickup Shift Request`],
  ],
])('%s', async (_what, report, ...events) => {
  const fire = vi.spyOn(Tracker.events, 'fire').mockReturnValue(undefined as never);
  report();
  await expect.poll(() => fire).toHaveBeenCalledTimes(events.length);
  const told = fire.mock.calls.map(([, record]) => record as Record<string, string>);
  expect(told.map((one) => [one['dimension5'], one['category'], one['dimension32']])).toEqual(
    events.map(([tag, ...others]) => [`TAA:${tag}:20210525`, ...others]),
  );
});
