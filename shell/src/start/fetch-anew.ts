/**
 * Loads files again, without the browser's cache. A file that was cut off during a release would
 * otherwise stay in the cache for a year.
 */
export const fetchAnew = (addresses: readonly string[]): Promise<unknown> =>
  Promise.allSettled(
    addresses.map((address) =>
      fetch(address, { cache: 'reload' }).then((response) => response.arrayBuffer()),
    ),
  );
