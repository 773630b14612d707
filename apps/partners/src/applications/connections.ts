import type { Status } from '@vandrel/quon/status';
import type { IntegratedApplication } from '../records/applications';
import { ConnectionStatus, PartnerType, SubStatus } from '../records/codes';
import type { Key } from '../texts/en';

const { CONNECTED, NOT_CONNECTED, READY, PENDING, EXPIRED } = ConnectionStatus;

/** How a state is shown. Services may know more of them, which say nothing here. */
const connectionStatusSettings = new Map<string | undefined, { variant: Status; text: Key }>([
  [CONNECTED, { variant: 'affirmative', text: 'connectedApps.status.CONNECTED' }],
  [NOT_CONNECTED, { variant: 'neutral', text: 'connectedApps.status.NOT_CONNECTED' }],
  [READY, { variant: 'informational', text: 'connectedApps.status.READY' }],
  [PENDING, { variant: 'warning', text: 'connectedApps.status.PENDING' }],
  [EXPIRED, { variant: 'danger', text: 'connectedApps.status.EXPIRED' }],
  [SubStatus.TAA_SETUP_NEEDED, { variant: 'warning', text: 'connectedApps.status.TAA_SETUP_NEEDED' }],
]);

type Connection = Pick<IntegratedApplication, 'connectionStatus' | 'connectionSubstatus'>;
const isTimeOpen = ({ connectionStatus, connectionSubstatus }: Connection) =>
  connectionStatus === CONNECTED && connectionSubstatus === SubStatus.TAA_SETUP_NEEDED;

export const statusOf = (application: Connection) =>
  connectionStatusSettings.get(isTimeOpen(application) ? SubStatus.TAA_SETUP_NEEDED : application.connectionStatus);

/** In the order in which they are shown. */
export const GroupType = { actionNeeded: 'actionNeeded', connected: 'connected', others: 'others' } as const;
export type GroupType = keyof typeof GroupType;

function groupOf(application: IntegratedApplication): GroupType {
  const { connectionStatus } = application;
  if (connectionStatus === PENDING || connectionStatus === EXPIRED || isTimeOpen(application)) return 'actionNeeded';
  return connectionStatus === CONNECTED ? 'connected' : 'others';
}

export type GroupedItems = Readonly<Record<GroupType, readonly IntegratedApplication[]>>;
export function groupItems(applications: readonly IntegratedApplication[]): GroupedItems {
  const groups = { actionNeeded: [], connected: [], others: [] } as Record<GroupType, IntegratedApplication[]>;
  for (const application of applications) groups[groupOf(application)].push(application);
  return groups;
}

const ownPayProduct = 'Vandrel Pay®';
/** Integrated partners that want to be spoken of like any other. Nobody does so far. */
const plainlyLabelled: readonly string[] = [];

/** What stands before the name of whoever has connected it. */
export function createdByLabel(
  { name = '', type, createdByUser }: IntegratedApplication,
  plain: readonly string[] = plainlyLabelled,
): Key | undefined {
  if (!createdByUser) return undefined;
  const isIntegrated = type === PartnerType.INT_PTNR;
  const isOwn = name === ownPayProduct;
  if (plain.includes(name) || (!isIntegrated && !isOwn)) return 'connectedApps.createdBy';
  if (!isIntegrated) return undefined;
  return isOwn ? 'connectedApps.createdByVandrel' : 'connectedApps.createdByIntegrated';
}
