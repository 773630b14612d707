import { useText } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { useMemo } from 'react';
import type { FieldNote } from '../figure-field/figure-field';

/** Of the element in which one of a check’s messages stands. */
export const noteIdOf = (id: string, at: number): string => `${id}-note-${at}`;

/** What is said of a check, for its fields. It changes with its words only, or all fields would be drawn at each keystroke. */
export function useCheckNote(id: string, messages: readonly ServerMessage[]): FieldNote | undefined {
  const text = useText();
  const said = messages.map(({ messageText }) => text(messageText));
  const words = said.join(' ');
  const ids = said.map((_, at) => noteIdOf(id, at)).join(' ');
  return useMemo(() => (words ? { ids, text: words } : undefined), [ids, words]);
}
