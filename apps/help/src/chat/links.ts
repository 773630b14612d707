import { topics } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { isNotNil, mapKeys, pickBy } from 'es-toolkit';
import type { Activity } from '../records/chat';

type Linked = Pick<Activity, 'links'>;

/** True if the message has a link with a target. */
export const hasWay = ({ links }: Linked): boolean =>
  Object.keys(pickBy(links?.[0] ?? {}, isNotNil)).length > 0;

/**
 * Opens the link of a message. Its fields become parameters of the portal's address, some under
 * another name. The other parameters stay.
 */
export function openMessageLink({ links }: Linked): void {
  const given = mapKeys(pickBy(links?.[0] ?? {}, isNotNil), (_, name) =>
    name === 'caid' ? 'clients' : name.replace(/Code$/, ''),
  );
  hashQuery.replace({ ...hashQuery.read(), ...given });
}

/** Closes help, and opens the place to which the message leads. */
export async function takeThere(message: Linked): Promise<void> {
  await tracked(() => quon.bus.fire(topics.VANDREL_HELPCENTER_HIDE, { source: 'X' }));
  openMessageLink(message);
}
