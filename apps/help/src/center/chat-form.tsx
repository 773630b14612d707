import { IconButton } from '@vandrel/framework/kit/icon-button';
import { useText } from '@vandrel/framework/locale';
import { ZrtInputContainer } from '@vandrel/zarnet/react/input-container';
import { type FormEvent, useId, useState } from 'react';
import type { Key } from '../texts/en';
import { openChat } from './chat';
import { TEST_ID_CHAT_INPUT, TEST_ID_CHAT_INPUT_BUTTON, TEST_ID_CHAT_INPUT_FORM } from './test-ids';

/** A field for a question, which opens the assistant. */
export function ChatForm() {
  const text = useText<Key>();
  const id = useId();
  const [typed, setTyped] = useState('');
  const ask = async (event: FormEvent) => {
    event.preventDefault();
    try {
      await openChat(typed);
      setTyped('');
    } catch {
      // If opening the assistant fails, the typed text stays for another try.
    }
  };
  return (
    <form
      className="help-ask"
      data-vndlautoid={TEST_ID_CHAT_INPUT_FORM}
      onSubmit={(event) => void ask(event)}
    >
      <ZrtInputContainer>
        <label id={id} slot="label" htmlFor="askChatBot">
          {text('help.question')}
        </label>
        <input
          id="askChatBot"
          name="askChatBot"
          type="text"
          autoComplete="off"
          aria-label={text('help.questionInput')}
          placeholder={text('help.placeholder')}
          data-vndlautoid={TEST_ID_CHAT_INPUT}
          value={typed}
          onChange={({ target }) => setTyped(target.value)}
        />
        <IconButton
          slot="end"
          type="submit"
          icon="chat-send"
          label={text('help.questionSend')}
          data-vndlautoid={TEST_ID_CHAT_INPUT_BUTTON}
        />
      </ZrtInputContainer>
    </form>
  );
}
