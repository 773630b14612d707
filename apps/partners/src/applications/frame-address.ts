import { tokenize } from '@vandrel/core/data';
import type { IntegratedApplication } from '../records/applications';
import { failureText, TRACKING_EVENTS } from './analytics';

const { ERROR_MISSING_URL, ERROR_MALFORMED_URL } = TRACKING_EVENTS.STATUS;

interface FrameAddress {
  address?: string;
  /** The reason for a missing address, as it is reported to analytics. */
  failure?: string;
}

/**
 * Returns the address of the partner's page. It gets parameters for the company and for the fact
 * that the portal embeds it. The partner enters the address, so only web addresses are allowed.
 * Others, such as `javascript:`, could run code inside the portal.
 */
export function frameAddress(application: IntegratedApplication, displayId: string): FrameAddress {
  const { marketplaceUrl } = application;
  if (!marketplaceUrl) return { failure: failureText(ERROR_MISSING_URL, application) };
  try {
    const { protocol, origin, pathname, searchParams } = new URL(marketplaceUrl);
    if (!/^https?:$/.test(protocol)) throw new TypeError(`A page of ${protocol} is not shown.`);
    const parameters = {
      ...Object.fromEntries(searchParams),
      'display-id': displayId,
      mode: 'chromeless',
    };
    return { address: tokenize(origin + pathname, parameters) };
  } catch (error) {
    return { failure: failureText(ERROR_MALFORMED_URL, application, (error as Error).message) };
  }
}
