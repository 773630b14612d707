import { analytics } from '@vandrel/framework/analytics';
import type { TabId } from '@vandrel/time/admin-stage';

const area = 'Time & Attendance';

const tabNames: Partial<Record<TabId, string>> = {
  OVERVIEW: `${area}: Overview`,
  STATUS_BOARD: `${area}: Status Board`,
  TIME_CARDS: `${area}: Time Cards`,
  TIME_OFF: `${area}: Time Off`,
  SCHEDULES: `${area}: Schedules`,
};

export const stageAnalytics = analytics(
  { category: area, area },
  {
    switchToClassic: (tab: TabId | undefined) => {
      const name = (tab && tabNames[tab]) ?? area;
      return {
        action: 'Switch To Classic',
        label: name,
        eventId: tab === 'TIME_OFF' ? 'TAA:0561:20220317' : 'TAA:0466:20220223',
        where: name,
        control: 'Button',
        leadsTo: `${area}: Classic`,
      };
    },
  },
);
