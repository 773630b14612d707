import type { Status } from '@vandrel/quon/status';
import { groupBy } from 'es-toolkit';
import type { IntegratedApplication } from '../records/applications';
import { ConnectionStatus, PartnerType, SubStatus } from '../records/codes';
import type { Key } from '../texts/en';

const { CONNECTED, NOT_CONNECTED, READY, PENDING, EXPIRED } = ConnectionStatus;
const { TAA_SETUP_NEEDED } = SubStatus;

/** In display order. */
export const groupTypes = ['actionNeeded', 'connected', 'others'] as const;
export type GroupType = (typeof groupTypes)[number];

/**
 * The group, color and text of each connection status. Services may send other values, which aren't
 * shown.
 */
const connectionStatusSettings = new Map<
  string | undefined,
  { group: GroupType; variant: Status; text: Key }
>([
  [
    CONNECTED,
    { group: 'connected', variant: 'affirmative', text: 'connectedApps.status.CONNECTED' },
  ],
  [
    NOT_CONNECTED,
    { group: 'others', variant: 'neutral', text: 'connectedApps.status.NOT_CONNECTED' },
  ],
  [READY, { group: 'others', variant: 'informational', text: 'connectedApps.status.READY' }],
  [PENDING, { group: 'actionNeeded', variant: 'warning', text: 'connectedApps.status.PENDING' }],
  [EXPIRED, { group: 'actionNeeded', variant: 'danger', text: 'connectedApps.status.EXPIRED' }],
  [
    TAA_SETUP_NEEDED,
    { group: 'actionNeeded', variant: 'warning', text: 'connectedApps.status.TAA_SETUP_NEEDED' },
  ],
]);

export function connectionStatusSettingsOf({
  connectionStatus,
  connectionSubstatus,
}: IntegratedApplication) {
  const isTimeOpen = connectionStatus === CONNECTED && connectionSubstatus === TAA_SETUP_NEEDED;
  return connectionStatusSettings.get(isTimeOpen ? TAA_SETUP_NEEDED : connectionStatus);
}

export type GroupedItems = Readonly<Record<GroupType, readonly IntegratedApplication[]>>;
const noItems: GroupedItems = { actionNeeded: [], connected: [], others: [] };
export const groupItems = (applications: readonly IntegratedApplication[]): GroupedItems => ({
  ...noItems,
  ...groupBy(
    applications,
    (application) => connectionStatusSettingsOf(application)?.group ?? 'others',
  ),
});

const ownPayProduct = 'Vandrel Pay®';
/** Integrated partners whose label should be the same as that of other partners. Currently none. */
const plainlyLabelled: readonly string[] = [];

/** Returns the label in front of the name of the user who connected the application. */
export function createdByLabel(
  { name = '', type, createdByUser }: IntegratedApplication,
  plain: readonly string[] = plainlyLabelled,
): Key | undefined {
  if (!createdByUser) return undefined;
  if (plain.includes(name)) return 'connectedApps.createdBy';
  const isOwn = name === ownPayProduct;
  if (type === PartnerType.INT_PTNR)
    return isOwn ? 'connectedApps.createdByVandrel' : 'connectedApps.createdByIntegrated';
  return isOwn ? undefined : 'connectedApps.createdBy';
}
