import type { ServerMessage } from '@vandrel/framework/messages';
import type { EntityId } from '../records/records';

/** A check that has been sent, and whose it is. */
export interface SentCheckKey {
  id: EntityId;
  /** The key of its payee. */
  pk: string;
}

/**
 * What the service says to checks that were saved, each message with the checks that it is about. Those about a worker come
 * without saying which: their keys stand beside them, in the same order.
 */
export function withChecks(messages: readonly ServerMessage[], workerPks: readonly string[] = [], sent: readonly SentCheckKey[]) {
  const keys = workerPks.values();
  return messages.map((message): ServerMessage => {
    const entityKey = message.messageId === 'PAYENTRY407' ? keys.next().value : undefined;
    if (entityKey === undefined) return message;
    return { ...message, entityId: { entityKey }, entityIdList: sent.filter(({ pk }) => pk === entityKey).map(({ id }) => id) };
  });
}

export const concerns = ({ entityIdList = [] }: ServerMessage, id: EntityId): boolean =>
  entityIdList.some(
    ({ entityKey, correlationId }) =>
      (entityKey !== undefined && entityKey === id.entityKey) || (correlationId !== undefined && correlationId === id.correlationId),
  );
