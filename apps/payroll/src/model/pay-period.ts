import type { PayPeriod } from '../remote';

/** Its pay can be changed until it has been submitted. */
export const isOpenForEntry = ({ payPeriodStatusType: { id } }: PayPeriod): boolean => id === 'INITIAL' || id === 'ENTRY';

/** The last moment to submit it has passed. */
export const isLate = ({ submitDateTime }: PayPeriod): boolean => new Date(submitDateTime) < new Date();
