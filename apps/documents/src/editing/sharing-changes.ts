import { isEmptyObject, isEqual, unionBy } from 'es-toolkit';
import { actionOf } from '../data/asked-action';
import type { DocumentDrawerContext } from '../data/documents-service';
import type { CommonShareData, DocumentRecord, ShareRequest, ShareUpdate } from '../data/records';
import { loadRecipients, loadSharing } from '../data/sharing-service';
import { isValidPlacement, type Placement } from '../sharing/distribution';
import {
  isComplete,
  type NotificationChoice,
  notificationChoiceLimit,
  notificationIn,
  overridesOf,
} from '../sharing/notification';
import { isSameSharing, type Sharing, sharingChangeOf, sharingIn } from '../sharing/sharing';
import type { Key } from '../texts/en';

export interface ShareSettings {
  sharing: Sharing;
  /** The number of days as the user typed it. Empty if there is no due date. */
  daysUntilDue: string;
  placement: Placement;
  notification: NotificationChoice;
  /** The number of readers before any change, or of all employees if "everyone" was chosen. */
  reachedCount: number;
  recipients: CommonShareData;
}

export async function loadShareSettings({
  document,
  shelf: { caid },
}: DocumentDrawerContext): Promise<ShareSettings> {
  const [data, recipients] = await Promise.all([
    loadSharing(caid, document.id),
    loadRecipients(caid),
  ]);
  const { sharedGroups, individuals } = data;
  const sharedWorkers = individuals.map(({ weid }) => weid);
  return {
    sharing: sharingIn({ sharedGroups, sharedWorkers }, recipients.shareAllId),
    daysUntilDue: data.ackDaysUntilDue ? `${data.ackDaysUntilDue}` : '',
    placement: { onboarding: data.onboarding, myDocuments: !data.myDocumentsHide },
    notification: notificationIn(data.notificationOverrides),
    reachedCount: data.numberOfWorkers,
    // Former employees can't be chosen any more. They are added here if they still have the
    // document.
    recipients: {
      ...recipients,
      individuals: unionBy(recipients.individuals, individuals, ({ weid }) => weid),
    },
  };
}

/**
 * True if the document can have a number of days until it is due. Upload requests have a fixed due
 * day instead.
 */
export const canBeDue = (document: DocumentRecord): boolean =>
  !['NONE', 'UPLOAD_REQUEST'].includes(actionOf(document));

/**
 * Returns why a document can't be a task for new employees, or undefined if it can. If it already
 * is one, it can stay one.
 */
export function whyNotForNewWorkers(
  { sharing, daysUntilDue }: ShareSettings,
  document: DocumentRecord,
): Key | undefined {
  if (document.onboarding) return undefined;
  if (actionOf(document) === 'NONE') return 'documents.placement.asksNothing';
  if (Number(daysUntilDue)) return 'documents.placement.isDue';
  return sharing.weids.length > 0 ? 'documents.placement.isForSome' : undefined;
}

/** Moves a document to people's own lists if it can no longer be a task for new employees. */
export const withValidPlacement = (
  shared: ShareSettings,
  document: DocumentRecord,
): ShareSettings =>
  shared.placement.onboarding && whyNotForNewWorkers(shared, document)
    ? { ...shared, placement: { onboarding: false, myDocuments: true } }
    : shared;

/**
 * True if the user can choose how readers are notified. For groups and for many readers, the
 * preferences of each reader apply.
 */
export const canChooseNotification = (
  { sharing, reachedCount }: ShareSettings,
  document: DocumentRecord,
): boolean =>
  canBeDue(document) &&
  (sharing.everyoneGroupId !== undefined || sharing.weids.length > 0) &&
  reachedCount < notificationChoiceLimit;

/**
 * False for upload requests. They are always listed among what needs attention, so there is no
 * place to choose.
 */
export const hasPlacement = ({ companyDocumentRequest }: DocumentRecord): boolean =>
  !companyDocumentRequest;

/** True if all required settings are valid. Settings that aren't shown are not checked. */
export function isReadyToShare(shared: ShareSettings, document: DocumentRecord): boolean {
  const { placement, daysUntilDue, notification } = shared;
  if (hasPlacement(document) && !isValidPlacement(placement, Number(daysUntilDue))) return false;
  return !canChooseNotification(shared, document) || isComplete(notification);
}

/**
 * Returns the changed settings, or undefined if there are none. Selected values that can no longer
 * be chosen are kept.
 */
export function shareUpdateOf(
  newSettings: ShareSettings,
  storedSettings: ShareSettings,
  document: DocumentRecord,
): ShareUpdate | undefined {
  const { placement } = newSettings;
  const days = Number(newSettings.daysUntilDue);
  const overrides = overridesOf(newSettings.notification);
  const hasOtherOverrides = !isEqual(overrides, overridesOf(storedSettings.notification));
  const settings: Omit<ShareUpdate, keyof ShareRequest> = {};
  if (days !== Number(storedSettings.daysUntilDue)) settings.ackDaysUntilDue = days;
  if (placement.onboarding !== storedSettings.placement.onboarding)
    settings.onboarding = placement.onboarding;
  if (placement.myDocuments !== storedSettings.placement.myDocuments)
    settings.myDocumentsHide = !placement.myDocuments;
  if (hasOtherOverrides && canChooseNotification(newSettings, document))
    settings.notificationOverrides = overrides;
  if (isEmptyObject(settings) && isSameSharing(storedSettings.sharing, newSettings.sharing))
    return undefined;
  return { ...sharingChangeOf(storedSettings.sharing, newSettings.sharing), ...settings };
}
