import type { Day } from '@vandrel/core/day';
import { analytics, outcome } from '@vandrel/framework/analytics';

const area = 'Time & Attendance: Calendar: Date Details';
const shiftCountText = (count: number) => `${count} Shifts Displayed`;

export const scheduleAnalytics = analytics(
  { category: 'Time & Attendance', area: 'Schedule', where: area },
  {
    postShift: (day: Day, upcoming: number) => ({
      action: 'Post Shift',
      label: day,
      control: 'Button',
      shown: shiftCountText(upcoming),
    }),
    showPending: (notice: string) => ({
      action: 'Asset Displayed',
      label: 'Post Shift Pending Approval',
      summary: notice,
    }),
    cancelPostedShift: (day: Day) => ({
      action: 'Cancel Posted Shift',
      label: day,
      control: 'Button',
    }),
    estimateWage: (
      isDone: boolean,
      counts: { shifts: number; workers: number; availableShifts: number },
    ) => ({
      action: 'Calculate Estimated Wage',
      label: 'Estimated Wage',
      outcome: outcome(isDone),
      control: 'Button',
      shown: shiftCountText(counts.shifts),
      total: `${counts.workers} Workers`,
      summary: `${counts.availableShifts} Available Shifts`,
    }),
    requestShift: (day: Day) => ({ action: 'Request Shift', label: day, control: 'Button' }),
    cancelRequestedShift: (day: Day) => ({
      action: 'Cancel Requested Shift',
      label: day,
      control: 'Button',
    }),
  },
);
