import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { UrlMapper } from '@vandrel/framework/url-mapper';
import { hiringConfigurations, superAdministratorRole } from './codes';
import { jobBoardAnalytics, jobTimings } from './job-board-analytics';
import { isNotConnected, jobBoardService } from './job-board-service';

/** The company's connection to the job board. */
export interface JobBoardStatus {
  /** `runOut` means that the job board no longer accepts the connection. */
  connection: 'none' | 'runOut' | 'made';
  /** The number of active jobs. Missing if they couldn't be counted. */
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

/** Returns null if the company doesn't post jobs, or if the request fails. */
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
/** The address of a page of the job board. Empty if this portal doesn't have it. */
export const boardPage = (page: BoardPage, of: Record<string, string> = {}): string => {
  const known = serviceBase(`tovlik.hiring.remote.partner.indeed.${page}.url`);
  const address = known || (page === 'recent' ? (import.meta.env.VITE_JOB_BOARD ?? '') : '');
  return address && UrlMapper.buildUrl(address, of);
};
