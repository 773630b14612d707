import type { DataDefinition } from '@vandrel/core/data';
import type { ApplicationInfo } from '@vandrel/framework/global-state';
import { dataLayer } from '@vandrel/framework/transfer';

/** Where an application's own server session is ended, if it has one. */
export const teardownAddress = ({ baseUrl = '', tearDownUrl }: Partial<ApplicationInfo>): string | undefined =>
  tearDownUrl ? `${baseUrl}${tearDownUrl}` : undefined;

/** Reaches the server although the page is being left, and carries the user's cookies. Rejects when it is refused. */
export function postKeepalive(address: string, settings: Pick<DataDefinition, 'headers' | 'body' | 'keepalive'> = {}): Promise<unknown> {
  const place = URL.canParse(address) ? { url: address } : { path: address };
  return dataLayer.fetch(dataLayer.createRequest({ ...place, method: 'POST', keepalive: true, ignore: { session: true }, ...settings }));
}
