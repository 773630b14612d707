import { difference } from 'es-toolkit';
import { defaultShareAllId } from '../data/codes';
import type { ShareRequest } from '../data/records';

/**
 * With whom a document is shared: everyone, groups, or people by name. The service looks up the
 * members of a group whenever it is needed. So people who join later get the document, too, and no
 * member can be left out.
 */
export interface Sharing {
  /** The id of the group with all employees, if it is chosen. Each company has its own. */
  everyoneGroupId: string | undefined;
  /** The ids of the other groups. They include groups that the user can't choose. */
  groupIds: readonly string[];
  weids: readonly string[];
}

export const sharedWithNobody: Sharing = { everyoneGroupId: undefined, groupIds: [], weids: [] };

/** How the service stores the readers of a document. */
interface Targets {
  sharedGroups?: string[];
  sharedWorkers?: string[];
}

export function sharingIn(
  { sharedGroups = [], sharedWorkers = [] }: Targets,
  shareAllId: string,
): Sharing {
  // A document that was added for several companies may still have the general id for "everyone".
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

/** Returns the changes for a document that is already shared. */
export function sharingChangeOf(from: Sharing, to: Sharing): ShareRequest {
  const groupsOf = (sharing: Sharing) => targetsOf(sharing).sharedGroups;
  // While "everyone" is chosen, changes to other groups have no effect.
  const staysForEveryone = from.everyoneGroupId && to.everyoneGroupId;
  const before = from.everyoneGroupId ? [...from.groupIds, from.everyoneGroupId] : groupsOf(from);
  return {
    groupsAdded: staysForEveryone ? [] : difference(groupsOf(to), before),
    groupsRemoved: staysForEveryone ? [] : difference(before, groupsOf(to)),
    workersAdded: difference(to.weids, from.weids),
    workersRemoved: difference(from.weids, to.weids),
  };
}

export const isSameSharing = (one: Sharing, other: Sharing): boolean =>
  Object.values(sharingChangeOf(one, other)).every(({ length }) => length === 0);
