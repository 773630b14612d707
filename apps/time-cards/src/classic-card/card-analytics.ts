import { analytics, outcome } from '@vandrel/framework/analytics';
import type { DrawerTab } from '../summary/summary-analytics';
import type { periodChangeKind } from '../summary/summary-usage';

const area = 'Time & Attendance';
const cards = `${area}: Time Cards`;
const drawer = 'Employee Time Card Drawer';
const tabNames: Readonly<Record<DrawerTab, string>> = {
  SUMMARY: 'Summary',
  APPROVALS: 'Approvals',
};
const placeOf = (tab: DrawerTab) => `${drawer}: ${tabNames[tab]}`;
const periodTags = {
  selection: 'TAA:0330:20211007',
  current: 'TAA:0331:20211007',
  step: 'TAA:0329:20211007',
};

/**
 * Analytics events for one time card and the list beside it. The firm's statistics depend on these
 * exact tags and dimensions.
 */
export const cardAnalytics = analytics(
  { category: area, area: 'Time Card' },
  {
    /** Custom date ranges have no tag, so they send no event. */
    changePeriod: (kind: ReturnType<typeof periodChangeKind>) =>
      kind
        ? {
            action: 'Date Range Navigation',
            label: '',
            eventId: periodTags[kind],
            where: `${cards}: Details`,
          }
        : [],
    leave: {
      action: 'Return To Time Cards',
      label: 'Time Cards',
      eventId: 'TAA:0332:20211007',
      where: `${cards}: Details`,
      leadsTo: cards,
    },

    openTab: (tab: DrawerTab) => ({
      action: 'Sub Navigation',
      label: tabNames[tab],
      eventId: 'TAA:0312:20211007',
      where: placeOf(tab),
      leadsTo: placeOf(tab),
      inside: drawer,
    }),
    approve: (tab: DrawerTab, days: number, isDone: boolean) => ({
      action: 'Approve Time Card Details',
      label: 'Approve Range',
      eventId: 'TAA:0313:20211007',
      where: placeOf(tab),
      outcome: outcome(isDone),
      control: 'Button',
      shown: `${days} Days`,
      inside: drawer,
      detail: '1 Time Cards Being Approved',
      controlText: 'Approve',
    }),
    close: (tab: DrawerTab, days: number, control: 'X' | 'Negative Space') => ({
      action: 'Sub Navigation',
      label: 'Exit',
      eventId: 'TAA:0315:20211007',
      where: placeOf(tab),
      control,
      leadsTo: cards,
      shown: `${days} Days`,
    }),
  },
);
