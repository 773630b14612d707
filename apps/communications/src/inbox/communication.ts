import { parseServiceTime } from '@vandrel/core/day';
import { compact, pick, pickBy } from 'es-toolkit';
import type { CommunicationDto, CommunicationType, Person, Recipient } from '../records';

export interface Attachment {
  id: string;
  label: string;
  link: string;
}

/**
 * A communication as the screens use it. Fields that the service may leave out have a default here.
 */
export interface Communication {
  readonly id: string;
  readonly type: CommunicationType;
  readonly title: string;
  readonly description: string;
  readonly preview: string;
  readonly visibleSince?: string;
  readonly dueDate?: string;
  readonly readDate?: string;
  readonly doneDate?: string;
  readonly isDismissed: boolean;
  /** True if the user has deleted it. */
  readonly isArchived: boolean;
  readonly attachments: readonly Attachment[];
  readonly link: string;
  readonly linkType: 'INTERNAL' | 'EXTERNAL';
  readonly assignedBy?: Person;
  readonly recipient?: Recipient;
  readonly completedBy?: Person;
}

export function communicationOf(record: CommunicationDto, user?: Recipient | null): Communication {
  const {
    id,
    commType,
    commContent = {},
    interactionState = {},
    assignedBy,
    recipient,
    completedBy,
  } = record;
  const {
    title = '',
    description = '',
    previewText = '',
    firstVisibleDate,
    dueDate,
    callToActionLink = '',
  } = commContent;
  const attachments = compact(commContent.attachments ?? []).filter(({ link }) => link);
  return {
    id,
    type: commType,
    title,
    description,
    preview: previewText,
    visibleSince: firstVisibleDate || undefined,
    dueDate: dueDate || undefined,
    readDate: interactionState.readDate || undefined,
    doneDate: interactionState.doneDate || undefined,
    isDismissed: Boolean(interactionState.dismissed),
    isArchived: Boolean(interactionState.archived),
    attachments: attachments.map(({ id: fileId, label, link }) => ({
      id: fileId,
      label: label || fileNameIn(link),
      link,
    })),
    link: callToActionLink,
    linkType: commContent.callToActionLinkType ?? 'INTERNAL',
    assignedBy: assignedBy && { ...assignedBy, avatarId: assignedBy.userImageId },
    recipient: recipientOf(recipient, user),
    completedBy,
  };
}

/**
 * Completes the recipient of a communication with the user's own data, unless the recipient is a
 * different person.
 */
function recipientOf(
  recipient: Recipient | undefined,
  user: Recipient | null | undefined,
): Recipient | undefined {
  if (!recipient || !user) return recipient ?? user ?? undefined;
  const recipientData = pickBy(recipient, Boolean);
  const isOtherPerson = (['firstName', 'lastName', 'employeeId'] as const).some(
    (key) => recipientData[key] && user[key] && recipientData[key] !== user[key],
  );
  if (isOtherPerson) return recipient;
  const userData = pick(user, ['firstName', 'lastName', 'middleName', 'employeeId', 'avatarId']);
  return { ...userData, ...recipientData };
}

export const fileNameIn = (link: string): string =>
  link
    .replace(/[?#].*$/s, '')
    .split('/')
    .at(-1) || 'download';

export const isUnread = ({ readDate }: Communication): boolean => !readDate;

/**
 * Returns the id of the to-do that this update reports as completed. Such links have the form
 * "…:id", sometimes with more parts behind. No other link has it.
 */
export const finishedTodoIdOf = ({ type, link }: Communication): string | undefined =>
  type === 'UPDATE' ? /^[^:/]*:([^:/]+)(?::|$)/.exec(link)?.[1] : undefined;

/**
 * Returns the moment just after the newest of these communications. Newer ones arrived later, so
 * the user hasn't seen them.
 */
export function justAfter(seenCommunications: readonly Communication[]): string {
  const moments = seenCommunications
    .map(({ visibleSince }) => parseServiceTime(visibleSince ?? ''))
    .filter(Number.isFinite);
  const moment = moments.length > 0 ? Math.max(...moments) + 1 : Date.now();
  return new Date(moment).toISOString();
}
