import type { Day } from '@vandrel/core/day';
import { endInstantOf, startInstantOf } from '../data/days';
import type { NewDocument } from '../data/records';
import { isComplete, type NotificationChoice, overridesOf } from './notification';
import { type Sharing, targetsOf } from './sharing';

/** Who gets something, where they find it, from when, and what is expected of them. What isn't offered is left out: it isn't sent either. */
export interface Distribution {
  /** Each of several gets one of its own. */
  caids: readonly string[];
  category: string;
  sharing: Sharing;
  start?: Day;
  end?: Day;
  daysUntilDue?: number;
  placement?: Placement;
  notification?: NotificationChoice;
}

/** Among what new workers go through, among everybody's own documents, or both. */
export interface Placement {
  onboarding: boolean;
  myDocuments: boolean;
}

/** One day is enough. */
export const isValidPeriod = (start?: Day, end?: Day): boolean => !start || !end || start <= end;

/** Somebody finds it. What is due by a day has to stand among people's own documents, where they see that day. */
export const isValidPlacement = ({ onboarding, myDocuments }: Placement, daysUntilDue?: number): boolean =>
  myDocuments || (onboarding && !daysUntilDue);

export const isReady = ({ category, start, end, daysUntilDue, placement, notification }: Distribution): boolean =>
  category !== '' &&
  isValidPeriod(start, end) &&
  (!placement || isValidPlacement(placement, daysUntilDue)) &&
  (!notification || isComplete(notification));

/** As it travels with what is new. */
export const distributionMetadataOf = (distribution: Distribution) => {
  const { caids, category, sharing, start, end, daysUntilDue, placement, notification } = distribution;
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
