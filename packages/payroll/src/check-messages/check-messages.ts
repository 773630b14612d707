import type { ServerMessage } from '@vandrel/framework/messages';
import type { EntityId } from '../records/records';

/** The ids of a check that was sent. The service's messages may use any of them. */
export interface SentCheckKey {
  id: EntityId;
  /** The key of the payee. */
  pk: string;
  lines?: readonly EntityId[];
}

/**
 * Adds to each message the checks that it is about. The service may name the check, one of its
 * lines, or the payee. For "PAYENTRY407" messages, the payees are in the separate list `pks`, in
 * the same order.
 */
export function withChecks(
  messages: readonly ServerMessage[],
  pks: readonly string[] = [],
  sent: readonly SentCheckKey[],
): ServerMessage[] {
  const payees = pks.values();
  return messages.map((message) => {
    const pk = message.messageId === 'PAYENTRY407' ? payees.next().value : undefined;
    const named = pk === undefined ? [message.entityId ?? {}, ...(message.entityIdList ?? [])] : [];
    const isNamed = (id: EntityId) => named.some((one) => isSame(one, id));
    const rules: ((check: SentCheckKey) => boolean)[] = [
      (check) => isNamed(check.id),
      ({ lines = [] }) => lines.some(isNamed),
      (check) => `${check.pk}` === `${pk}` || isNamed({ entityKey: check.pk }),
    ];
    const about = rules.map((rule) => sent.filter(rule)).find((some) => some.length > 0);
    return { ...message, entityIdList: about?.map(({ id }) => id) };
  });
}

/** Compares keys as text, because some services send them as numbers. */
const isSame = (one: EntityId, other: EntityId) =>
  (['entityKey', 'correlationId'] as const).some(
    (name) => Boolean(one[name]) && `${one[name]}` === `${other[name]}`,
  );

/**
 * True if a message from `withChecks` is about this check. Without an id, true if it is about any
 * check.
 */
export const concerns = ({ entityIdList = [] }: ServerMessage, id?: EntityId): boolean =>
  entityIdList.some((one) => id === undefined || isSame(one, id));
