import { parseServiceTime } from '@vandrel/core/day';
import { compact, pick, pickBy } from 'es-toolkit';
import type { CommunicationDto, CommunicationType, Person, Recipient } from '../records';

export interface Attachment {
  id: string;
  label: string;
  link: string;
}

/** One that a user has got, as screens show it: whatever a service may leave out has its place here. */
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
  /** Its reader has deleted it. */
  readonly isArchived: boolean;
  readonly attachments: readonly Attachment[];
  readonly link: string;
  readonly linkType: 'INTERNAL' | 'EXTERNAL';
  readonly assignedBy?: Person;
  readonly recipient?: Recipient;
  readonly completedBy?: Person;
}

export function communicationOf(record: CommunicationDto, user?: Recipient | null): Communication {
  const { id, commType, commContent = {}, interactionState = {}, assignedBy, recipient, completedBy } = record;
  const { title = '', description = '', previewText = '', firstVisibleDate, dueDate, callToActionLink = '' } = commContent;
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
    attachments: compact(commContent.attachments ?? [])
      .filter(({ link }) => link)
      .map(({ id: fileId, label, link }) => ({ id: fileId, label: label || fileNameIn(link), link })),
    link: callToActionLink,
    linkType: commContent.callToActionLinkType ?? 'INTERNAL',
    assignedBy: assignedBy && { ...assignedBy, avatarId: assignedBy.userImageId },
    recipient: recipientOf(recipient, user),
    completedBy,
  };
}

/** What a record does not say of its recipient, the user's own says: unless it is meant for somebody else. */
function recipientOf(recipient: Recipient | undefined, user: Recipient | null | undefined): Recipient | undefined {
  if (!recipient || !user) return recipient ?? user ?? undefined;
  const said = pickBy(recipient, Boolean);
  const isOther = (['firstName', 'lastName', 'employeeId'] as const).some((key) => said[key] && user[key] && said[key] !== user[key]);
  return isOther ? recipient : { ...pick(user, ['firstName', 'lastName', 'middleName', 'employeeId', 'avatarId']), ...said };
}

/** The last part of an address. */
export const fileNameIn = (link: string): string =>
  link
    .replace(/[?#].*$/s, '')
    .split('/')
    .at(-1) || 'download';

export const isUnread = ({ readDate }: Communication): boolean => !readDate;

/** The to-do of whose end an update tells: "…:its id", and more may follow. Nothing else that an update may lead to is written so. */
export const finishedTodoIdOf = ({ type, link }: Communication): string | undefined =>
  type === 'UPDATE' ? /^[^:/]*:([^:/]+)(?::|$)/.exec(link)?.[1] : undefined;

/** Just after the newest of them: what has come since, nobody has seen. */
export function justAfter(seen: readonly Communication[]): string {
  const moments = seen.flatMap(({ visibleSince }) => (visibleSince ? [parseServiceTime(visibleSince)] : [])).filter(Number.isFinite);
  return new Date(moments.length > 0 ? Math.max(...moments) + 1 : Date.now()).toISOString();
}
