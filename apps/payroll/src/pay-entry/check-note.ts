import { useText } from '@vandrel/framework/locale';
import type { ServerMessage } from '@vandrel/framework/messages';
import { useMemo } from 'react';
import type { FieldNote } from '../figure-field/figure-field';

export const noteIdOf = (id: string, at: number): string => `${id}-note-${at}`;

/**
 * Returns the check's messages as the description of its fields. The result changes only with the text. Otherwise all fields would be
 * rendered at every keystroke.
 */
export function useCheckNote(id: string, messages: readonly ServerMessage[]): FieldNote | undefined {
  const text = useText();
  const said = messages.map(({ messageText }) => text(messageText));
  const words = said.join(' ');
  const ids = said.map((_, at) => noteIdOf(id, at)).join(' ');
  return useMemo(() => (words ? { ids, text: words } : undefined), [ids, words]);
}
