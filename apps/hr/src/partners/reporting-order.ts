import type { ReportingClient } from '../data/partners';

/** Sorts "Client 2" before "Client 10". */
const { compare } = new Intl.Collator(undefined, { numeric: true, sensitivity: 'base' });

/**
 * Sorts the current company first, and all others by name. The locations of each company are sorted
 * by name, too.
 */
export const inReportingOrder = (
  clients: readonly ReportingClient[],
  caid: string,
): ReportingClient[] =>
  clients
    .map(({ locations, ...client }) => ({
      ...client,
      ...(locations && {
        locations: locations.toSorted((one, other) => compare(one.name ?? '', other.name ?? '')),
      }),
    }))
    .sort(
      (one, other) =>
        Number(other.caid === caid) - Number(one.caid === caid) ||
        compare(one.clientName ?? '', other.clientName ?? ''),
    );
