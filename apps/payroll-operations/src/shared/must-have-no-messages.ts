import { ValidationError } from '@vandrel/framework/errors';
import type { ServerMessage } from '@vandrel/framework/messages';

/** What a service has against a request may stand in the messages of its answer. */
export function mustHaveNoMessages(text: string, messages: readonly ServerMessage[] = []): void {
  if (messages.length === 0) return;
  // Not listed among its fields: errors are tracked, and messages may name people.
  throw Object.defineProperties(new ValidationError(text), {
    causedBy: { value: messages },
    messageGroup: { value: { messages }, writable: true },
  });
}
