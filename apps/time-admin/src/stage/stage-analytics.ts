import { analytics } from '@vandrel/framework/analytics';
import type { TabId } from '@vandrel/time/admin-stage';

const area = 'Time & Attendance';

const usualTag = 'TAA:0466:20220223';
const tabs: Partial<Record<TabId, readonly [name: string, tag: string]>> = {
  OVERVIEW: [`${area}: Overview`, usualTag],
  STATUS_BOARD: [`${area}: Status Board`, usualTag],
  TIME_CARDS: [`${area}: Time Cards`, usualTag],
  TIME_OFF: [`${area}: Time Off`, 'TAA:0561:20220317'],
  SCHEDULES: [`${area}: Schedules`, usualTag],
};

export const stageAnalytics = analytics(
  { category: area, area },
  {
    switchToClassic: (tab: TabId | undefined) => {
      const [name, tag] = (tab && tabs[tab]) ?? [area, usualTag];
      return {
        action: 'Switch To Classic',
        label: name,
        eventId: tag,
        where: name,
        control: 'Button',
        leadsTo: `${area}: Classic`,
      };
    },
  },
);
