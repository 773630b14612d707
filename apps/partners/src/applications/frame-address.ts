import { tokenize } from '@vandrel/core/data';
import type { IntegratedApplication } from '../records/applications';
import { failureText, TRACKING_EVENTS } from './analytics';

const { ERROR_MISSING_URL, ERROR_MALFORMED_URL } = TRACKING_EVENTS.STATUS;

interface FrameAddress {
  address?: string;
  /** Why there is none, as it is reported. */
  failure?: string;
}

/**
 * Where the partner's page is, told for which company it is to show and that the portal is around it. The address comes from the partner:
 * anything but a web address could run in the portal's own name.
 */
export function frameAddress(application: IntegratedApplication, displayId: string): FrameAddress {
  const { marketplaceUrl } = application;
  if (!marketplaceUrl) return { failure: failureText(ERROR_MISSING_URL, application) };
  try {
    const { protocol, origin, pathname, searchParams } = new URL(marketplaceUrl);
    if (!/^https?:$/.test(protocol)) throw new TypeError(`A page of ${protocol} is not shown.`);
    const parameters = { ...Object.fromEntries(searchParams), 'display-id': displayId, mode: 'chromeless' };
    return { address: tokenize(origin + pathname, parameters) };
  } catch (error) {
    return { failure: failureText(ERROR_MALFORMED_URL, application, (error as Error).message) };
  }
}
