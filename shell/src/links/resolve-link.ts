import {
  type ApplicationInfo,
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  markAsLinked,
  type StateProposal,
} from '@vandrel/framework/global-state';
import { UserInfoHelper } from '@vandrel/framework/user';
import { sortBy, uniq } from 'es-toolkit';
import { chooseClients, findAmong } from '../client-access/choose-clients';
import { hasApplication, isAllowedOnDevice } from '../state/app-definition';
import { initialClients, isMultiSelect } from '../state/definitions';
import { type FollowedLink, isIdentifiedBy } from './followed-link';

/** The change of state that a link causes for this user, and what in it had to be replaced. */
interface ResolvedLink {
  proposal: StateProposal & { clients?: readonly ClientSelectionItem[] };
  context?: { appContext: unknown };
  isRecoveryApp?: boolean;
  isRecoveryClients?: boolean;
}

const helper = () => UserInfoHelper.helper;

/** Applications without a screen. Links can't open them. */
const withoutScreen: readonly ApplicationInfo['launchType'][] = ['BASE', 'NO_OP'];

/** Finds out what a link can open for this user. Rejects if the user closes the company dialog. */
export async function resolveLink(link: FollowedLink, current: GlobalState): Promise<ResolvedLink> {
  if (!link.leadsElsewhere) return { proposal: {} };
  const context = link.context('appContext');
  const linkedApp = findApp(link.text('app'));
  const isRecoveryApp = link.has('app') && !linkedApp;
  // A link with only a company doesn't name an application.
  const app = linkedApp ?? (isRecoveryApp || context ? current.app : undefined);
  const linkedClients = link.has('clients') ? findClients(link.clients) : undefined;
  // If neither the application nor the companies exist, the link must not change the company.
  const hasNothingValid = isRecoveryApp && linkedClients?.length === 0;
  const recovered = await recoverClients(app, hasNothingValid ? undefined : linkedClients, current);
  return {
    isRecoveryApp,
    ...recovered,
    // Leaves out the context if its application can't be opened, because it isn't meant for another
    // one.
    context: context && !isRecoveryApp ? { appContext: markAsLinked(context) } : undefined,
  };
}

function findApp(name: string): ApplicationInfo | undefined {
  const apps = helper().getAllApplications();
  const app =
    apps.find(({ id }) => id === name) ??
    apps.find(({ systemAppCode }) => systemAppCode !== undefined && systemAppCode === name);
  if (!app || withoutScreen.includes(app.launchType) || !isAllowedOnDevice(app)) return undefined;
  return app;
}

/** Returns the companies that the link names. The first one becomes the current company. */
function findClients(names: readonly string[]): ClientSelectionItem[] {
  const allClients = helper().getAllClients();
  const foundClients = names.flatMap(
    (name) => allClients.find((client) => isIdentifiedBy(client, name)) ?? [],
  );
  return uniq(foundClients);
}

/**
 * Returns companies with access to the application: those of the link, or else the current ones, or
 * else another one. If there are several others, the user is asked to choose.
 */
async function recoverClients(
  app: ApplicationInfo | undefined,
  linkedClients: readonly ClientSelectionItem[] | undefined,
  current: GlobalState,
): Promise<Pick<ResolvedLink, 'proposal' | 'isRecoveryClients'>> {
  const isForSeveral = isMultiSelect(app);
  const preferredClients = linkedClients ?? currentClients(app, current);
  const clients = preferredClients.filter((client) => hasApplication(client, app));
  if (clients.length > 0)
    return { proposal: { app, clients: isForSeveral ? clients : clients.slice(0, 1) } };

  const allWithApp = helper()
    .getAllClients()
    .filter((client) => hasApplication(client, app));
  const candidates = sortBy(allWithApp, [sortKey]);
  // If no company has the application, the global state shows the right message.
  if (candidates.length === 0) return { proposal: { app } };
  // The link only asked for a company, and the user already has one open.
  if (!app) return { proposal: {}, isRecoveryClients: true };
  if (isForSeveral || candidates.length === 1) {
    return {
      proposal: { app, clients: candidates.slice(0, 1) },
      isRecoveryClients: linkedClients !== undefined,
    };
  }
  const chosenClients = await chooseClients('clientChooserDialog', {
    reason: linkedClients && 'qel.landing.link.chooseClient',
    find: findAmong(candidates),
  });
  return { proposal: { app, clients: chosenClients } };
}

/**
 * Returns the current companies. Advisors must choose a client first, because they have no default
 * one.
 */
function currentClients(
  app: ApplicationInfo | undefined,
  { app: currentApp, clients }: GlobalState,
): readonly ClientSelectionItem[] {
  const isForAdvisor = (one: ApplicationInfo | undefined) => one?.appShowCode === 'A';
  const hasChosenClient = currentApp !== undefined && !isForAdvisor(currentApp);
  const isAdvisor = helper().getUserInfo().financialAdvisor;
  if (isAdvisor && !isForAdvisor(app) && !hasChosenClient) return [];
  return clients.length > 0 ? clients : initialClients();
}

const nameOf = (client: ClientSelectionItem) =>
  clientPlatform(client, 'CA')?.clientAcctDisplayName || client.displayName;
export const clientDisplayValue = (client: ClientSelectionItem): string =>
  `${nameOf(client)} (${client.displayId})`;
const sortKey = (client: ClientSelectionItem) =>
  `${nameOf(client).replace(/\s/g, '')}${client.displayId}`.toLowerCase();
