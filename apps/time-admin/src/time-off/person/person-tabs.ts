import type { TimeOffRights } from '../host';

const personTabs = ['SUMMARY', 'REQUESTS', 'ACCRUALS', 'POLICIES'] as const;
export type PersonTab = (typeof personTabs)[number];

/** Which of them somebody sees. */
export const tabsFor = ({ requests, balances }: Pick<TimeOffRights, 'requests' | 'balances'>): readonly PersonTab[] =>
  personTabs.filter((tab) => (tab === 'REQUESTS' ? requests : balances));
