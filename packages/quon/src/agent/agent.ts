import { Action } from '@vandrel/framework/action';
import { CONSUMER_CHAT } from '../openings/openings';
import { quon } from '../quon/quon';

/** Opens the assistant, which hands over to somebody of the firm. */
export const askingAgent = new Action(() => quon.api.loadBulldozer(CONSUMER_CHAT, { action: 'PromptForAgent' }));
