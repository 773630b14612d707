import type { ApplicationInfo, LaunchType, Mode } from '../global-state/types';

const launchTypes: readonly LaunchType[] = ['COMPONENT', 'PAGE_TEMPLATE', 'LEGACY', 'QUON', 'QUON_MODULE', 'BASE', 'NO_OP'];

/** An application of which a service may tell no more than its id. */
const applicationIn = (sent: Partial<ApplicationInfo> & { id: string }): ApplicationInfo => {
  const { id, url, launchType, i18n } = sent;
  const isKnown = launchType && launchTypes.includes(launchType);
  return {
    name: i18n?.['en']?.name ?? id,
    ...sent,
    launchType: isKnown ? launchType : url ? 'LEGACY' : 'PAGE_TEMPLATE',
  };
};

/** Whatever administrators have for themselves, as employees. */
const own = /_EMP$|EmpApp$|^(MY_DOCS|MyOffers|ONBOARDING|InAppComm(Messages|Notifications)App$)/;
const forEverybody = /^(HLP_|HelpCenter)/;

/** In which modes somebody has an application, where the service doesn’t say so. */
function usualModes({ id }: ApplicationInfo, of: Kind): readonly Mode[] | undefined {
  if (of === 'employee') return ['employee'];
  if (of === 'staff') return id.startsWith('DASHBOARD_') ? ['support'] : ['applications', 'support'];
  if (forEverybody.test(id)) return undefined;
  return own.test(id) ? ['employee'] : ['admin'];
}

/** Whose applications they are. */
type Kind = 'employee' | 'admin' | 'staff';

/** For a service that leaves out what the page can tell by itself. */
export function withUsualModes(sent: readonly ApplicationInfo[], kind: Kind): ApplicationInfo[] {
  const apps = sent.map(applicationIn);
  // Where others have them, an application without modes is in all that the user has.
  const isWithoutModes = kind === 'employee' || !apps.some(({ modes }) => modes);
  return isWithoutModes ? apps.map((app) => ({ modes: usualModes(app, kind), ...app })) : apps;
}
