import type { ApplicationInfo } from '@vandrel/framework/global-state';

/** Where an application's own server session is ended, if it has one. */
export const teardownAddress = ({ baseUrl = '', tearDownUrl }: Partial<ApplicationInfo>): string | undefined =>
  tearDownUrl ? `${baseUrl}${tearDownUrl}` : undefined;

/** Reaches the server although the page is being left, and carries the user's cookies. */
export const post = (address: string, headers?: Record<string, string>): Promise<Response> =>
  fetch(address, { method: 'POST', credentials: 'include', keepalive: true, headers });
