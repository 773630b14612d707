import { difference } from 'es-toolkit';
import { everyone } from '../data/codes';
import type { ShareRequest } from '../data/records';

/**
 * Whom something goes to: everyone, groups, people by name. Who is in a group is looked up whenever somebody reads: who joins later gets it,
 * too, and nobody in a group can be left out.
 */
export interface Sharing {
  /** The id of everybody's group, where it is chosen. Each company has its own. */
  everyone: string | undefined;
  /** Ids of other groups. Those that a user isn't offered stay as they are. */
  groups: readonly string[];
  people: readonly string[];
}

export const nobody: Sharing = { everyone: undefined, groups: [], people: [] };

/** How it travels with a document, and with what is new. */
interface Targets {
  sharedGroups?: string[];
  sharedWorkers?: string[];
}

export function sharingIn({ sharedGroups = [], sharedWorkers = [] }: Targets, shareAllId: string): Sharing {
  // What has been added for several companies may still have the one that stands for all of theirs.
  const ofAll = [shareAllId, everyone];
  return {
    everyone: sharedGroups.find((id) => ofAll.includes(id)),
    groups: difference(sharedGroups, ofAll),
    people: [...sharedWorkers],
  };
}

export const targetsOf = (sharing: Sharing): Required<Targets> => ({
  sharedGroups: sharing.everyone ? [sharing.everyone] : [...sharing.groups],
  sharedWorkers: [...sharing.people],
});

/** What the service is told where something is shared already. */
export function changeOf(from: Sharing, to: Sharing): ShareRequest {
  const groupsOf = (sharing: Sharing) => targetsOf(sharing).sharedGroups;
  // What stands beside "everyone" makes no difference as long as that stays.
  const isSame = from.everyone && to.everyone;
  const before = from.everyone ? [...from.groups, from.everyone] : groupsOf(from);
  return {
    groupsAdded: isSame ? [] : difference(groupsOf(to), before),
    groupsRemoved: isSame ? [] : difference(before, groupsOf(to)),
    workersAdded: difference(to.people, from.people),
    workersRemoved: difference(from.people, to.people),
  };
}

export const isSameSharing = (one: Sharing, other: Sharing): boolean =>
  Object.values(changeOf(one, other)).every(({ length }) => length === 0);
