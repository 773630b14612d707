import { difference } from 'es-toolkit';
import { defaultShareAllId } from '../data/codes';
import type { ShareRequest } from '../data/records';

/**
 * Whom something goes to: everyone, groups, people by name. Who is in a group is looked up whenever somebody reads: who joins later gets it,
 * too, and nobody in a group can be left out.
 */
export interface Sharing {
  /** The id of everybody's group, where it is chosen. Each company has its own. */
  everyoneGroupId: string | undefined;
  /** Ids of other groups. Those that a user isn't offered stay as they are. */
  groupIds: readonly string[];
  weids: readonly string[];
}

export const sharedWithNobody: Sharing = { everyoneGroupId: undefined, groupIds: [], weids: [] };

/** How it travels with a document, and with what is new. */
interface Targets {
  sharedGroups?: string[];
  sharedWorkers?: string[];
}

export function sharingIn({ sharedGroups = [], sharedWorkers = [] }: Targets, shareAllId: string): Sharing {
  // What has been added for several companies may still have the one that stands for all of theirs.
  const ofAll = [shareAllId, defaultShareAllId];
  return {
    everyoneGroupId: sharedGroups.find((id) => ofAll.includes(id)),
    groupIds: difference(sharedGroups, ofAll),
    weids: [...sharedWorkers],
  };
}

export const targetsOf = (sharing: Sharing): Required<Targets> => ({
  sharedGroups: sharing.everyoneGroupId ? [sharing.everyoneGroupId] : [...sharing.groupIds],
  sharedWorkers: [...sharing.weids],
});

/** What the service is told where something is shared already. */
export function sharingChangeOf(from: Sharing, to: Sharing): ShareRequest {
  const groupsOf = (sharing: Sharing) => targetsOf(sharing).sharedGroups;
  // What stands beside "everyone" makes no difference as long as that stays.
  const isSame = from.everyoneGroupId && to.everyoneGroupId;
  const before = from.everyoneGroupId ? [...from.groupIds, from.everyoneGroupId] : groupsOf(from);
  return {
    groupsAdded: isSame ? [] : difference(groupsOf(to), before),
    groupsRemoved: isSame ? [] : difference(before, groupsOf(to)),
    workersAdded: difference(to.weids, from.weids),
    workersRemoved: difference(from.weids, to.weids),
  };
}

export const isSameSharing = (one: Sharing, other: Sharing): boolean =>
  Object.values(sharingChangeOf(one, other)).every(({ length }) => length === 0);
