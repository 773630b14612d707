import type { DataDefinition } from '@vandrel/core/data';
import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { dataLayer } from '@vandrel/framework/transfer';

/** Returns the URL that ends the server session of an application, if there is one. */
export const teardownAddress = ({
  baseUrl = '',
  tearDownUrl,
}: Partial<ApplicationInfo>): string | undefined =>
  tearDownUrl ? `${baseUrl}${tearDownUrl}` : undefined;

/**
 * Sends a POST request that is completed even if the page is closed. It includes the user's
 * cookies. Rejects if the server refuses it.
 */
export function postKeepalive(
  address: string,
  settings: Pick<DataDefinition, 'headers' | 'body' | 'keepalive'> = {},
): Promise<unknown> {
  const target = URL.canParse(address) ? { url: address } : { path: address };
  return dataLayer.fetch(
    dataLayer.createRequest({
      ...target,
      method: 'POST',
      keepalive: true,
      ignore: { session: true },
      ...settings,
    }),
  );
}
