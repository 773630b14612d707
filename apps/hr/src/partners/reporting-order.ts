import { partition } from 'es-toolkit';
import type { ReportingClient } from '../data/partners';

/** Sorts "Client 2" before "Client 10". */
const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/**
 * Sorts the current company first, and all others by name. The locations of each company are sorted
 * by name, too.
 */
export function inReportingOrder(
  clients: readonly ReportingClient[],
  caid: string,
): ReportingClient[] {
  const withSortedLocations = clients.map(({ locations, ...client }) => ({
    ...client,
    ...(locations && {
      locations: locations.toSorted((one, other) => compare(one.name ?? '', other.name ?? '')),
    }),
  }));
  const sortedClients = withSortedLocations.sort((one, other) =>
    compare(one.clientName ?? '', other.clientName ?? ''),
  );
  const [current, others] = partition(sortedClients, (client) => client.caid === caid);
  return [...current, ...others];
}
