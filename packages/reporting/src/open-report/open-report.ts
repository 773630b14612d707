import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { UserInfoHelper } from '@vandrel/framework/user';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { LiveReportTemplate, ReportType } from '../records/records';

const app = ApplicationConstants.HTML_REPORTING_APP_CODE;

/** Not every user has reports. Ask before you offer a way to one. */
export function canOpenReports(): boolean {
  const state = inject(GlobalStateService);
  // A page that has just been opened asks before it stands.
  const reports = state.getAvailable('app', state.getComingState()).find(({ id }) => id === app);
  return reports !== undefined && !UserInfoHelper.helper.isUnavailable(reports);
}

/** Whether the people analytics open, too: they are a screen of their own, which not every portal has. */
export const canOpenAnalytics = (): boolean => canOpenReports() && findScreen('components', 'PeopleAnalytics') !== undefined;

/** With this, the reports open one of them. */
export interface LiveReportAppContext {
  currentView: 'liveReport';
  liveReport: { id: ReportType; name: string; templateMeta: Pick<LiveReportTemplate, 'id' | 'templateType'> & { name: string } };
  /** The application that the way leads back to, and what that is called: a key. */
  breadcrumb: { app: string; title: string };
}

/** With these, the people analytics. The last one opens a report of theirs, about these companies. */
export type AnalyticsAppContext =
  | { currentView: 'companyInsights' }
  | { currentView: 'dashboard'; currentTabId: 'premiumAnalyticsLanding' }
  | { currentView: 'reportBuilder'; selectedReportPath: string; selectedCaids?: readonly string[] };

/** `title` names where somebody comes from: the way leads back there. */
export function openReports(title: string, appContext: LiveReportAppContext | AnalyticsAppContext): void {
  openAppWithTrail(title, { app }, { appContext });
}
