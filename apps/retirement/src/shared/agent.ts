import { Action } from '@vandrel/framework/action';
import { quon } from '@vandrel/quon/quon';

/** The assistant’s pane, which hands over to somebody of the firm. */
const assistant = 'vandrel.app.quonbot.consumer';

export const askingAgent = new Action(() => quon.api.loadBulldozer(assistant, { action: 'PromptForAgent' }));
