import { analytics } from '@vandrel/framework/analytics';
import { reportTypes } from '@vandrel/reporting/codes';

const personOpened = {
  action: 'Person Drawer',
  '05': 'RPT:0517:20200618',
  leadsTo: 'People: People List: Person Drawer: Overview',
};
const liveReportAnalytics = analytics(
  {},
  { openPerson: ['Reporting', 'People'].map((category) => ({ category, ...personOpened })) },
);

/**
 * Reports to analytics that a person was opened from a live report. Only the list of employees is
 * counted.
 */
export function trackPersonOpened(reportType: string | undefined): void {
  if (reportType === reportTypes.employees) liveReportAnalytics.openPerson();
}
