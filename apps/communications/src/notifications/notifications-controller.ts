import { Action } from '@vandrel/framework/action';
import { objection } from '@vandrel/framework/errors';
import { observed } from '@vandrel/framework/observed';
import { type Place, stillHereCheck } from '@vandrel/framework/place';
import { RefreshingLoad } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { reaction } from 'mobx';
import { COMMUNICATIONS_CHANGED } from '../client';
import { measureStep } from '../inbox/analytics';
import { type Communication, finishedTodoIdOf, isUnread } from '../inbox/communication';
import { OwnChanges } from '../inbox/own-changes';
import { type InboxScope, inboxScopeOf, ownInbox } from '../inbox/own-communications';
import {
  filterRules,
  type NotificationFilter,
  type NotificationOrder,
  sortCommunications,
} from './filters';
import { openOwnTodo } from './open-own-todo';

const refreshIntervalMs = 300_000;

const tell = (event: string, value?: boolean) =>
  void tracked(() => quon.bus.fire(`vandrel.app.inappcomm.${event}`, value));

/**
 * The state of the notifications page. Updates count as read once they are shown, but stay marked
 * as new until the user leaves the page.
 */
export class NotificationsController {
  filter: NotificationFilter = 'ALL';
  readonly inbox = new RefreshingLoad(
    (scope: InboxScope) =>
      measureStep('loadNotifications', () => ownInbox.notifications(scope)).finally(() =>
        tell('tracking_context.clear'),
      ),
    refreshIntervalMs,
    { follows: COMMUNICATIONS_CHANGED },
  );
  readonly dismissingAll = new Action(() => this.dismissAll(), 'notifications');
  readonly viewing = new Action((update: Communication) => this.view(update), 'notifications');
  private chosenOrder: NotificationOrder | undefined = undefined;
  /** The ids of the notifications that were unread when this page showed them. */
  private newIds: ReadonlySet<string> = new Set();
  private scope!: InboxScope;
  private readonly changes = new OwnChanges();

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.scope = inboxScopeOf(company);
    return [
      this.inbox.start(this.scope),
      reaction(
        () => this.inbox.load.value,
        (all, before) => {
          if (!all) return;
          if (!before) tell('load_notifications_stage.event', all.length > 0);
          void this.markAsRead(all);
        },
      ),
    ];
  }

  get all(): readonly Communication[] {
    return this.changes.applyTo(this.inbox.load.value ?? []);
  }
  get rows(): readonly Communication[] {
    return sortCommunications(this.select(this.filter), this.order);
  }
  get counts(): Readonly<Partial<Record<NotificationFilter, number>>> {
    return {
      ALL: this.select('ALL').length,
      TODO: this.select('TODO').length,
      UPDATE: this.select('UPDATE').length,
    };
  }
  get orders(): readonly NotificationOrder[] {
    return filterRules[this.filter].orders;
  }
  /** The order that the user chose, if the current filter offers it. */
  get order(): NotificationOrder {
    return this.orders.find((order) => order === this.chosenOrder) ?? this.orders[0]!;
  }
  isNews({ id }: Communication): boolean {
    return this.newIds.has(id);
  }

  choose(filter: NotificationFilter): void {
    this.filter = filter;
  }
  orderBy(order: NotificationOrder): void {
    this.chosenOrder = order;
  }

  open(todo: Communication): void {
    openOwnTodo(todo, this.scope.caid, () =>
      this.changes.add([todo], { doneDate: new Date().toISOString() }),
    );
  }
  async dismiss(update: Communication): Promise<void> {
    await measureStep('dismissUpdate', () => ownInbox.remove(update, 'DISMISSED', this.scope));
    this.changes.add([update], { isDismissed: true });
  }

  /** Opens the to-do that an update reports as completed. */
  private async view(update: Communication) {
    const isHere = stillHereCheck();
    const todo = await ownInbox.findCommunication(
      finishedTodoIdOf(update)!,
      update.recipient?.caids?.[0] ?? this.scope.caid,
    );
    if (!todo) throw objection('notifications.gone');
    if (isHere()) this.open(todo);
  }
  private async dismissAll() {
    const updates = this.select('UPDATE');
    await measureStep('dismissUpdates', () => ownInbox.removeAll(updates, 'DISMISSED', this.scope));
    this.changes.add(updates, { isDismissed: true });
    await toast('notifications.allDismissed');
  }

  private async markAsRead(all: readonly Communication[]) {
    const unread = all.filter((one) => isUnread(one) && !this.isNews(one));
    if (unread.length === 0) return;
    this.newIds = new Set([...this.newIds, ...unread.map(({ id }) => id)]);
    try {
      await ownInbox.markAll(this.scope, 'READ', all, ['TODO', 'UPDATE']);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  private select(filter: NotificationFilter): readonly Communication[] {
    return this.all.filter((one) => filterRules[filter].selects(one, this.isNews(one)));
  }
}
