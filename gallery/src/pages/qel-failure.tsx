/*
 * Shows the failure message without an error, with the message that an error carries and with
 * texts of its own.
 */
import { ValidationError } from '@vandrel/framework/errors';
import { Failure } from '@vandrel/framework/kit/failure';
import { VandrelMessage } from '@vandrel/framework/messages';
import type { Page } from '../page';

const messages = [
  new VandrelMessage(undefined, 'Someone else has approved this time card.', 'ERROR'),
];
/**
 * The message sits in `messageGroup.messages` of the error, where a refusal by the service would
 * bring it.
 */
const refusal = new ValidationError('Refused', { messageGroup: { messages } });
/**
 * Retrying does nothing, so the failure stays visible.
 */
const action = { text: 'qel.core.label.retry', run: () => undefined };

export const page: Page = {
  states: {
    'Unknown error': () => <Failure action={action} />,
    'With the message of the service': () => <Failure error={refusal} />,
    'With its own texts': () => (
      <Failure header="Your time card did not load" text="Your punches are safe." action={action} />
    ),
  },
};
