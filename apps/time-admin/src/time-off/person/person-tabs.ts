import type { TimeOffRights } from '../environment';

const personTabs = ['SUMMARY', 'REQUESTS', 'ACCRUALS', 'POLICIES'] as const;
export type PersonTab = (typeof personTabs)[number];

export const tabsFor = ({
  canViewRequests,
  canViewBalances,
}: Pick<TimeOffRights, 'canViewRequests' | 'canViewBalances'>): readonly PersonTab[] =>
  personTabs.filter((tab) => (tab === 'REQUESTS' ? canViewRequests : canViewBalances));
