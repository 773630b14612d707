import type { AnyMessage } from '@vandrel/framework/messages';

/** The result of a change, as analytics needs it. */
export interface Outcome {
  success: boolean;
  messages: readonly AnyMessage[];
  correlationId: string | undefined;
}

/** `said`: the service's response, or the error of the change. */
export function outcomeOf(success: boolean, said: unknown): Outcome {
  const { messageGroup } = (said ?? {}) as { messageGroup?: { messages?: readonly AnyMessage[] } };
  const messages = messageGroup?.messages ?? [];
  const [first] = messages as readonly { entityId?: { correlationId?: string } }[];
  return { success, messages, correlationId: first?.entityId?.correlationId };
}
