import { standardFormatName } from '@vandrel/core/person-name';

/** What the firm, or somebody of the company, tells one user. */
export type CommunicationType = 'MESSAGE' | 'TODO' | 'UPDATE';
/** What somebody does with one: messages are read and archived, to-dos done, updates read and dismissed. */
export type Interaction = 'READ' | 'DONE' | 'DISMISSED' | 'ARCHIVED';

export interface Person {
  firstName?: string;
  lastName?: string;
  middleName?: string;
  avatarId?: string | null;
}
export const nameOf = ({ firstName, middleName, lastName }: Person = {}): string => standardFormatName(firstName, middleName, lastName);
export interface Recipient extends Person {
  employeeId?: string;
  caids?: string[];
}

/** As the service sends it. Moments are ISO texts in UTC. */
export interface CommunicationDto {
  id: string;
  commType: CommunicationType;
  commContent?: {
    title?: string;
    /** A message’s is rich text, which is made safe before it shows. */
    description?: string;
    previewText?: string;
    firstVisibleDate?: string;
    /** The due day at 17:00 UTC. */
    dueDate?: string;
    attachments?: { id: string; label?: string; link: string; type?: string }[];
    /** Of an update that tells of a to-do’s end: "…:the to-do’s id", and more may follow. */
    callToActionLink?: string;
    callToActionLinkType?: 'INTERNAL' | 'EXTERNAL';
  };
  /** What is deleted alone bears the moment, what goes with all others only a mark. */
  interactionState?: { readDate?: string; doneDate?: string; dismissed?: boolean; archived?: boolean | string };
  /** Without an `assignedByUeid`, one of the firm’s departments. */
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

/** Whose to-dos somebody looks after. `ueid`: by which the person signs in; who has no account is known by their `weid` there, too. */
export interface TodoPerson {
  ueid: string;
  caid: string;
  weid?: string;
}
/** Out of what a tile, or whoever else opens a person, knows of them. */
export const todoPersonOf = ({ ssoCaid: caid, ssoGuid, weid }: { ssoCaid: string; ssoGuid?: string; weid: string }): TodoPerson => ({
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
  /** Whoever has assigned it gets an email once it is done. */
  notifyOnCompletion?: boolean;
}
/** Where it is kept. It names its person itself, by an account that whoever looks after them may not know of. */
export const todoAddressParams = ({ id, assignedTo }: AssignedTodo, { caid, ueid }: TodoPerson) => ({
  id,
  caid: assignedTo?.caid || caid,
  ueid: assignedTo?.ueid || ueid,
});
export interface AssignedTodosAnswer {
  todos: AssignedTodo[];
  pagination?: { total?: number };
  recipient?: Recipient;
  /** False for whoever may not see to-dos on a person’s dashboard. */
  hasTileDashBoardAccess?: boolean;
}
export interface TodoDraft {
  title: string;
  description: string;
  dueDate: string;
  notifyOnCompletion: boolean;
}
