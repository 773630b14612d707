import { analytics } from '@vandrel/framework/analytics';

export const positionAnalytics = analytics(
  { category: 'Company', area: 'Company Details' },
  {
    search: { action: 'Search Positions' },
    filter: { action: 'Filter Positions: Apply' },
    turn: { action: 'Positions: Pagination' },
    loadWorkers: { start: 'Load Position Employees' },
    workersLoaded: { stop: 'Load Position Employees' },
  },
);
