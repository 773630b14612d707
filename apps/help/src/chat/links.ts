import { topics } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { isEmptyObject, isNotNil, mapKeys, pickBy } from 'es-toolkit';
import type { Activity } from '../records/chat';

type MessageLinks = Pick<Activity, 'links'>;

/** Returns the fields of the message's first link. */
const linkFieldsOf = ({ links }: MessageLinks) => pickBy(links?.[0] ?? {}, isNotNil);

export const hasLink = (message: MessageLinks): boolean => !isEmptyObject(linkFieldsOf(message));

/**
 * Opens the link of a message. Its fields become parameters of the portal's address, some under
 * another name. The other parameters stay.
 */
export function openMessageLink(message: MessageLinks): void {
  const parameters = mapKeys(linkFieldsOf(message), (_, name) =>
    name === 'caid' ? 'clients' : name.replace(/Code$/, ''),
  );
  hashQuery.replace({ ...hashQuery.read(), ...parameters });
}

/** Closes help, and opens the place to which the message leads. */
export async function leaveHelpForLink(message: MessageLinks): Promise<void> {
  await tracked(() => quon.bus.fire(topics.VANDREL_HELPCENTER_HIDE, { source: 'X' }));
  openMessageLink(message);
}
