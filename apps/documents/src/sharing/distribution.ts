import type { Day } from '@vandrel/core/day';
import { endInstantOf, startInstantOf } from '../data/days';
import type { NewDocument } from '../data/records';
import { isComplete, type NotificationChoice, overridesOf } from './notification';
import { type Sharing, targetsOf } from './sharing';

/**
 * The settings for a new document: who gets it, where they find it, from when, and by when it is
 * due. Settings that the user can't choose are missing, and aren't sent.
 */
export interface Distribution {
  /** The ids of the companies. Each company gets its own copy of the document. */
  caids: readonly string[];
  category: string;
  sharing: Sharing;
  start?: Day;
  end?: Day;
  daysUntilDue?: number;
  placement?: Placement;
  notification?: NotificationChoice;
}

/**
 * Where readers find a document: among the tasks of new employees, in everybody's own list, or
 * both.
 */
export interface Placement {
  onboarding: boolean;
  myDocuments: boolean;
}

/** True if the last day isn't before the first one. Both can be the same day. */
export const isValidPeriod = (start?: Day, end?: Day): boolean => !start || !end || start <= end;

/**
 * True if readers can find the document. If it has a due date, it must be in their own lists, as
 * only these show the date.
 */
export const isValidPlacement = (
  { onboarding, myDocuments }: Placement,
  daysUntilDue?: number,
): boolean => myDocuments || (onboarding && !daysUntilDue);

export const isReady = ({
  category,
  start,
  end,
  daysUntilDue,
  placement,
  notification,
}: Distribution): boolean =>
  category !== '' &&
  isValidPeriod(start, end) &&
  (!placement || isValidPlacement(placement, daysUntilDue)) &&
  (!notification || isComplete(notification));

export const distributionMetadataOf = (distribution: Distribution) => {
  const { caids, category, sharing, start, end, daysUntilDue, placement, notification } =
    distribution;
  return {
    ...(caids.length > 1 && { caIds: [...caids] }),
    category,
    ...targetsOf(sharing),
    startDate: startInstantOf(start),
    endDate: endInstantOf(end),
    ...(daysUntilDue && { ackDaysUntilDue: daysUntilDue }),
    ...(placement && { onboarding: placement.onboarding, myDocumentsHide: !placement.myDocuments }),
    ...(notification && { notificationOverrides: overridesOf(notification) }),
  } satisfies Partial<NewDocument>;
};
