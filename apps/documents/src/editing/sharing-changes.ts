import { isEqual, unionBy } from 'es-toolkit';
import { actionOf } from '../data/asked-action';
import type { DocumentContext } from '../data/documents-service';
import type { CommonShareData, DocumentRecord, ShareUpdate } from '../data/records';
import { recipientsIn, sharingOf } from '../data/sharing-service';
import { isFound, type Placement } from '../sharing/distribution';
import { isComplete, mostNotified, type NotificationChoice, notificationIn, overridesOf } from '../sharing/notification';
import { changeOf, isSameSharing, type Sharing, sharingIn } from '../sharing/sharing';
import type { Key } from '../texts/en';

/** For whom a document is, and how they get it. */
export interface Shared {
  sharing: Sharing;
  /** As it is typed; empty for none. */
  daysUntilDue: string;
  placement: Placement;
  notification: NotificationChoice;
  /** How many people it reaches: as it was before, or everybody. */
  reached: number;
  /** Whom it can be shared with. */
  recipients: CommonShareData;
}

export async function sharedNow({ document, shelf: { caid } }: DocumentContext): Promise<Shared> {
  const [data, recipients] = await Promise.all([sharingOf(caid, document.id), recipientsIn(caid)]);
  const sharedWorkers = data.individuals.map(({ weid }) => weid);
  return {
    sharing: sharingIn({ sharedGroups: data.sharedGroups, sharedWorkers }, recipients.shareAllId),
    daysUntilDue: data.ackDaysUntilDue ? `${data.ackDaysUntilDue}` : '',
    placement: { onboarding: data.onboarding, myDocuments: !data.myDocumentsHide },
    notification: notificationIn(data.notificationOverrides),
    reached: data.numberOfWorkers,
    // Who has left the company is offered to nobody any more, and still has it.
    recipients: { ...recipients, individuals: unionBy(recipients.individuals, data.individuals, ({ weid }) => weid) },
  };
}

/** Somebody has to sign, to acknowledge or to fill it in. What people are asked to upload is due on a day of its own. */
export const canBeDue = (document: DocumentRecord): boolean => !['NONE', 'UPLOAD_REQUEST'].includes(actionOf(document));

/** Why new workers don't go through it. What they go through already stays so. */
export function whyNotForNewWorkers({ sharing, daysUntilDue }: Shared, document: DocumentRecord): Key | undefined {
  if (document.onboarding) return undefined;
  if (actionOf(document) === 'NONE') return 'documents.placement.asksNothing';
  if (Number(daysUntilDue)) return 'documents.placement.isDue';
  return sharing.people.length > 0 ? 'documents.placement.isForSome' : undefined;
}

/** What can no longer be for new workers has its place among people's own documents. */
export const inPlace = (shared: Shared, document: DocumentRecord): Shared =>
  shared.placement.onboarding && whyNotForNewWorkers(shared, document)
    ? { ...shared, placement: { onboarding: false, myDocuments: true } }
    : shared;

/** Groups hear of it as each of their people prefers, and so do very many. */
export const canChooseNotification = ({ sharing, reached }: Shared, document: DocumentRecord): boolean =>
  canBeDue(document) && (sharing.everyone !== undefined || sharing.people.length > 0) && reached < mostNotified;

/** What people are asked to upload stands among what needs their attention, and has no other place. */
export const hasPlace = ({ companyDocumentRequest }: DocumentRecord): boolean => !companyDocumentRequest;

/** What isn't asked for isn't missed. */
export const canShare = (shared: Shared, document: DocumentRecord): boolean =>
  (!hasPlace(document) || isFound(shared.placement, Number(shared.daysUntilDue))) &&
  (!canChooseNotification(shared, document) || isComplete(shared.notification));

/** Only what differs; nothing where all is as before. What was chosen and is no longer offered stays as it was. */
export function shareUpdateOf(next: Shared, before: Shared, document: DocumentRecord): ShareUpdate | undefined {
  const { placement } = next;
  const days = Number(next.daysUntilDue);
  const overrides = overridesOf(next.notification);
  const settings: Omit<ShareUpdate, keyof ReturnType<typeof changeOf>> = {
    ...(days !== Number(before.daysUntilDue) && { ackDaysUntilDue: days }),
    ...(placement.onboarding !== before.placement.onboarding && { onboarding: placement.onboarding }),
    ...(placement.myDocuments !== before.placement.myDocuments && { myDocumentsHide: !placement.myDocuments }),
    ...(canChooseNotification(next, document) &&
      !isEqual(overrides, overridesOf(before.notification)) && { notificationOverrides: overrides }),
  };
  const isSame = isSameSharing(before.sharing, next.sharing) && Object.keys(settings).length === 0;
  return isSame ? undefined : { ...changeOf(before.sharing, next.sharing), ...settings };
}
