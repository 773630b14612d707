import { Action } from '@vandrel/framework/action';
import { CONSUMER_CHAT_PANE } from '../openers/openers';
import { quon } from '../quon/quon';

/** Opens the chat assistant, which connects the user to an employee of the firm. */
export const agentChatAction = new Action(() =>
  quon.api.loadBulldozer(CONSUMER_CHAT_PANE, { action: 'PromptForAgent' }),
);
