import type { ReportingClient } from '../data/partners';

/** "Client 2" before "Client 10". */
const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/** The company that somebody works for first, then the others by name, each with its places by name. */
export const inReportingOrder = (clients: readonly ReportingClient[], caid: string): ReportingClient[] =>
  clients
    .map(({ locations, ...client }) => ({
      ...client,
      ...(locations && { locations: locations.toSorted((one, other) => compare(one.name ?? '', other.name ?? '')) }),
    }))
    .sort((one, other) => Number(other.caid === caid) - Number(one.caid === caid) || compare(one.clientName ?? '', other.clientName ?? ''));
