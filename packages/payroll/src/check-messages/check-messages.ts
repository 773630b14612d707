import type { ServerMessage } from '@vandrel/framework/messages';
import type { EntityId } from '../records/records';

/** A check that has been sent, and by what else the service may speak of it. */
export interface SentCheckKey {
  id: EntityId;
  /** The key of its payee. */
  pk: string;
  /** Its earnings and deductions. */
  lines?: readonly EntityId[];
}

/**
 * What the service says to checks that were sent, each message with the checks that it is about: it may name the check, one of its
 * lines, or the payee. Of some the payees stand beside the messages, in the same order.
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

/** Some services write keys as numbers. */
const isSame = (one: EntityId, other: EntityId) =>
  (['entityKey', 'correlationId'] as const).some((name) => Boolean(one[name]) && `${one[name]}` === `${other[name]}`);

/** Whether one of `withChecks` is about a check; without one, whether it is about any. */
export const concerns = ({ entityIdList = [] }: ServerMessage, id?: EntityId): boolean =>
  entityIdList.some((one) => id === undefined || isSame(one, id));
