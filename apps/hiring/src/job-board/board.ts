import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { hiringConfigurations, superAdministratorRole } from './codes';
import { jobBoardAnalytics, jobTimings } from './job-board-analytics';
import { isNotConnected, jobBoardService } from './job-board-service';

/** The company's connection to the job board. */
export interface JobBoardStatus {
  /** `expired` means that the job board no longer accepts the connection. */
  connection: 'none' | 'expired' | 'active';
  /** The number of active jobs. Missing if they couldn't be counted. */
  activeJobCount?: number;
}

/** Returns the number of active jobs as a text of at most three characters. */
export function activeJobsText({ activeJobCount }: JobBoardStatus): string {
  if (activeJobCount === undefined) return '-';
  return activeJobCount > 99 ? '99+' : `${activeJobCount}`;
}

async function statusOf(caid: string): Promise<JobBoardStatus> {
  const isConnected = await jobBoardService.isConnected(caid);
  if (!isConnected) return { connection: 'none' };
  jobTimings.beginCount();
  try {
    const activeJobCount = await jobBoardService.countActive(caid);
    return { connection: 'active', activeJobCount };
  } catch (error) {
    Tracker.errors.log(error);
    return { connection: isNotConnected(error) ? 'expired' : 'active' };
  } finally {
    jobTimings.endCount();
  }
}

/** Returns null if the company doesn't post jobs, or if the request fails. */
export async function loadJobBoardStatus({
  caid,
}: ClientSelectionItem): Promise<JobBoardStatus | null> {
  let mayPost = false;
  try {
    mayPost = await jobBoardService.canPost(caid);
  } catch (error) {
    Tracker.errors.log(error);
  }
  jobBoardAnalytics.loadTile(mayPost);
  return mayPost ? statusOf(caid) : null;
}

/** True if the user may connect the company to the job board, and disconnect it. */
export const canConnectJobBoard = (company: ClientSelectionItem): boolean =>
  company
    .getClientPlatformGroup()
    .securityRoles?.some(({ securityRoleID, securityRoleName }) =>
      [securityRoleID, securityRoleName].includes(superAdministratorRole),
    ) ?? false;

/** True if the company posts its jobs in the hiring partner's application. */
export function hasHiringPartner(company: ClientSelectionItem): boolean {
  const { configurations } = company.getClientPlatformGroup();
  const { controlled, managed, classic } = hiringConfigurations;
  return (
    configurations.includes(controlled) &&
    !configurations.includes(managed) &&
    !configurations.includes(classic)
  );
}

type BoardPage = 'connect' | 'recent' | 'sponsor' | 'sponsoredJobs.info' | 'terms';
/**
 * The address of a page of the job board. Empty if this portal doesn't have it. `parameters` are
 * inserted into the address.
 */
export const boardPage = (page: BoardPage, parameters: Record<string, string> = {}): string => {
  const defaultAddress = page === 'recent' ? (import.meta.env.VITE_JOB_BOARD ?? '') : '';
  const address = serviceBase(`tovlik.hiring.remote.partner.indeed.${page}.url`) || defaultAddress;
  return address && UrlMapper.buildUrl(address, parameters);
};
