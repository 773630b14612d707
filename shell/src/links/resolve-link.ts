import {
  type ApplicationInfo,
  type ClientSelectionItem,
  clientPlatform,
  type GlobalState,
  markAsLinked,
  type StateProposal,
} from '@vandrel/framework/global-state';
import { UserInfoHelper } from '@vandrel/framework/user';
import { sortBy } from 'es-toolkit';
import { chooseClients, findAmong } from '../client-access/choose-clients';
import { hasApplication, isAllowedOnDevice } from '../state/app-definition';
import { isMultiSelect, usualClients } from '../state/definitions';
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
  const wished = findApp(link.text('app'));
  const isRecoveryApp = link.has('app') && !wished;
  // A link with only a company doesn't name an application.
  const app = wished ?? (isRecoveryApp || context ? current.app : undefined);
  const named = link.has('clients') ? findClients(link.clients) : undefined;
  // If neither the application nor the companies exist, the link must not change the company.
  const isGone = isRecoveryApp && named?.length === 0;
  return {
    isRecoveryApp,
    ...(await recoverClients(app, isGone ? undefined : named, current)),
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
  return app && !withoutScreen.includes(app.launchType) && isAllowedOnDevice(app) ? app : undefined;
}

/** Returns the companies that the link names. The first one becomes the current company. */
function findClients(names: readonly string[]): ClientSelectionItem[] {
  const all = helper().getAllClients();
  return [...new Set(names.flatMap((name) => all.find((one) => isIdentifiedBy(one, name)) ?? []))];
}

/**
 * Returns companies with access to the application: those of the link, or else the current ones, or
 * else another one. If there are several others, the user is asked to choose.
 */
async function recoverClients(
  app: ApplicationInfo | undefined,
  named: readonly ClientSelectionItem[] | undefined,
  current: GlobalState,
): Promise<Pick<ResolvedLink, 'proposal' | 'isRecoveryClients'>> {
  const isSeveral = isMultiSelect(app);
  const settled = (named ?? presentClients(app, current)).filter((client) =>
    hasApplication(client, app),
  );
  if (settled.length > 0)
    return { proposal: { app, clients: isSeveral ? settled : settled.slice(0, 1) } };

  const candidates = sortBy(
    helper()
      .getAllClients()
      .filter((client) => hasApplication(client, app)),
    [sortKey],
  );
  // If no company has the application, the global state shows the right message.
  if (candidates.length === 0) return { proposal: { app } };
  // The link only asked for a company, and the user already has one open.
  if (!app) return { proposal: {}, isRecoveryClients: true };
  if (isSeveral || candidates.length === 1) {
    return {
      proposal: { app, clients: candidates.slice(0, 1) },
      isRecoveryClients: named !== undefined,
    };
  }
  const reason = named && 'qel.landing.link.chooseClient';
  return {
    proposal: {
      app,
      clients: await chooseClients('clientChooserDialog', { reason, find: findAmong(candidates) }),
    },
  };
}

/**
 * Returns the current companies. Advisors must choose a client first, because they have no default
 * one.
 */
function presentClients(
  app: ApplicationInfo | undefined,
  { app: place, clients }: GlobalState,
): readonly ClientSelectionItem[] {
  const isForAdvisor = (one: ApplicationInfo | undefined) => one?.appShowCode === 'A';
  if (
    helper().getUserInfo().financialAdvisor &&
    !isForAdvisor(app) &&
    (!place || isForAdvisor(place))
  )
    return [];
  return clients.length > 0 ? clients : usualClients();
}

const nameOf = (client: ClientSelectionItem) =>
  clientPlatform(client, 'CA')?.clientAcctDisplayName || client.displayName;
export const clientDisplayValue = (client: ClientSelectionItem): string =>
  `${nameOf(client)} (${client.displayId})`;
const sortKey = (client: ClientSelectionItem) =>
  `${nameOf(client).replace(/\s/g, '')}${client.displayId}`.toLowerCase();
