import type { RemoteOperationError } from '@vandrel/framework/errors';
import { Logger } from '@vandrel/framework/logger';
import type { EventError } from './records';

const logger = Logger.get('vandrel.app.humanresources.eventsCalendarController');

/** What the service says of kinds that it could not read, beside an answer or in a failure. */
export function logErrors(errors: unknown): void {
  const told = (errors as RemoteOperationError | undefined)?.causedBy?.data?.errors ?? errors;
  if (Array.isArray(told)) for (const error of told) logger.error(lineOf(error));
}

const lineOf = ({ description = '', eventType = '', code = '', resolution }: EventError) =>
  `${description}\nEvent Type: ${eventType} \nError Code: ${code}${resolution ? ` \nDescription:  \nResolution: ${resolution}` : ''}`;
