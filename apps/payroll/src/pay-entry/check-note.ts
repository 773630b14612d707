import { useText } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { useMemo } from 'react';
import type { FieldNote } from '../figure-field/figure-field';

/** Returns the id of the element with one of the check's messages. */
export const noteIdOf = (checkId: string, messageIndex: number): string =>
  `${checkId}-note-${messageIndex}`;

/**
 * Returns the check's messages as the description of its fields. The result changes only with the
 * text. Otherwise all fields would be rendered at every keystroke.
 */
export function useCheckNote(
  checkId: string,
  messages: readonly ServerMessage[],
): FieldNote | undefined {
  const text = useText();
  const note = messages.map(({ messageText }) => text(messageText)).join(' ');
  const ids = messages.map((_, index) => noteIdOf(checkId, index)).join(' ');
  return useMemo(() => (note ? { ids, text: note } : undefined), [ids, note]);
}
