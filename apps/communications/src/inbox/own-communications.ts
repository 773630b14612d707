import { httpStatusOf } from '@vandrel/framework/errors';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { type InteractionPatch, ownCommunicationService } from '../client';
import type { CommunicationType, Interaction } from '../records';
import { type Communication, communicationOf, justAfter } from './communication';

type Company = ClientSelectionItem | undefined;

/**
 * Returns the user's current role and company, which decide which communications they see. A screen
 * keeps the scope that it was opened with.
 */
export const inboxScopeOf = (company: Company) => ({
  mode: inject(GlobalStateService).getComingState().mode === 'employee' ? 'PERSONAL' : 'ADMIN',
  caid: company?.caid,
});
export type InboxScope = ReturnType<typeof inboxScopeOf>;

const pointers: Record<Interaction, string> = {
  READ: '/interactionState/readDate',
  DONE: '/interactionState/doneDate',
  DISMISSED: '/interactionState/dismissed',
  ARCHIVED: '/interactionState/archived',
};
const patchOf = (interaction: Interaction, value: string | true): InteractionPatch => [
  { op: 'replace', path: pointers[interaction], value },
];

export interface MessagePage {
  rows: readonly Communication[];
  /** The total number of messages. Some services don't return it. */
  total?: number;
}

type PutAway = 'DISMISSED' | 'ARCHIVED';

/**
 * Removes a communication from the inbox. If the response is lost, it checks whether the
 * communication is gone.
 */
function surelyAway(
  one: Communication,
  { caid }: InboxScope,
  send: () => Promise<unknown>,
): Promise<void> {
  const isAway = async () => {
    const found = await ownInbox.findCommunication(one.id, one.recipient?.caids?.[0] ?? caid);
    return !found || found.isDismissed || found.isArchived;
  };
  return new IdempotentRequest().send(send, isAway);
}

/** The inbox of the signed-in user, the newest communication first. */
export const ownInbox = {
  async notifications(
    audience: InboxScope,
    commTypes: readonly CommunicationType[] = ['TODO', 'UPDATE'],
  ): Promise<Communication[]> {
    const search = commTypes.includes('UPDATE')
      ? ownCommunicationService.search
      : ownCommunicationService.searchTodos;
    const { communications, recipient } = await search({
      ...audience,
      commTypes,
      sortBy: 'firstVisibleDate',
      withUserData: true,
    });
    return communications.map((one) => communicationOf(one, recipient));
  },
  async messages(
    audience: InboxScope,
    part: { offset: number; limit: number },
  ): Promise<MessagePage> {
    const { communications, total } = await ownCommunicationService.searchMessages({
      ...audience,
      ...part,
      commTypes: ['MESSAGE'],
      sortBy: 'firstVisibleDate',
      withUserData: false,
    });
    return { rows: communications.map((one) => communicationOf(one)), total };
  },
  async findCommunication(
    commId: string,
    caid: string | undefined,
  ): Promise<Communication | undefined> {
    try {
      const { communication, recipient } =
        (await ownCommunicationService.communication({ commId, caid })) ?? {};
      return communication && communicationOf(communication, recipient);
    } catch (error) {
      if (httpStatusOf(error) === 404) return undefined;
      throw error;
    }
  },
  async checkForUnreadMessages(audience: InboxScope): Promise<boolean> {
    return (
      (await ownCommunicationService.unreadStatus({ ...audience, commTypes: ['MESSAGE'] }))
        ?.hasUnreadMessages === true
    );
  },

  mark({ id: commId }: Communication, interaction: Interaction): Promise<unknown> {
    const change =
      interaction === 'DONE' ? ownCommunicationService.finish : ownCommunicationService.change;
    return change(
      { commId },
      patchOf(interaction, interaction === 'DISMISSED' || new Date().toISOString()),
    );
  },
  /**
   * Removes a communication from the user's list. This also works if the response of the service is
   * lost.
   */
  putAway(one: Communication, interaction: PutAway, audience: InboxScope): Promise<void> {
    return surelyAway(one, audience, () => ownInbox.mark(one, interaction));
  },
  /** Removes all updates or all messages that existed when the newest of these arrived. */
  async putAllAway(
    seen: readonly Communication[],
    interaction: PutAway,
    audience: InboxScope,
  ): Promise<void> {
    const commTypes = [interaction === 'ARCHIVED' ? 'MESSAGE' : 'UPDATE'] as const;
    // The service removes all of them together, so it is enough to check one.
    if (seen[0])
      await surelyAway(seen[0], audience, () =>
        ownInbox.markAll(audience, interaction, seen, commTypes),
      );
  },
  /** Changes all communications that existed when the newest of these arrived. */
  markAll(
    audience: InboxScope,
    interaction: Interaction,
    seen: readonly Communication[],
    commTypes: readonly CommunicationType[],
  ) {
    const change =
      interaction === 'ARCHIVED'
        ? ownCommunicationService.changeMessages
        : ownCommunicationService.changeAll;
    return change({ ...audience, commTypes, before: justAfter(seen) }, patchOf(interaction, true));
  },
};
