import { Action } from '@vandrel/framework/action';
import { useText } from '@vandrel/framework/locale';
import { quon } from '@vandrel/quon/quon';
import { ZrtButton } from '@vandrel/zarnet/react/button';
import { ZrtItem } from '@vandrel/zarnet/react/item';
import { helpPanes } from '../records/codes';
import type { Key } from './texts/en';

const asking = new Action(() => quon.api.loadBulldozer(helpPanes.consumerAssistant, { action: 'PromptForAgent' }));
const testId = 'ticket-management-banner-chatbot';

/** For whoever would rather talk with somebody now. */
export function TicketChatBanner() {
  const text = useText<Key>();
  return (
    <ZrtItem className="tickets-banner zrt-container" data-testid={testId}>
      <span slot="caption" data-testid={`${testId}.title`}>
        {text('tickets.quickAnswers')}
      </span>
      <ZrtButton slot="end" data-variant="tertiary" data-testid={`${testId}.chatButton`} onClick={() => void asking.run()}>
        {text('tickets.chat')}
      </ZrtButton>
    </ZrtItem>
  );
}
