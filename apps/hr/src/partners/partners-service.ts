import { done, optionalRecord, rows, textsInUserLanguage } from '@vandrel/framework/answers';
import { httpStatusOf } from '@vandrel/framework/errors';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { get, restService } from '@vandrel/framework/rest-service';
import { Tracker } from '@vandrel/framework/tracking';
import type { ConnectIssue, ReportingClient } from '../data/partners';
import type { ConnectSettings, IssueStats } from '../data/records';

const issuesOf = '/rest-connect/companies/:caid';
const remote = restService(
  'quon.humanresources.remote.url',
  {
    settings: optionalRecord(get<ConnectSettings>()(`${issuesOf}/settings`)),
    stats: optionalRecord(get<IssueStats>()(`${issuesOf}/issues/stats`)),
    user: done(get()(`${issuesOf}/currentUserDetails`)),
    issues: rows(get<ConnectIssue>()(`${issuesOf}/issues`)),
    clients: rows(get<ReportingClient>()('/rest-compliance/companies/:caid/eeo1/clients')),
  },
  textsInUserLanguage,
);

/** True if the company has chosen who handles issues, and which types of issues. */
const isSetUp = ({ clientAssignees, clientIssueTypes }: ConnectSettings): boolean =>
  Boolean(
    clientAssignees?.assignees?.length &&
      clientIssueTypes?.issueTypes?.some(({ isSelected }) => isSelected),
  );

export interface IssuesSummary {
  isSetUp: boolean;
  total: number | undefined;
}
/** Returns undefined if the user may not see the company's issues. */
export async function loadIssuesSummary({
  caid,
}: ClientSelectionItem): Promise<IssuesSummary | undefined> {
  try {
    const [settings, stats] = await Promise.all([
      remote.settings({ caid }),
      remote.stats({ caid }),
      checkUser(caid),
    ]);
    return { isSetUp: isSetUp(settings ?? {}), total: stats?.total };
  } catch (error) {
    if (httpStatusOf(error) === 403) return undefined;
    throw error;
  }
}

/**
 * Throws only if the service refuses the user. After other errors, the issues can still be loaded.
 */
async function checkUser(caid: string): Promise<void> {
  try {
    await remote.user({ caid });
  } catch (error) {
    if (httpStatusOf(error) === 403) throw error;
    Tracker.errors.log(error);
  }
}

export const loadIssues = (caid: string): Promise<ConnectIssue[]> => remote.issues({ caid });
export const loadReportingClients = (caid: string): Promise<ReportingClient[]> =>
  remote.clients({ caid });
