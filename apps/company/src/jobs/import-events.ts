import { sendEvent } from '@vandrel/framework/eventing';

const topics = {
  /** A file is on its way, or something has come of it: its status, where it has one. */
  file: 'notify-file-status-changed',
  /** There is one more among those that were imported. */
  history: 'notify-reload-history',
  /** Somebody looks at what is wrong in a file. */
  errors: 'viewErrorDetailsClick',
} as const;

/** Tells any part of the page how the import of jobs goes. */
export const sendJobImportEvent = (topic: keyof typeof topics, payload?: unknown): void =>
  sendEvent('Sending job import information', topics[topic], payload);
