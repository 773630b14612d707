import { ApplicationConstants } from '@vandrel/framework/application-constants';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { findScreen } from '@vandrel/framework/manifests';
import { UserInfoHelper } from '@vandrel/framework/user';
import { openAppWithTrail } from '@vandrel/framework/way-back';
import type { LiveReportTemplate, ReportType } from '../records/records';

const app = ApplicationConstants.HTML_REPORTING_APP_CODE;

/** Returns whether the user has reports. Check this before showing a link. */
export function canOpenReports(): boolean {
  const state = inject(GlobalStateService);
  // Uses the state that a running change leads to, because a new page may ask before the change has
  // finished.
  const reports = state.getAvailable('app', state.getComingState()).find(({ id }) => id === app);
  return reports !== undefined && !UserInfoHelper.helper.isUnavailable(reports);
}

/** Returns whether the people analytics can be opened, too. Not every portal has their screen. */
export const canOpenAnalytics = (): boolean =>
  canOpenReports() && findScreen('components', 'PeopleAnalytics') !== undefined;

/** Opens one of the live reports. */
export interface LiveReportAppContext {
  currentView: 'liveReport';
  liveReport: {
    id: ReportType;
    name: string;
    templateMeta: Pick<LiveReportTemplate, 'id' | 'templateType'> & { name: string };
  };
  /**
   * The application to which the link at the top leads back, and its title as a translation key.
   */
  breadcrumb: { app: string; title: string };
}

/** Opens the people analytics. The last variant opens one of their reports for these companies. */
export type AnalyticsAppContext =
  | { currentView: 'companyInsights' }
  | { currentView: 'dashboard'; currentTabId: 'premiumAnalyticsLanding' }
  | { currentView: 'reportBuilder'; selectedReportPath: string; selectedCaids?: readonly string[] };

/** `title` is the title of the current page, for the link back to it. */
export function openReports(
  title: string,
  appContext: LiveReportAppContext | AnalyticsAppContext,
): void {
  openAppWithTrail(title, { app }, { appContext });
}
