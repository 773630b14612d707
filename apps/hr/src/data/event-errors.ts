import { failureDataOf } from '@vandrel/framework/answers';
import { Logger } from '@vandrel/framework/logger';
import type { EventError } from './records';

const logger = Logger.get('vandrel.app.humanresources.eventsCalendarController');

/**
 * Logs which event types the service couldn't load. The errors are either part of a response or of
 * a failed request.
 */
export function logErrors(errors: unknown): void {
  const failure = errors as { errors?: unknown } | undefined;
  const { errors: told = failure?.errors ?? errors } = failureDataOf<{ errors: unknown }>(errors);
  if (Array.isArray(told)) for (const error of told) logger.error(lineOf(error));
}

const lineOf = ({ description = '', eventType = '', code = '', resolution }: EventError) =>
  `${description}\nEvent Type: ${eventType} \nError Code: ${code}${resolution ? ` \nDescription:  \nResolution: ${resolution}` : ''}`;
