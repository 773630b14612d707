import { DeviceProfile } from '@vandrel/framework/device';
import {
  type ApplicationInfo,
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  GlobalStateService,
} from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { LocalStorage } from '@vandrel/framework/local-storage';
import { LocaleService } from '@vandrel/framework/locale';
import { pageVariables } from '@vandrel/framework/page';
import { isStaff } from '@vandrel/framework/runtime-config';
import { Tracker } from '@vandrel/framework/tracking';
import { UserInfoHelper } from '@vandrel/framework/user';

type Values = Record<string, string | number | undefined>;

/** Sets the dimensions. Missing values become empty strings, so that they replace old values. */
function setDimensions(dimensions: Values): void {
  for (const [name, value] of Object.entries(dimensions))
    Tracker.static.setDimension(name, value ?? '');
}

export function currentAppDimension() {
  const { app } = inject(GlobalStateService).getState();
  return { dimension32: app?.name || app?.trackingLabel || 'No app selected yet.' };
}

const joined = (values: readonly (string | undefined)[]) =>
  [...new Set(values)].filter(Boolean).join(', ');

/** The products that analytics distinguishes. Others aren't reported. */
const trackedProducts: readonly string[] = [
  'ASO',
  'BENEFITS',
  'HR',
  'PAYROLL',
  'PEO',
  'RETIREMENT',
  'TIME',
];
const trackedConfigurations: readonly string[] = ['PAYROLL', 'TIME'];

/** Returns the names of the companies' products and of the applications, in alphabetical order. */
function productsOf(displayIds: readonly string[], apps: readonly ApplicationInfo[]): string[] {
  const { helper } = UserInfoHelper;
  const ofCompanies = displayIds.flatMap((id) => [
    ...Object.keys(helper.getClientProductSubscriptionsForClient(id)).filter((product) =>
      trackedProducts.includes(product),
    ),
    ...helper
      .getClientPlatformGroupConfigurationsForDisplayId(id)
      .filter((name) => trackedConfigurations.includes(name)),
  ]);
  return [...new Set([...ofCompanies, ...apps.map(({ id }) => id)])].sort();
}

/** Sets the current application and companies for all following analytics events. */
export function trackState({ app, mode, clients, selectedInternalClient }: GlobalState): void {
  if (app) {
    Tracker.static.setContext('app', app.id);
    Tracker.static.setContext('screen', app.setupData?.activity ?? 'default');
  }
  const companies = selectedInternalClient?.selectedClients ?? clients;
  const groups = companies.map((company) => company.getClientPlatformGroup());
  const displayIds = companies.map((company) => company.displayId);
  const products = productsOf(displayIds, app ? [app] : []);
  setDimensions({
    Mode: mode,
    Company: joined(displayIds),
    'Company Count': companies.length,
    'Client ID Selected': joined(
      companies.map((company) => clientPlatform(company, 'QEL-SSO')?.clientId),
    ),
    'Client Type': joined(
      groups.flatMap(({ clientPlatforms }) => clientPlatforms.map(({ platform }) => platform)),
    ),
    Branch: joined(groups.map(({ branch }) => branch)),
    'User Role ID': joined(
      groups.flatMap(({ securityRoles = [] }) =>
        securityRoles.map(({ securityRoleID }) => securityRoleID),
      ),
    ),
    'Security Version': selectedInternalClient?.advSecVersion,
    Products: products.join(', '),
    'Product Count': products.length,
    'App Software': app?.launchType,
  });
}

interface Platform {
  platform: string;
  userAgentData?: { platform: string };
}

const setDevice = (model: string, manufacturer: string) =>
  setDimensions({ 'Device Model': model, 'Device Manufacturer': manufacturer });

/** Reports the device of mobile browsers, which give little information about it. */
export function trackMobileWebEvents(
  model: string,
  iosDevice: string,
  androidDevice: string,
  { platform, userAgentData }: Platform = navigator,
): void {
  const isApple = ['MacIntel', 'iOS', iosDevice].some((name) => platform.includes(name));
  const isAndroid =
    platform.includes('Android') || ['Android', 'Linux'].includes(userAgentData?.platform ?? '');
  if (isApple) setDevice(iosDevice, 'Apple');
  else if (isAndroid) setDevice(androidDevice, 'Android');
  else setDevice(model, 'None');
}

const visitsKey = 'vandrel.app.landing.visits';

/** Sets the analytics dimensions of the user. They don't change until the page is reloaded. */
export function trackUser(): void {
  const storage = inject(LocalStorage);
  const { helper } = UserInfoHelper;
  const { accountType, ldapType } = helper.getUserInfo();
  const clients: ClientSelectionItem[] = helper.getAllClients();
  const visit = (storage.get<number>(visitsKey) ?? 0) + 1;
  storage.set(visitsKey, visit);
  const { isDesktop, isNative, isTablet } = DeviceProfile;
  if (!isDesktop && !isNative)
    trackMobileWebEvents(
      'None',
      isTablet ? 'iPad' : 'iPhone',
      isTablet ? 'Android Tablet' : 'Android Phone',
    );
  const browser = pageVariables.get<{ connection?: { effectiveType?: string } }>('navigator');
  setDimensions({
    'Account Type': accountType,
    'User Account Type': ldapType,
    'Internal/External': isStaff() ? 'Internal' : 'External',
    'Splunk Session ID': Tracker.generateUUID(),
    'Version Number': pageVariables.get<string>('appVersion') ?? import.meta.env.VITE_VERSION,
    DeviceType: DeviceProfile.getDeviceCategory(),
    'Device Orientation': screen.orientation?.type,
    'Network Connection': browser?.connection?.effectiveType,
    Language: inject(LocaleService).getLocaleId(),
    // The sign-in form sets this key. Without it, the user still had a valid session.
    'Login Method': pageVariables.get('userKey') ? 'Password' : 'Session',
    VisitCount: visit,
    'Client Count': clients.length,
    'Available Client ID': joined(clients.map(({ displayId }) => displayId)),
  });
}
