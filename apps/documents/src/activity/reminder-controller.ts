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
import { DocNotificationService, type Reminder } from './reminders';

const hidden: readonly DocumentRecord['status'][] = ['UPCOMING', 'ENDED', 'EXPIRED'];

/** One person, one person in the role of first or second signer, or (if empty) everybody. */
type Whom = [weid?: string, signerOrder?: Reminder['signerOrder']];

/** Sends reminders to people who still have to do what a document asks for. */
export class ReminderController {
  notification: NotificationChoice = preferredNotification;
  /** Who was reminded since the drawer was opened. Each person can be reminded once. */
  private readonly reminded = observable.set<string>();

  constructor(
    private readonly reached: ReachedPeople,
    private readonly waiting: () => readonly SharedIndividual[],
    private readonly place: string,
  ) {
    observed(this);
  }

  /** Reminders are only offered while people can see the document. */
  get isOffered(): boolean {
    const { mayRemind = false, document } = this.reached.drawer.context ?? {};
    return mayRemind && !hidden.includes(document?.status);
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
  isReminded(...whom: Whom): boolean {
    const [weid = ''] = whom;
    return this.reminded.has(weid) || this.reminded.has(whom.join(' '));
  }
  isOnItsWay(...whom: Whom): boolean {
    return isUnderWay(
      this.reached.drawer.context &&
        inject(DocNotificationService).reminders.phaseOf(this.keyOf(whom)),
    );
  }

  async remind(...whom: Whom): Promise<void> {
    const isForAll = whom.length === 0;
    if (this.isOnItsWay(...whom) || this.isReminded(...whom) || (isForAll && !this.canRemindAll))
      return;
    const { people, miss } = this.reached;
    const key = this.keyOf(whom);
    const all = isForAll ? this.waiting().map(({ weid }) => weid) : [];
    inject(ServerMessageService).areas.clear(this.place);
    try {
      await this.send(key);
      this.note([whom.join(' '), ...all]);
      const said: Key = isForAll ? 'documents.activity.remindedAll' : 'documents.activity.reminded';
      void toast(said);
    } catch (error) {
      if (isGone(error)) return miss();
      Tracker.errors.log(error);
      const isUnknown = inject(DocNotificationService).reminders.phaseOf(key) === 'unknown';
      inject(ServerMessageService).tellFailure(
        this.place,
        objection(notRemindedMessage(isUnknown)),
        nameOf(this.reached.drawer.context!.document),
      );
    }
    // Loads the people again, as the service now knows when they were reminded.
    void people.again();
  }

  private note(reminded: readonly string[]) {
    for (const one of reminded) this.reminded.add(one);
  }

  private async send(key: Reminder): Promise<void> {
    const { reminders } = inject(DocNotificationService);
    // If the response to a reminder was lost, this first asks the service whether it was sent, so
    // that nobody gets it twice.
    if (reminders.phaseOf(key) === 'unknown') await reminders.findOut(key);
    else {
      const { weid } = key;
      const people = this.waiting().filter((person) => weid === undefined || person.weid === weid);
      const methods =
        weid === undefined && this.mayChooseNotification ? overridesOf(this.notification) : [];
      if (weid === undefined && this.mayChooseNotification)
        editingAnalytics.remindAll(this.reached.drawer.context!.document, methods);
      await reminders.send(key, { people, methods });
    }
    if (reminders.phaseOf(key))
      throw new DataError('The reminder has not arrived, as far as is known.');
  }

  private keyOf([weid, signerOrder]: Whom): Reminder {
    const { document, shelf } = this.reached.drawer.context!;
    return { caid: shelf.caid, documentId: document.id, weid, signerOrder };
  }
}
