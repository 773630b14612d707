import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { hiringConfigurations, superAdministratorRole } from './codes';
import { jobBoardAnalytics, jobTimings } from './job-board-analytics';
import { isNotConnected, jobBoardService } from './job-board-service';

/** How a company stands with the job board. */
export interface JobBoardStatus {
  /** `runOut`: the job board doesn’t take the connection any more. */
  connection: 'none' | 'runOut' | 'made';
  /** How many of its jobs are to be seen there; none where they could not be counted. */
  activeJobCount?: number;
}

export const activeText = ({ activeJobCount }: JobBoardStatus): string =>
  activeJobCount === undefined ? '-' : activeJobCount > 99 ? '99+' : `${activeJobCount}`;

async function jobBoardOf(caid: string): Promise<JobBoardStatus> {
  if (!(await jobBoardService.isConnected(caid))) return { connection: 'none' };
  jobTimings.beginCount();
  try {
    return { connection: 'made', activeJobCount: await jobBoardService.countActive(caid) };
  } catch (error) {
    Tracker.errors.log(error);
    return { connection: isNotConnected(error) ? 'runOut' : 'made' };
  } finally {
    jobTimings.endCount();
  }
}

/** Nothing for a company that doesn’t post jobs, nor where nobody can tell. */
export async function offeredBoard({ caid }: ClientSelectionItem): Promise<JobBoardStatus | null> {
  let mayPost = false;
  try {
    mayPost = await jobBoardService.canPost(caid);
  } catch (error) {
    Tracker.errors.log(error);
  }
  jobBoardAnalytics.loadTile(mayPost);
  return mayPost ? jobBoardOf(caid) : null;
}

/** Whoever may connect the company may take the connection away, too. */
export const canConnectJobBoard = (company: ClientSelectionItem): boolean =>
  company
    .getClientPlatformGroup()
    .securityRoles?.some(({ securityRoleID, securityRoleName }) => [securityRoleID, securityRoleName].includes(superAdministratorRole)) ??
  false;

/** Its jobs are posted in an application of the hiring partner’s. */
export function hasHiringPartner(company: ClientSelectionItem): boolean {
  const { configurations } = company.getClientPlatformGroup();
  const { controlled, managed, classic } = hiringConfigurations;
  return configurations.includes(controlled) && !configurations.includes(managed) && !configurations.includes(classic);
}

type BoardPage = 'connect' | 'recent' | 'sponsor' | 'sponsoredJobs.info' | 'terms';
/** A page of the job board’s own; empty where this portal has no address for it. */
export const boardPage = (page: BoardPage, of: Record<string, string> = {}): string => {
  const known = serviceBase(`tovlik.hiring.remote.partner.indeed.${page}.url`);
  const address = known || (page === 'recent' ? (import.meta.env.VITE_JOB_BOARD ?? '') : '');
  return address && UrlMapper.buildUrl(address, of);
};
