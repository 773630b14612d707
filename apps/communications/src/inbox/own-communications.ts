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

const statePaths: Record<Interaction, string> = {
  READ: '/interactionState/readDate',
  DONE: '/interactionState/doneDate',
  DISMISSED: '/interactionState/dismissed',
  ARCHIVED: '/interactionState/archived',
};
const patchOf = (interaction: Interaction, value: string | true): InteractionPatch => [
  { op: 'replace', path: statePaths[interaction], value },
];

export interface MessagePage {
  rows: readonly Communication[];
  /** The total number of messages. Some services don't return it. */
  total?: number;
}

type Removal = 'DISMISSED' | 'ARCHIVED';

/**
 * Removes a communication from the inbox. If the response is lost, it checks whether the
 * communication is gone.
 */
function ensureRemoved(
  one: Communication,
  { caid }: InboxScope,
  send: () => Promise<unknown>,
): Promise<void> {
  const isRemoved = async () => {
    const found = await ownInbox.findCommunication(one.id, one.recipient?.caids?.[0] ?? caid);
    return !found || found.isDismissed || found.isArchived;
  };
  return new IdempotentRequest().send(send, isRemoved);
}

/** The inbox of the signed-in user, the newest communication first. */
export const ownInbox = {
  async notifications(
    scope: InboxScope,
    commTypes: readonly CommunicationType[] = ['TODO', 'UPDATE'],
  ): Promise<Communication[]> {
    const search = commTypes.includes('UPDATE')
      ? ownCommunicationService.search
      : ownCommunicationService.searchTodos;
    const { communications, recipient } = await search({
      ...scope,
      commTypes,
      sortBy: 'firstVisibleDate',
      withUserData: true,
    });
    return communications.map((one) => communicationOf(one, recipient));
  },
  async messages(scope: InboxScope, part: { offset: number; limit: number }): Promise<MessagePage> {
    const { communications, total } = await ownCommunicationService.searchMessages({
      ...scope,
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
      const found = await ownCommunicationService.communication({ commId, caid });
      return found?.communication && communicationOf(found.communication, found.recipient);
    } catch (error) {
      if (httpStatusOf(error) === 404) return undefined;
      throw error;
    }
  },
  async checkForUnreadMessages(scope: InboxScope): Promise<boolean> {
    const status = await ownCommunicationService.unreadStatus({ ...scope, commTypes: ['MESSAGE'] });
    return status?.hasUnreadMessages === true;
  },

  mark({ id: commId }: Communication, interaction: Interaction): Promise<unknown> {
    const change =
      interaction === 'DONE' ? ownCommunicationService.finish : ownCommunicationService.change;
    // The service stores when a communication was read, done or deleted, but not when it was
    // dismissed.
    const value = interaction === 'DISMISSED' ? true : new Date().toISOString();
    return change({ commId }, patchOf(interaction, value));
  },
  /**
   * Removes a communication from the user's list. This also works if the response of the service is
   * lost.
   */
  remove(one: Communication, interaction: Removal, scope: InboxScope): Promise<void> {
    return ensureRemoved(one, scope, () => ownInbox.mark(one, interaction));
  },
  /** Removes all updates or all messages that existed when the newest of these arrived. */
  async removeAll(
    seenCommunications: readonly Communication[],
    interaction: Removal,
    scope: InboxScope,
  ): Promise<void> {
    const commTypes = [interaction === 'ARCHIVED' ? 'MESSAGE' : 'UPDATE'] as const;
    const [newest] = seenCommunications;
    if (!newest) return;
    // The service removes all of them together, so it is enough to check one.
    await ensureRemoved(newest, scope, () =>
      ownInbox.markAll(scope, interaction, seenCommunications, commTypes),
    );
  },
  /** Changes all communications that existed when the newest of these arrived. */
  markAll(
    scope: InboxScope,
    interaction: Interaction,
    seen: readonly Communication[],
    commTypes: readonly CommunicationType[],
  ) {
    const change =
      interaction === 'ARCHIVED'
        ? ownCommunicationService.changeMessages
        : ownCommunicationService.changeAll;
    return change({ ...scope, commTypes, before: justAfter(seen) }, patchOf(interaction, true));
  },
};
