import { ValidationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';

/**
 * Throws if the response has messages. Some services report errors in this way, in a successful
 * response.
 */
export function mustHaveNoMessages(text: string, messages: readonly ServerMessage[] = []): void {
  if (messages.length === 0) return;
  // These fields aren't enumerable, as errors are sent to analytics and messages may contain names.
  throw Object.defineProperties(new ValidationError(text), {
    causedBy: { value: messages },
    messageGroup: { value: { messages }, writable: true },
  });
}
