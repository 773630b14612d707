/** Past what the browser has kept: a file that was cut off on its way, as while a release is copied, would else stay so for a year. */
export const fetchAnew = (addresses: readonly string[]): Promise<unknown> =>
  Promise.allSettled(addresses.map((address) => fetch(address, { cache: 'reload' }).then((answer) => answer.arrayBuffer())));
