import type { AnyMessage } from '@vandrel/framework/messages';

/** The result of a change, as analytics needs it. */
export interface Outcome {
  success: boolean;
  messages: readonly AnyMessage[];
  correlationId: string | undefined;
}

function outcomeOf(success: boolean, answerOrError: unknown): Outcome {
  const { messageGroup } = (answerOrError ?? {}) as {
    messageGroup?: { messages?: readonly AnyMessage[] };
  };
  const messages = messageGroup?.messages ?? [];
  const [first] = messages as readonly { entityId?: { correlationId?: string } }[];
  return { success, messages, correlationId: first?.entityId?.correlationId };
}

export const successOutcome = (answer: unknown): Outcome => outcomeOf(true, answer);
export const failureOutcome = (error: unknown): Outcome => outcomeOf(false, error);
