import { isEqual, unionBy } from 'es-toolkit';
import { actionOf } from '../data/asked-action';
import type { DocumentDrawerContext } from '../data/documents-service';
import type { CommonShareData, DocumentRecord, ShareUpdate } from '../data/records';
import { recipientsIn, sharingOf } from '../data/sharing-service';
import { isValidPlacement, type Placement } from '../sharing/distribution';
import { isComplete, type NotificationChoice, notificationChoiceLimit, notificationIn, overridesOf } from '../sharing/notification';
import { isSameSharing, type Sharing, sharingChangeOf, sharingIn } from '../sharing/sharing';
import type { Key } from '../texts/en';

/** For whom a document is, and how they get it. */
export interface ShareSettings {
  sharing: Sharing;
  /** As it is typed; empty for none. */
  daysUntilDue: string;
  placement: Placement;
  notification: NotificationChoice;
  /** How many people it reaches: as it was before, or everybody. */
  reachedCount: number;
  /** Whom it can be shared with. */
  recipients: CommonShareData;
}

export async function loadShareSettings({ document, shelf: { caid } }: DocumentDrawerContext): Promise<ShareSettings> {
  const [data, recipients] = await Promise.all([sharingOf(caid, document.id), recipientsIn(caid)]);
  const sharedWorkers = data.individuals.map(({ weid }) => weid);
  return {
    sharing: sharingIn({ sharedGroups: data.sharedGroups, sharedWorkers }, recipients.shareAllId),
    daysUntilDue: data.ackDaysUntilDue ? `${data.ackDaysUntilDue}` : '',
    placement: { onboarding: data.onboarding, myDocuments: !data.myDocumentsHide },
    notification: notificationIn(data.notificationOverrides),
    reachedCount: data.numberOfWorkers,
    // Who has left the company is offered to nobody any more, and still has it.
    recipients: { ...recipients, individuals: unionBy(recipients.individuals, data.individuals, ({ weid }) => weid) },
  };
}

/** Somebody has to sign, to acknowledge or to fill it in. What people are asked to upload is due on a day of its own. */
export const canBeDue = (document: DocumentRecord): boolean => !['NONE', 'UPLOAD_REQUEST'].includes(actionOf(document));

/** Why new workers don't go through it. What they go through already stays so. */
export function whyNotForNewWorkers({ sharing, daysUntilDue }: ShareSettings, document: DocumentRecord): Key | undefined {
  if (document.onboarding) return undefined;
  if (actionOf(document) === 'NONE') return 'documents.placement.asksNothing';
  if (Number(daysUntilDue)) return 'documents.placement.isDue';
  return sharing.weids.length > 0 ? 'documents.placement.isForSome' : undefined;
}

/** What can no longer be for new workers has its place among people's own documents. */
export const withValidPlacement = (shared: ShareSettings, document: DocumentRecord): ShareSettings =>
  shared.placement.onboarding && whyNotForNewWorkers(shared, document)
    ? { ...shared, placement: { onboarding: false, myDocuments: true } }
    : shared;

/** Groups hear of it as each of their people prefers, and so do very many. */
export const canChooseNotification = ({ sharing, reachedCount }: ShareSettings, document: DocumentRecord): boolean =>
  canBeDue(document) && (sharing.everyoneGroupId !== undefined || sharing.weids.length > 0) && reachedCount < notificationChoiceLimit;

/** What people are asked to upload stands among what needs their attention, and has no other place. */
export const hasPlace = ({ companyDocumentRequest }: DocumentRecord): boolean => !companyDocumentRequest;

/** What isn't asked for isn't missed. */
export const isReadyToShare = (shared: ShareSettings, document: DocumentRecord): boolean =>
  (!hasPlace(document) || isValidPlacement(shared.placement, Number(shared.daysUntilDue))) &&
  (!canChooseNotification(shared, document) || isComplete(shared.notification));

/** Only what differs; nothing where all is as before. What was chosen and is no longer offered stays as it was. */
export function shareUpdateOf(next: ShareSettings, before: ShareSettings, document: DocumentRecord): ShareUpdate | undefined {
  const { placement } = next;
  const days = Number(next.daysUntilDue);
  const overrides = overridesOf(next.notification);
  const settings: Omit<ShareUpdate, keyof ReturnType<typeof sharingChangeOf>> = {
    ...(days !== Number(before.daysUntilDue) && { ackDaysUntilDue: days }),
    ...(placement.onboarding !== before.placement.onboarding && { onboarding: placement.onboarding }),
    ...(placement.myDocuments !== before.placement.myDocuments && { myDocumentsHide: !placement.myDocuments }),
    ...(canChooseNotification(next, document) &&
      !isEqual(overrides, overridesOf(before.notification)) && { notificationOverrides: overrides }),
  };
  const isSame = isSameSharing(before.sharing, next.sharing) && Object.keys(settings).length === 0;
  return isSame ? undefined : { ...sharingChangeOf(before.sharing, next.sharing), ...settings };
}
