import type { AnyMessage } from '@vandrel/framework/messages';

/** What has become of a change, as reports have it. */
export interface Outcome {
  success: boolean;
  messages: readonly AnyMessage[];
  correlationId: string | undefined;
}

/** `said`: the service’s answer, or why the change has failed. */
export function outcomeOf(success: boolean, said: unknown): Outcome {
  const { messageGroup } = (said ?? {}) as { messageGroup?: { messages?: readonly AnyMessage[] } };
  const messages = messageGroup?.messages ?? [];
  const [first] = messages as readonly { entityId?: { correlationId?: string } }[];
  return { success, messages, correlationId: first?.entityId?.correlationId };
}
