import { topics } from '@vandrel/framework/eventing';
import { hashQuery } from '@vandrel/framework/hash-query';
import { tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { isNotNil, mapKeys, pickBy } from 'es-toolkit';
import type { Activity } from '../records/chat';

type Linked = Pick<Activity, 'links'>;

/** Whether its first link leads anywhere. */
export const hasWay = ({ links }: Linked): boolean => Object.keys(pickBy(links?.[0] ?? {}, isNotNil)).length > 0;

/** Its fields are keys of the address, some under other names. What else stands there stays. */
export function openMessageLink({ links }: Linked): void {
  const given = mapKeys(pickBy(links?.[0] ?? {}, isNotNil), (_, name) => (name === 'caid' ? 'clients' : name.replace(/Code$/, '')));
  hashQuery.replace({ ...hashQuery.read(), ...given });
}

/** Help makes room for the place that the message leads to. */
export async function takeThere(message: Linked): Promise<void> {
  await tracked(() => quon.bus.fire(topics.VANDREL_HELPCENTER_HIDE, { source: 'X' }));
  openMessageLink(message);
}
