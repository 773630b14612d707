import { failureDataOf } from '@vandrel/framework/answers';
import { Logger } from '@vandrel/framework/logger';
import type { EventError } from './records';

const logger = Logger.get('vandrel.app.humanresources.eventsCalendarController');

/**
 * Logs which event types the service couldn't load. Takes the errors of a response, or the error of
 * a failed request, which contains them.
 */
export function logErrors(errorsOrFailure: unknown): void {
  const failure = errorsOrFailure as { errors?: unknown } | undefined;
  const { errors: errorsInResponse } = failureDataOf<{ errors: unknown }>(errorsOrFailure);
  const errors = errorsInResponse ?? failure?.errors ?? errorsOrFailure;
  if (!Array.isArray(errors)) return;
  for (const error of errors) logger.error(logTextOf(error));
}

function logTextOf({ description = '', eventType = '', code = '', resolution }: EventError) {
  const text = `${description}\nEvent Type: ${eventType} \nError Code: ${code}`;
  return resolution ? `${text} \nDescription:  \nResolution: ${resolution}` : text;
}
