import { pictureIdsOf } from '@vandrel/sandbox/pictures';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import { isEqual, omitBy, orderBy } from 'es-toolkit';
import type {
  AssignedTodo,
  CommunicationDto,
  Recipient,
  Person as ShownPerson,
} from '../src/records';
import { firstTodos } from './first-todos';
import { firstMessages } from './messages';
import { firstUpdates } from './updates';

/** The role in which a user reads the inbox. Each role has its own communications. */
export type InboxMode = 'ADMIN' | 'PERSONAL';
type Content = NonNullable<CommunicationDto['commContent']>;

/** A communication as the sandbox stores it. The sender and the recipient see the same record. */
export interface KeptCommunication extends Pick<CommunicationDto, 'id' | 'commType'> {
  mode: InboxMode;
  /**
   * The weid of a person who works for the company, with or without an account. The guid of a user
   * who only signs in.
   */
  recipientId: string;
  commContent: Content & { title: string; firstVisibleDate: string };
  /**
   * The Spanish version of texts that the portal writes itself. Texts written by users aren't
   * translated.
   */
  spanishTexts?: Pick<Content, 'title' | 'previewText' | 'description'>;
  interactionState: NonNullable<CommunicationDto['interactionState']>;
  /** The guid of the user who assigned the to-do. */
  assignedBy?: string;
  /** The firm's department that assigned the to-do. */
  department?: string;
  completedBy?: User;
  notifyOnCompletion?: boolean;
  requestId?: string;
  /** True if the communication arrives while the user has the inbox open. */
  arrivesLater?: boolean;
  /**
   * True if a colleague completes the to-do just before the user tries to complete or change it.
   */
  isDoneMeanwhile?: boolean;
}

/** The user who completes the to-dos marked with `isDoneMeanwhile`. */
const quickColleague = 'cbennett';

export class CommunicationBook {
  private communications: KeptCommunication[];
  /** The inboxes that already have their sample communications. */
  private readonly filledInboxes = new Set<string>();

  constructor(
    readonly company: Company,
    private readonly world: World,
  ) {
    this.communications = firstTodos(company, world);
  }

  /** Returns a user's communications, the newest first, without those that they have deleted. */
  communicationsOf(user: User, mode: InboxMode): KeptCommunication[] {
    const recipientId = this.recipientIdOf(user);
    const inbox = `${recipientId}-${mode}`;
    if (!this.filledInboxes.has(inbox)) {
      this.filledInboxes.add(inbox);
      const reader = { company: this.company, user, mode, recipientId, now: this.world.now() };
      this.communications.push(...firstUpdates(reader), ...firstMessages(reader));
    }
    const now = this.world.now().toISOString();
    const isVisible = (one: KeptCommunication) =>
      one.recipientId === recipientId &&
      one.mode === mode &&
      !one.interactionState.archived &&
      !(one.arrivesLater && one.commContent.firstVisibleDate > now);
    return orderBy(
      this.communications.filter(isVisible),
      [({ commContent }) => commContent.firstVisibleDate],
      ['desc'],
    );
  }
  find(id: string | undefined): KeptCommunication | undefined {
    return this.communications.find((one) => one.id === id);
  }
  recipientIdOf({ guid, weid }: User): string {
    return this.personOf(weid)?.weid ?? guid;
  }

  /**
   * Returns the recipient id for the `ueid` of a request: the guid of an account, or the weid of a
   * person without one.
   */
  recipientIdByUeid(ueid: string | undefined): string | undefined {
    const user = this.userBy(ueid);
    return user ? this.recipientIdOf(user) : this.personOf(ueid)?.weid;
  }
  todosOf(recipientId: string): KeptCommunication[] {
    return this.communications.filter(
      (one) =>
        one.recipientId === recipientId && one.commType === 'TODO' && one.mode === 'PERSONAL',
    );
  }
  get todosFromUsers(): readonly KeptCommunication[] {
    return this.communications.filter(({ assignedBy }) => assignedBy);
  }
  add(one: KeptCommunication): void {
    this.communications.push(one);
  }
  remove(todo: KeptCommunication): void {
    this.communications = this.communications.filter((one) => one !== todo);
  }

  /**
   * True if the to-do is done. A colleague may complete it at this moment, see `isDoneMeanwhile`.
   */
  isDone(todo: KeptCommunication): boolean {
    if (todo.isDoneMeanwhile && !todo.interactionState.doneDate) {
      const colleague = this.world.users.find(({ username }) => username === quickColleague);
      if (colleague) this.complete(todo, colleague);
    }
    return Boolean(todo.interactionState.doneDate);
  }
  complete(todo: KeptCommunication, by: User): void {
    const doneDate = this.world.now().toISOString();
    todo.interactionState.doneDate = doneDate;
    todo.completedBy = by;
    const assigner = this.userBy(todo.assignedBy);
    if (!assigner || assigner === by) return;
    const { title } = todo.commContent;
    this.add({
      id: crypto.randomUUID(),
      commType: 'UPDATE',
      mode: 'ADMIN',
      recipientId: this.recipientIdOf(assigner),
      commContent: {
        title,
        firstVisibleDate: doneDate,
        callToActionLink: `todo:${todo.id}:done`,
        callToActionLinkType: 'INTERNAL',
      },
      interactionState: {},
      completedBy: by,
    });
    if (!todo.notifyOnCompletion) return;
    this.world.send({
      to: assigner.email,
      subject: `${by.firstName} ${by.lastName} finished a to-do`,
      text: title,
    });
  }

  /** Returns the communication as its recipient gets it. */
  toDto(
    one: KeptCommunication,
    { language, withRecipient = true }: { language: 'en' | 'es'; withRecipient?: boolean },
  ): CommunicationDto {
    const commContent = { ...one.commContent, ...(language === 'es' && one.spanishTexts) };
    const { id, commType, interactionState, assignedBy, department, completedBy } = one;
    const assigner = this.userBy(assignedBy);
    return withoutEmpty({
      id,
      commType,
      commContent,
      interactionState,
      assignedBy: assigner
        ? { assignedByUeid: assigner.guid, ...this.assignerOf(assigner) }
        : department && { assignedByLob: department },
      recipient: withRecipient ? this.recipientRecordOf(one.recipientId) : undefined,
      completedBy: completedBy && this.nameOf(completedBy),
    }) as CommunicationDto;
  }
  toAssignedTodo({
    id,
    recipientId,
    commContent,
    interactionState,
    assignedBy,
    completedBy,
    notifyOnCompletion,
  }: KeptCommunication): AssignedTodo {
    const { title, description, dueDate } = commContent;
    const assigner = this.userBy(assignedBy);
    const { firstName, lastName, avatarId } = this.recipientRecordOf(recipientId);
    const account = this.world.users.find((user) => this.recipientIdOf(user) === recipientId);
    const ueid = account?.guid ?? recipientId;
    return withoutEmpty({
      id,
      title,
      description,
      dueDate,
      doneDate: interactionState.doneDate,
      assignedTo: { ueid, caid: this.company.caid, firstName, lastName, avatarId },
      assignedBy: assigner && this.nameOf(assigner),
      completedBy: completedBy && this.nameOf(completedBy),
      notifyOnCompletion,
    });
  }
  recipientRecordOf(recipientId: string): Recipient {
    const person = this.personOf(recipientId);
    const caids = [this.company.caid];
    if (!person) return { ...this.nameOf(this.userBy(recipientId)!), caids };
    const { firstName, lastName, photoId, employeeNumber } = person;
    return withoutEmpty({
      firstName,
      lastName,
      avatarId: photoId,
      employeeId: employeeNumber,
      caids,
    });
  }
  personOf(weid: string | undefined): Person | undefined {
    return this.company.everybody.find((person) => person.weid === weid);
  }

  private userBy(id: string | undefined): User | undefined {
    return this.world.users.find(({ guid }) => guid === id);
  }
  private nameOf(user: User): ShownPerson {
    return withoutEmpty({
      firstName: user.firstName,
      lastName: user.lastName,
      avatarId: this.pictureOf(user),
    });
  }
  private assignerOf(user: User) {
    const { avatarId: userImageId, ...names } = this.nameOf(user);
    return { ...names, userImageId };
  }
  private pictureOf({ guid, weid }: User): string | undefined {
    return this.personOf(weid)?.photoId ?? pictureIdsOf(this.world).get(guid);
  }
}

/**
 * Leaves out empty values, as the service does. This includes the state of a communication that
 * nobody has read yet.
 */
const withoutEmpty = <T extends object>(record: T): T =>
  omitBy(
    record as Record<string, unknown>,
    (value) => value === undefined || value === '' || isEqual(value, {}),
  ) as T;
