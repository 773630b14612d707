import { Action } from '@vandrel/framework/action';
import { CONSUMER_CHAT_PANE } from '../openers/openers';
import { quon } from '../quon/quon';

/** Opens the assistant, which hands over to somebody of the firm. */
export const agentChatAction = new Action(() => quon.api.loadBulldozer(CONSUMER_CHAT_PANE, { action: 'PromptForAgent' }));
