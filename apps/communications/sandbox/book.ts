import { pictureIdsOf } from '@vandrel/sandbox/pictures';
import type { Company, Person, User, World } from '@vandrel/sandbox/world';
import { isEqual, omitBy, orderBy } from 'es-toolkit';
import type { AssignedTodo, CommunicationDto, Recipient, Person as ShownPerson } from '../src/records';
import { firstTodos } from './first-todos';
import { firstMessages } from './messages';
import { firstUpdates } from './updates';

/** As an administrator or an employee: each reads only what is meant for them in that role. */
export type InboxMode = 'ADMIN' | 'PERSONAL';
type Content = NonNullable<CommunicationDto['commContent']>;

/** What has been told somebody, or asked of them. Both sides see the same record. */
export interface KeptCommunication extends Pick<CommunicationDto, 'id' | 'commType'> {
  mode: InboxMode;
  /** The weid of who works for the company, with an account or without; the guid of who only signs in. */
  recipientId: string;
  commContent: Content & { title: string; firstVisibleDate: string };
  /** Of what the portal writes itself. People write in their own language. */
  spanishTexts?: Pick<Content, 'title' | 'previewText' | 'description'>;
  interactionState: NonNullable<CommunicationDto['interactionState']>;
  /** A user's guid. */
  assignedBy?: string;
  /** The firm's department that asks for it. */
  department?: string;
  completedBy?: User;
  notifyOnCompletion?: boolean;
  requestId?: string;
  /** It arrives while one reads. */
  arrivesLater?: boolean;
  /** Whoever wants to do or change it finds that a colleague was quicker. */
  isDoneMeanwhile?: boolean;
}

/** Finishes to-dos that others have before them. */
const quickColleague = 'cbennett';

/** What one company's people are told, and what is asked of them. */
export class CommunicationBook {
  private kept: KeptCommunication[];
  /** Who has got what lay there before they first looked. */
  private readonly begun = new Set<string>();

  constructor(
    readonly company: Company,
    private readonly world: World,
  ) {
    this.kept = firstTodos(company, world);
  }

  /** What lies before a user, the newest first. What they have deleted is gone. */
  communicationsOf(user: User, mode: InboxMode): KeptCommunication[] {
    const recipientId = this.recipientIdOf(user);
    const box = `${recipientId}-${mode}`;
    if (!this.begun.has(box)) {
      this.begun.add(box);
      const about = { company: this.company, user, mode, recipientId, now: this.world.now() };
      this.kept.push(...firstUpdates(about), ...firstMessages(about));
    }
    const now = this.world.now().toISOString();
    const isThere = (one: KeptCommunication) =>
      one.recipientId === recipientId &&
      one.mode === mode &&
      !one.interactionState.archived &&
      !(one.arrivesLater && one.commContent.firstVisibleDate > now);
    return orderBy(this.kept.filter(isThere), [({ commContent }) => commContent.firstVisibleDate], ['desc']);
  }
  find(id: string | undefined): KeptCommunication | undefined {
    return this.kept.find((one) => one.id === id);
  }
  recipientIdOf({ guid, weid }: User): string {
    return this.personOf(weid)?.weid ?? guid;
  }

  /** By the `ueid` of requests: the guid of an account, or the weid of whoever has none. */
  recipientIdByUeid(ueid: string | undefined): string | undefined {
    const user = this.userBy(ueid);
    return user ? this.recipientIdOf(user) : this.personOf(ueid)?.weid;
  }
  todosOf(recipientId: string): KeptCommunication[] {
    return this.kept.filter((one) => one.recipientId === recipientId && one.commType === 'TODO' && one.mode === 'PERSONAL');
  }
  /** What users have asked of people. */
  get todosFromUsers(): readonly KeptCommunication[] {
    return this.kept.filter(({ assignedBy }) => assignedBy);
  }
  add(one: KeptCommunication): void {
    this.kept.push(one);
  }
  remove(todo: KeptCommunication): void {
    this.kept = this.kept.filter((one) => one !== todo);
  }

  /** Whether it is done already, which a colleague may just have seen to. */
  isDone(todo: KeptCommunication): boolean {
    const colleague = todo.isDoneMeanwhile && this.world.users.find(({ username }) => username === quickColleague);
    if (colleague && !todo.interactionState.doneDate) this.complete(todo, colleague);
    return Boolean(todo.interactionState.doneDate);
  }
  /** Who has asked for it is told, unless they have done it themselves. */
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
      commContent: { title, firstVisibleDate: doneDate, callToActionLink: `todo:${todo.id}:done`, callToActionLinkType: 'INTERNAL' },
      interactionState: {},
      completedBy: by,
    });
    if (!todo.notifyOnCompletion) return;
    this.world.send({ to: assigner.email, subject: `${by.firstName} ${by.lastName} finished a to-do`, text: title });
  }

  /** As its reader gets it. `withPeople`: also whom it is for. */
  toDto(one: KeptCommunication, language: 'en' | 'es', withPeople = true): CommunicationDto {
    const commContent = { ...one.commContent, ...(language === 'es' && one.spanishTexts) };
    const { id, commType, interactionState, assignedBy, department, completedBy } = one;
    const assigner = this.userBy(assignedBy);
    return withoutEmpty({
      id,
      commType,
      commContent,
      interactionState,
      assignedBy: assigner ? { assignedByUeid: assigner.guid, ...this.assignerOf(assigner) } : department && { assignedByLob: department },
      recipient: withPeople ? this.recipient(one.recipientId) : undefined,
      completedBy: completedBy && this.nameOf(completedBy),
    }) as CommunicationDto;
  }
  /** As administrators get it. */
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
    const { firstName, lastName, avatarId } = this.recipient(recipientId);
    const ueid = this.world.users.find((user) => this.recipientIdOf(user) === recipientId)?.guid ?? recipientId;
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
  recipient(to: string): Recipient {
    const person = this.personOf(to);
    const caids = [this.company.caid];
    if (!person) return { ...this.nameOf(this.userBy(to)!), caids };
    const { firstName, lastName, photoId, employeeNumber } = person;
    return withoutEmpty({ firstName, lastName, avatarId: photoId, employeeId: employeeNumber, caids });
  }
  personOf(weid: string | undefined): Person | undefined {
    return this.company.everybody.find((person) => person.weid === weid);
  }

  private userBy(id: string | undefined): User | undefined {
    return this.world.users.find(({ guid }) => guid === id);
  }
  private nameOf(user: User): ShownPerson {
    return withoutEmpty({ firstName: user.firstName, lastName: user.lastName, avatarId: this.pictureOf(user) });
  }
  private assignerOf(user: User) {
    const { avatarId: userImageId, ...names } = this.nameOf(user);
    return { ...names, userImageId };
  }
  private pictureOf({ guid, weid }: User): string | undefined {
    return this.personOf(weid)?.photoId ?? pictureIdsOf(this.world).get(guid);
  }
}

/** What there isn't is left out, also a state that nothing has happened to. */
const withoutEmpty = <T extends object>(record: T): T =>
  omitBy(record as Record<string, unknown>, (value) => value === undefined || value === '' || isEqual(value, {})) as T;
