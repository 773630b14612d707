import type { ApplicationInfo, LaunchType, Mode } from '../global-state/types';

const launchTypes: readonly LaunchType[] = [
  'COMPONENT',
  'PAGE_TEMPLATE',
  'LEGACY',
  'QUON',
  'QUON_MODULE',
  'BASE',
  'NO_OP',
];

/** Returns a complete application. Some services only send its id. */
const applicationIn = (sent: Partial<ApplicationInfo> & { id: string }): ApplicationInfo => {
  const { id, url, launchType, i18n } = sent;
  const isKnown = launchType && launchTypes.includes(launchType);
  const usualLaunchType = url ? 'LEGACY' : 'PAGE_TEMPLATE';
  return {
    name: i18n?.['en']?.name ?? id,
    ...sent,
    launchType: isKnown ? launchType : usualLaunchType,
  };
};

/** Matches the applications that administrators use as employees, for their own data. */
const own = /_EMP$|EmpApp$|^(MY_DOCS|MyOffers|ONBOARDING|InAppComm(Messages|Notifications)App$)/;
const forEverybody = /^(HLP_|HelpCenter)/;

/** Returns the modes in which the user has an application, if the service doesn't say so. */
function usualModes({ id }: ApplicationInfo, kind: UserKind): readonly Mode[] | undefined {
  if (kind === 'employee') return ['employee'];
  if (kind === 'staff')
    return id.startsWith('DASHBOARD_') ? ['support'] : ['applications', 'support'];
  if (forEverybody.test(id)) return undefined;
  return own.test(id) ? ['employee'] : ['admin'];
}

export type UserKind = 'employee' | 'admin' | 'staff';

/** Completes the applications of a service that only sends a part of their data. */
export function withUsualModes(
  applications: readonly ApplicationInfo[],
  kind: UserKind,
): ApplicationInfo[] {
  const apps = applications.map(applicationIn);
  // If the service sends modes for other applications, one without any is available in all modes.
  const isWithoutModes = kind === 'employee' || !apps.some(({ modes }) => modes);
  return isWithoutModes ? apps.map((app) => ({ modes: usualModes(app, kind), ...app })) : apps;
}
