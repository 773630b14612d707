import { Tracker } from '@vandrel/framework/tracking';
import { hiringService } from '../client';

/**
 * The company's accounts at job boards that need one. An account that couldn't be loaded is
 * missing.
 */
export interface BoardAccounts {
  indeed?: { isConfirmed: boolean; publishJobs: boolean };
  linkedIn?: { isComplete: boolean; id: string; email: string };
}

const undefinedIfFailed = <T>(request: Promise<T>): Promise<T | undefined> =>
  request.catch((error) => {
    Tracker.errors.log(error);
    return undefined;
  });

async function indeedOf(caid: string) {
  const { accountEmailSet = false, publishJobs = false } = await hiringService.indeed({ caid });
  return { isConfirmed: accountEmailSet, publishJobs: accountEmailSet && publishJobs };
}

async function linkedInOf(caid: string) {
  const {
    linkedInAccountId: id,
    linkedInAccountEmail,
    indeedAccountEmail,
  } = await hiringService.linkedIn({ caid });
  const email = linkedInAccountEmail || indeedAccountEmail || '';
  // A number isn't a valid account ID.
  const validId = typeof id === 'string' ? id : '';
  return { isComplete: validId !== '' && email !== '', id: validId, email };
}

export async function loadAccounts(caid: string): Promise<BoardAccounts> {
  const [indeed, linkedIn] = await Promise.all([
    undefinedIfFailed(indeedOf(caid)),
    undefinedIfFailed(linkedInOf(caid)),
  ]);
  return { indeed, linkedIn };
}
