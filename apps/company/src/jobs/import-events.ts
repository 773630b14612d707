import { sendEvent } from '@vandrel/framework/eventing';

const topics = {
  /**
   * Sent when an upload starts and when its result is known. The payload is the status, if there is
   * one.
   */
  file: 'notify-file-status-changed',
  /** Sent when another import was added to the history. */
  history: 'notify-reload-history',
  /** Sent when the user opens the errors of a file. */
  errors: 'viewErrorDetailsClick',
} as const;

/** Informs other parts of the page about the import of jobs. */
export const sendJobImportEvent = (topic: keyof typeof topics, payload?: unknown): void =>
  sendEvent('Sending job import information', topics[topic], payload);
