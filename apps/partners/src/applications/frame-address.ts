import { tokenize } from '@vandrel/core/data';
import type { IntegratedApplication } from '../records/applications';
import { TRACKING_EVENTS } from './reports';

const { LABEL, STATUS } = TRACKING_EVENTS;

/** How a failure to show a partner's page is reported. */
export const failureText = (kind: string, { id }: IntegratedApplication, error?: unknown): string =>
  `${LABEL.INTEGRATED_APPS_DRAWER}: ${kind} - partnerId: ${id}${error === undefined ? '' : ` - error: ${error}`}`;

type FrameAddress = { address: string } | { failure: string };

/**
 * Where the partner's page is, told for which company it is to show and that the portal is around it. The address comes from the partner:
 * anything but a web address could run in the portal's own name.
 */
export function frameAddress(application: IntegratedApplication, displayId: string): FrameAddress {
  const { marketplaceUrl } = application;
  if (!marketplaceUrl) return { failure: failureText(STATUS.ERROR_MISSING_URL, application) };
  try {
    const { protocol, origin, pathname, searchParams } = new URL(marketplaceUrl);
    if (!/^https?:$/.test(protocol)) throw new TypeError(`A page of ${protocol} is not shown.`);
    const parameters = { ...Object.fromEntries(searchParams), 'display-id': displayId, mode: 'chromeless' };
    return { address: tokenize(origin + pathname, parameters) };
  } catch (error) {
    return { failure: failureText(STATUS.ERROR_MALFORMED_URL, application, (error as Error).message) };
  }
}
