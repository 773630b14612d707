import { namedError } from '@vandrel/framework/errors';
import { type ClientSelectionItem, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { serviceBase } from '@vandrel/framework/page';
import { Tracker } from '@vandrel/framework/tracking';
import { engagementCodes } from '../records/tiles';
import { engageService } from './services';

/** `Launch` opens the product, `Setup` opens its registration. */
type EngageVariant = 'Launch' | 'Setup';

const addresses: Record<EngageVariant, string> = {
  Launch: 'quon.engage.launch.remote.url',
  Setup: 'quon.engage.registration.remote.url',
};
export const engageAddress = (variant: EngageVariant, { displayId }: ClientSelectionItem): string =>
  `${serviceBase(addresses[variant])}${engagementCodes.parameter}${encodeURIComponent(displayId)}`;

/** If the service fails, the user is offered the setup, so that an outage locks nobody out. */
async function isIntegrated({ displayId }: ClientSelectionItem): Promise<boolean> {
  try {
    const status = await engageService.status({ displayId });
    return status.isIntegrated === true;
  } catch (error) {
    console.error('Error while checking integration status:', error);
    return false;
  }
}

async function variantFor(company: ClientSelectionItem): Promise<EngageVariant | undefined> {
  const { configurations, securityRoles = [] } = company.getClientPlatformGroup();
  if (configurations.includes(engagementCodes.employeesEnabled)) return 'Launch';
  const isEligible = configurations.includes(engagementCodes.eligible);
  const { mode } = inject(GlobalStateService).getState();
  if (!isEligible || mode !== 'admin') return undefined;
  const canLaunch = await isIntegrated(company);
  if (canLaunch) return 'Launch';
  const canSetUp = securityRoles.some(
    ({ securityRoleID }) => securityRoleID === engagementCodes.setupRole,
  );
  return canSetUp ? 'Setup' : undefined;
}

const loadMark = 'ENGAGE_TILE_LOAD_ON_DASHBOARD';
const startDate = new Intl.DateTimeFormat('en-US', {
  dateStyle: 'short',
  timeStyle: 'short',
  timeZone: 'America/New_York',
});

function reportStart(company: ClientSelectionItem) {
  const { configurations, products = {} } = company.getClientPlatformGroup();
  if (!configurations.includes(engagementCodes.eligible)) return;
  const subscriptions = (products[engagementCodes.productCode] ?? []) as {
    startTime?: string | number;
  }[];
  const startTime = subscriptions.find((one) => one?.startTime)?.startTime;
  if (startTime)
    Tracker.events.fire('Engage Start Date', {
      StartDate: startDate.format(new Date(startTime)),
      heap: true,
    });
}

/** Rejects without an error message if the user may not open the product, which hides the tile. */
export async function loadEngagement(company: ClientSelectionItem): Promise<EngageVariant> {
  Tracker.marks.start(loadMark);
  const variant = await variantFor(company);
  if (!variant) {
    const reason = namedError('NotEligibleError', 'Not eligible for setup tile', {
      severity: 'NONE',
    });
    Tracker.errors.log(reason);
    throw reason;
  }
  Tracker.marks.stop(loadMark, {
    label: `Engage ${variant} loaded on Dashboard`,
    category: 'Engage',
    tags: ['engage', 'tile', 'load', variant.toLowerCase()],
    success: true,
  });
  reportStart(company);
  return variant;
}
