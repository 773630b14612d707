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

/** What a link comes to for this user, and what in it had to be replaced. */
interface ResolvedLink {
  proposal: StateProposal & { clients?: readonly ClientSelectionItem[] };
  context?: { appContext: unknown };
  isRecoveryApp?: boolean;
  isRecoveryClients?: boolean;
}

const helper = () => UserInfoHelper.helper;

/** They have no screen that a link could lead to. */
const withoutScreen: readonly ApplicationInfo['launchType'][] = ['BASE', 'NO_OP'];

/** Rejects when the user is asked for a company and gives none. */
export async function resolveLink(link: FollowedLink, current: GlobalState): Promise<ResolvedLink> {
  if (!link.leadsElsewhere) return { proposal: {} };
  const context = link.context('appContext');
  const wished = findApp(link.text('app'));
  const isRecoveryApp = link.has('app') && !wished;
  // A link to a company alone says nothing of the application.
  const app = wished ?? (isRecoveryApp || context ? current.app : undefined);
  const named = link.has('clients') ? findClients(link.clients) : undefined;
  // Of which nothing is there, a link takes nobody to another company.
  const isGone = isRecoveryApp && named?.length === 0;
  return {
    isRecoveryApp,
    ...(await recoverClients(app, isGone ? undefined : named, current)),
    // Meant for the application that the user cannot open, it would only confuse another.
    context: context && !isRecoveryApp ? { appContext: markAsLinked(context) } : undefined,
  };
}

function findApp(name: string): ApplicationInfo | undefined {
  const apps = helper().getAllApplications();
  const app = apps.find(({ id }) => id === name) ?? apps.find(({ systemAppCode }) => systemAppCode !== undefined && systemAppCode === name);
  return app && !withoutScreen.includes(app.launchType) && isAllowedOnDevice(app) ? app : undefined;
}

/** The first named is the one that the user works for. */
function findClients(names: readonly string[]): ClientSelectionItem[] {
  const all = helper().getAllClients();
  return [...new Set(names.flatMap((name) => all.find((one) => isIdentifiedBy(one, name)) ?? []))];
}

/** Companies for which the application can be opened: those of the link, else the present ones, else another. */
async function recoverClients(
  app: ApplicationInfo | undefined,
  named: readonly ClientSelectionItem[] | undefined,
  current: GlobalState,
): Promise<Pick<ResolvedLink, 'proposal' | 'isRecoveryClients'>> {
  const isSeveral = isMultiSelect(app);
  const settled = (named ?? presentClients(app, current)).filter((client) => hasApplication(client, app));
  if (settled.length > 0) return { proposal: { app, clients: isSeveral ? settled : settled.slice(0, 1) } };

  const candidates = sortBy(
    helper()
      .getAllClients()
      .filter((client) => hasApplication(client, app)),
    [sortKey],
  );
  // The global state knows what to do for somebody without any.
  if (candidates.length === 0) return { proposal: { app } };
  // Nothing but a company was asked for, and the user works for one.
  if (!app) return { proposal: {}, isRecoveryClients: true };
  if (isSeveral || candidates.length === 1) {
    return { proposal: { app, clients: candidates.slice(0, 1) }, isRecoveryClients: named !== undefined };
  }
  const reason = named && 'qel.landing.link.chooseClient';
  return { proposal: { app, clients: await chooseClients('clientChooserDialog', { reason, find: findAmong(candidates) }) } };
}

/** Until they have opened a client, advisors are asked for whom they work: none is the usual one. */
function presentClients(app: ApplicationInfo | undefined, { app: place, clients }: GlobalState): readonly ClientSelectionItem[] {
  const isForAdvisor = (one: ApplicationInfo | undefined) => one?.appShowCode === 'A';
  if (helper().getUserInfo().financialAdvisor && !isForAdvisor(app) && (!place || isForAdvisor(place))) return [];
  return clients.length > 0 ? clients : usualClients();
}

const nameOf = (client: ClientSelectionItem) => clientPlatform(client, 'CA')?.clientAcctDisplayName || client.displayName;
export const clientDisplayValue = (client: ClientSelectionItem): string => `${nameOf(client)} (${client.displayId})`;
const sortKey = (client: ClientSelectionItem) => `${nameOf(client).replace(/\s/g, '')}${client.displayId}`.toLowerCase();
