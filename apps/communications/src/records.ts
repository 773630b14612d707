import { standardFormatName } from '@vandrel/core/person-name';

export type CommunicationType = 'MESSAGE' | 'TODO' | 'UPDATE';
/**
 * What a user can do with a communication. Messages are read and archived, to-dos are done, updates
 * are read and dismissed.
 */
export type Interaction = 'READ' | 'DONE' | 'DISMISSED' | 'ARCHIVED';

export interface Person {
  firstName?: string;
  lastName?: string;
  middleName?: string;
  avatarId?: string | null;
}
export const nameOf = ({ firstName, middleName, lastName }: Person = {}): string =>
  standardFormatName(firstName, middleName, lastName);
export interface Recipient extends Person {
  employeeId?: string;
  caids?: string[];
}

/** A communication as the service sends it. Moments are ISO texts in UTC. */
export interface CommunicationDto {
  id: string;
  commType: CommunicationType;
  commContent?: {
    title?: string;
    /** Messages contain rich text, which is sanitized before it is shown. */
    description?: string;
    previewText?: string;
    firstVisibleDate?: string;
    /** The due day, at 17:00 UTC. */
    dueDate?: string;
    attachments?: { id: string; label?: string; link: string; type?: string }[];
    /**
     * For an update about a completed to-do, "…:" and the id of the to-do. More parts may follow.
     */
    callToActionLink?: string;
    callToActionLinkType?: 'INTERNAL' | 'EXTERNAL';
  };
  /**
   * `archived` is the moment of deletion if a message was deleted alone. It is only `true` if all
   * messages were deleted together.
   */
  interactionState?: {
    readDate?: string;
    doneDate?: string;
    dismissed?: boolean;
    archived?: boolean | string;
  };
  /** Without an `assignedByUeid`, one of the firm's departments assigned the to-do. */
  assignedBy?: {
    assignedByLob?: string;
    assignedByUeid?: string;
    userImageId?: string;
    createdByApiVersion?: string;
    firstName?: string;
    lastName?: string;
  };
  recipient?: Recipient;
  completedBy?: Person;
}

/**
 * The person whose to-dos are shown. `ueid` identifies their account. For a person without an
 * account, it is their `weid`.
 */
export interface TodoPerson {
  ueid: string;
  caid: string;
  weid?: string;
}
export const todoPersonOf = ({
  ssoCaid: caid,
  ssoGuid,
  weid,
}: {
  ssoCaid: string;
  ssoGuid?: string;
  weid: string;
}): TodoPerson => ({
  ueid: ssoGuid || weid,
  caid,
  weid,
});
/** A to-do as administrators see it. */
export interface AssignedTodo {
  id: string;
  title: string;
  description?: string;
  dueDate?: string;
  doneDate?: string;
  assignedTo?: TodoPerson & Person;
  assignedBy?: Person;
  completedBy?: Person;
  /** True if the user who assigned the to-do gets an email when it is done. */
  notifyOnCompletion?: boolean;
}
/**
 * Returns the address parameters of a to-do. The to-do itself names the account of its person,
 * which the administrator's data may not contain.
 */
export const todoAddressParams = (
  { id, assignedTo }: AssignedTodo,
  { caid, ueid }: TodoPerson,
) => ({
  id,
  caid: assignedTo?.caid || caid,
  ueid: assignedTo?.ueid || ueid,
});
export interface AssignedTodosAnswer {
  todos: AssignedTodo[];
  pagination?: { total?: number };
  recipient?: Recipient;
  /** False if the user may not see to-dos on a person's dashboard. */
  hasTileDashBoardAccess?: boolean;
}
export interface TodoDraft {
  title: string;
  description: string;
  dueDate: string;
  notifyOnCompletion: boolean;
}
