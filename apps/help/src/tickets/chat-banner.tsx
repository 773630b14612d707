import { useText } from '@vandrel/framework/locale';
import { agentChatAction } from '@vandrel/quon/agent';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import type { Key } from './texts/en';

const testId = 'ticket-management-banner-chatbot';

/** A banner that offers a chat to users who don't want to wait for an answer to a ticket. */
export function TicketChatBanner() {
  const text = useText<Key>();
  return (
    <ZrtItem className="tickets-banner zrt-container" data-testid={testId}>
      <span slot="caption" data-testid={`${testId}.title`}>
        {text('tickets.quickAnswers')}
      </span>
      <ZrtButton
        slot="end"
        data-variant="tertiary"
        data-testid={`${testId}.chatButton`}
        onClick={() => void agentChatAction.run()}
      >
        {text('tickets.chat')}
      </ZrtButton>
    </ZrtItem>
  );
}
