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
  sentChecks: readonly SentCheckKey[],
): ServerMessage[] {
  const remainingPks = [...pks];
  return messages.map((message) => {
    const isAboutPayee = message.messageId === 'PAYENTRY407';
    const pk = isAboutPayee ? remainingPks.shift() : undefined;
    const namedIds =
      pk === undefined ? [message.entityId ?? {}, ...(message.entityIdList ?? [])] : [];
    const isNamed = (id: EntityId) => namedIds.some((namedId) => isSame(namedId, id));

    const namedChecks = sentChecks.filter(({ id }) => isNamed(id));
    const checksWithNamedLine = sentChecks.filter(({ lines = [] }) => lines.some(isNamed));
    const checksOfNamedPayee = sentChecks.filter(
      (check) => `${check.pk}` === `${pk}` || isNamed({ entityKey: check.pk }),
    );
    const checks = [namedChecks, checksWithNamedLine, checksOfNamedPayee].find(
      ({ length }) => length > 0,
    );
    return { ...message, entityIdList: checks?.map(({ id }) => id) };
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
  entityIdList.some((checkId) => id === undefined || isSame(checkId, id));
