import { DataError, objection } from '@vandrel/framework/errors';
import { isUnderWay } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { observed } from '@vandrel/framework/observed';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { isSwitchedOn } from '@vandrel/framework/switches';
import { toast } from '@vandrel/framework/toasts';
import { Tracker } from '@vandrel/framework/tracking';
import { observable } from 'mobx';
import { editingAnalytics } from '../analytics';
import { switches } from '../data/codes';
import { isGone } from '../data/documents-service';
import { nameOf } from '../data/name';
import type { DocumentRecord, SharedIndividual } from '../data/records';
import { notRemindedMessage } from '../messages';
import {
  isComplete,
  type NotificationChoice,
  overridesOf,
  preferredNotification,
} from '../sharing/notification';
import type { Key } from '../texts/en';
import type { ReachedPeople } from './reached-people';
import { DocNotificationService, type Reminder, type ReminderOrder } from './reminders';

const hiddenStatuses: readonly DocumentRecord['status'][] = ['UPCOMING', 'ENDED', 'EXPIRED'];

/** One person, who may be reminded as first or as second signer. */
type ReminderRecipient = Required<Pick<Reminder, 'weid'>> & Pick<Reminder, 'signerOrder'>;

const nameOfRecipient = ({ weid, signerOrder }: ReminderRecipient) =>
  `${weid} ${signerOrder ?? ''}`;
/** In `reminded`, this stands for a reminder to everybody who still has to act. */
const everybody = '';

/**
 * Sends reminders to people who still have to do what a document asks for. Without a recipient, its
 * methods are about everybody who still has to act.
 */
export class ReminderController {
  notification: NotificationChoice = preferredNotification;
  /**
   * Who was reminded since the drawer was opened, by `weid` or `nameOfRecipient`. Each person can be
   * reminded once.
   */
  private readonly remindedNames = observable.set<string>();

  constructor(
    private readonly reached: ReachedPeople,
    private readonly waiting: () => readonly SharedIndividual[],
    private readonly messageArea: string,
  ) {
    observed(this);
  }

  /** Reminders are only offered while people can see the document. */
  get isOffered(): boolean {
    const { mayRemind = false, document } = this.reached.drawer.context ?? {};
    return mayRemind && !hiddenStatuses.includes(document?.status);
  }
  get mayChooseNotification(): boolean {
    return this.isOffered && this.waiting().length > 0 && isSwitchedOn(switches.overrides);
  }
  get canRemindAll(): boolean {
    return !this.isReminded() && isComplete(this.notification);
  }
  chooseNotification(notification: NotificationChoice): void {
    this.notification = notification;
  }

  /**
   * True if this person, or everybody, was already reminded. People who were added after a reminder
   * to all can still be reminded.
   */
  isReminded(recipient?: ReminderRecipient): boolean {
    if (!recipient) return this.remindedNames.has(everybody);
    return (
      this.remindedNames.has(recipient.weid) || this.remindedNames.has(nameOfRecipient(recipient))
    );
  }
  isOnItsWay(recipient?: ReminderRecipient): boolean {
    if (!this.reached.drawer.context) return false;
    const { reminders } = inject(DocNotificationService);
    return isUnderWay(reminders.phaseOf(this.reminderTo(recipient)));
  }

  async remind(recipient?: ReminderRecipient): Promise<void> {
    if (this.isOnItsWay(recipient) || this.isReminded(recipient)) return;
    if (!recipient && !this.canRemindAll) return;
    const { people, markGone } = this.reached;
    const reminder = this.reminderTo(recipient);
    const waitingWeids = this.waiting().map(({ weid }) => weid);
    inject(ServerMessageService).areas.clear(this.messageArea);
    try {
      await this.send(reminder);
      this.markReminded(recipient ? [nameOfRecipient(recipient)] : [everybody, ...waitingWeids]);
      const doneText: Key = recipient
        ? 'documents.activity.reminded'
        : 'documents.activity.remindedAll';
      void toast(doneText);
    } catch (error) {
      if (isGone(error)) return markGone();
      Tracker.errors.log(error);
      const isUnknown = inject(DocNotificationService).reminders.phaseOf(reminder) === 'unknown';
      inject(ServerMessageService).reportFailure(
        this.messageArea,
        objection(notRemindedMessage(isUnknown)),
        nameOf(this.reached.drawer.context!.document),
      );
    }
    // Loads the people again, as the service now knows when they were reminded.
    void people.reload();
  }

  private markReminded(names: readonly string[]) {
    for (const name of names) this.remindedNames.add(name);
  }

  private async send(reminder: Reminder): Promise<void> {
    const { reminders } = inject(DocNotificationService);
    // If the response to a reminder was lost, this first asks the service whether it was sent, so
    // that nobody gets it twice.
    if (reminders.phaseOf(reminder) === 'unknown') await reminders.findOut(reminder);
    else await reminders.send(reminder, this.orderFor(reminder));
    if (reminders.phaseOf(reminder))
      throw new DataError('The reminder has not arrived, as far as is known.');
  }
  private orderFor({ weid }: Reminder): ReminderOrder {
    const waiting = this.waiting();
    if (weid !== undefined)
      return { people: waiting.filter((person) => person.weid === weid), methods: [] };
    if (!this.mayChooseNotification) return { people: waiting, methods: [] };
    const methods = overridesOf(this.notification);
    editingAnalytics.remindAll(this.reached.drawer.context!.document, methods);
    return { people: waiting, methods };
  }

  private reminderTo(recipient?: ReminderRecipient): Reminder {
    const { document, shelf } = this.reached.drawer.context!;
    return { caid: shelf.caid, documentId: document.id, ...recipient };
  }
}
