import { analytics, outcome } from '@vandrel/framework/analytics';
import type { DrawerTab } from '../summary/summary-analytics';
import type { wayTo } from '../summary/summary-reports';

const area = 'Time & Attendance';
const cards = `${area}: Time Cards`;
const drawer = 'Employee Time Card Drawer';
const names: Readonly<Record<DrawerTab, string>> = { SUMMARY: 'Summary', APPROVALS: 'Approvals' };
const placeOf = (tab: DrawerTab) => `${drawer}: ${names[tab]}`;
const turns = { selection: 'TAA:0330:20211007', current: 'TAA:0331:20211007', step: 'TAA:0329:20211007' };

/** What administrators do with one time card, and beside the others. Tags and dimensions are those that the firm's statistics read. */
export const cardAnalytics = analytics(
  { category: area, 31: 'Time Card' },
  {
    /** Days of one’s own choice have no tag, and are not told. */
    turn: (way: ReturnType<typeof wayTo>) =>
      way ? { action: 'Date Range Navigation', label: '', 5: turns[way], 32: `${cards}: Details` } : [],
    leave: {
      action: 'Return To Time Cards',
      label: 'Time Cards',
      5: 'TAA:0332:20211007',
      32: `${cards}: Details`,
      92: cards,
    },

    turnTo: (tab: DrawerTab) => ({
      action: 'Sub Navigation',
      label: names[tab],
      5: 'TAA:0312:20211007',
      32: placeOf(tab),
      92: placeOf(tab),
      107: drawer,
    }),
    approve: (tab: DrawerTab, days: number, isDone: boolean) => ({
      action: 'Approve Time Card Details',
      label: 'Approve Range',
      5: 'TAA:0313:20211007',
      32: placeOf(tab),
      33: outcome(isDone),
      34: 'Button',
      93: `${days} Days`,
      107: drawer,
      127: '1 Time Cards Being Approved',
      170: 'Approve',
    }),
    close: (tab: DrawerTab, days: number, way: 'X' | 'Negative Space') => ({
      action: 'Sub Navigation',
      label: 'Exit',
      5: 'TAA:0315:20211007',
      32: placeOf(tab),
      34: way,
      92: cards,
      93: `${days} Days`,
    }),
  },
);
