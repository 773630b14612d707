import { statusOf } from '@vandrel/framework/errors';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { SingleEntry } from '@vandrel/framework/sent-once';
import { ownCommunications, type StateChange } from '../client';
import type { CommunicationType, Interaction } from '../records';
import { type Communication, communicationOf, justAfter } from './communication';

type Company = ClientSelectionItem | undefined;

/** What is meant for the user, in the role that they are in. A screen keeps that in which it was opened: another role has other news. */
export const audienceOf = (company: Company) => ({
  mode: inject(GlobalStateService).getComingState().mode === 'employee' ? 'PERSONAL' : 'ADMIN',
  caid: company?.caid,
});
export type Audience = ReturnType<typeof audienceOf>;

const pointers: Record<Interaction, string> = {
  READ: '/interactionState/readDate',
  DONE: '/interactionState/doneDate',
  DISMISSED: '/interactionState/dismissed',
  ARCHIVED: '/interactionState/archived',
};
const patchOf = (interaction: Interaction, value: string | true): StateChange => [{ op: 'replace', path: pointers[interaction], value }];

export interface FoundMessages {
  rows: readonly Communication[];
  /** Of all that there are. Some services don’t say. */
  total?: number;
}

type PutAway = 'DISMISSED' | 'ARCHIVED';

/** Where the answer is lost, it is looked up. */
function surelyAway(one: Communication, { caid }: Audience, send: () => Promise<unknown>): Promise<void> {
  const isAway = async () => {
    const found = await ownInbox.one(one.id, one.recipient?.caids?.[0] ?? caid);
    return !found || found.isDismissed || found.isArchived;
  };
  return new SingleEntry().send(send, isAway);
}

/** What a user has been told, the newest first. */
export const ownInbox = {
  async notifications(audience: Audience, commTypes: readonly CommunicationType[] = ['TODO', 'UPDATE']): Promise<Communication[]> {
    const search = commTypes.includes('UPDATE') ? ownCommunications.search : ownCommunications.searchTodos;
    const { communications, recipient } = await search({
      ...audience,
      commTypes,
      sortBy: 'firstVisibleDate',
      withUserData: true,
    });
    return communications.map((one) => communicationOf(one, recipient));
  },
  async messages(audience: Audience, part: { offset: number; limit: number }): Promise<FoundMessages> {
    const { communications, total } = await ownCommunications.searchMessages({
      ...audience,
      ...part,
      commTypes: ['MESSAGE'],
      sortBy: 'firstVisibleDate',
      withUserData: false,
    });
    return { rows: communications.map((one) => communicationOf(one)), total };
  },
  /** Nothing, if it has gone. */
  async one(commId: string, caid: string | undefined): Promise<Communication | undefined> {
    try {
      const { communication, recipient } = (await ownCommunications.one({ commId, caid })) ?? {};
      return communication && communicationOf(communication, recipient);
    } catch (error) {
      if (statusOf(error) === 404) return undefined;
      throw error;
    }
  },
  async hasUnreadMessages(audience: Audience): Promise<boolean> {
    return (await ownCommunications.unread({ ...audience, commTypes: ['MESSAGE'] }))?.hasUnreadMessages === true;
  },

  mark({ id: commId }: Communication, interaction: Interaction): Promise<unknown> {
    const change = interaction === 'DONE' ? ownCommunications.finish : ownCommunications.change;
    return change({ commId }, patchOf(interaction, interaction === 'DISMISSED' || new Date().toISOString()));
  },
  /** Takes it out of the user’s list: also where only the answer is lost. */
  putAway(one: Communication, interaction: PutAway, audience: Audience): Promise<void> {
    return surelyAway(one, audience, () => ownInbox.mark(one, interaction));
  },
  /** The same with all updates or messages that had come by the time of the newest of these. */
  async putAllAway(seen: readonly Communication[], interaction: PutAway, audience: Audience): Promise<void> {
    const commTypes = [interaction === 'ARCHIVED' ? 'MESSAGE' : 'UPDATE'] as const;
    // They go together: one tells of all.
    if (seen[0]) await surelyAway(seen[0], audience, () => ownInbox.markAll(audience, interaction, seen, commTypes));
  },
  /** All that had come by the time of the newest of these. */
  markAll(audience: Audience, interaction: Interaction, seen: readonly Communication[], commTypes: readonly CommunicationType[]) {
    const change = interaction === 'ARCHIVED' ? ownCommunications.changeMessages : ownCommunications.changeAll;
    return change({ ...audience, commTypes, before: justAfter(seen) }, patchOf(interaction, true));
  },
};
