import { Action } from '@vandrel/framework/action';
import { httpStatusOf } from '@vandrel/framework/errors';
import { onChanges, timesChanged } from '@vandrel/framework/eventing';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { repeatWhileVisible } from '@vandrel/framework/refreshing-load';
import { toast } from '@vandrel/framework/toasts';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { reaction } from 'mobx';
import { COMMUNICATIONS_CHANGED } from '../client';
import { measureStep } from '../inbox/analytics';
import { type Communication, isUnread } from '../inbox/communication';
import { type InboxScope, inboxScopeOf, ownInbox } from '../inbox/own-communications';
import { MessageList } from './message-list';

const refreshIntervalMs = 300_000;
/** After this many server errors, the page no longer offers to delete all messages. */
const maxFailures = 2;

const tell = (event: string, value: boolean) =>
  void tracked(() => quon.bus.fire(`vandrel.app.inappcomm.${event}.event`, value));

export class MessagesController {
  readonly list = new MessageList((part, { inBackground = false } = {}) => {
    const load = () => ownInbox.messages(this.scope, part);
    if (inBackground) return load();
    return measureStep('loadMessages', load, ({ rows }) =>
      rows.length > 0 ? 'LOAD_MESSAGES_STAGE' : 'NO_LOAD_MESSAGES',
    );
  });
  readonly deletingAll = new Action((seen: readonly Communication[]) => this.deleteAll(seen), {
    id: '',
    about: 'messages.title',
  });
  hasFailedToDeleteAll = false;
  private failureCount = 0;
  /** True while this page changes messages itself. */
  private isChanging = false;
  private hasEnded = false;
  private scope!: InboxScope;

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.scope = inboxScopeOf(company);
    this.hasEnded = false;
    const refreshAfterChange = () => {
      if (!this.isChanging) void this.list.refresh();
    };
    return [
      this.end,
      repeatWhileVisible(this.list.refresh, refreshIntervalMs),
      onChanges(COMMUNICATIONS_CHANGED, refreshAfterChange),
      reaction(
        () => (this.list.isNew ? undefined : this.list.rows),
        (rows, before) => {
          if (!rows) return;
          if (!before) tell('load_messages_stage', rows.length > 0);
          tell('has_unread_messages', rows.some(isUnread));
        },
      ),
    ];
  }

  get canDeleteAll(): boolean {
    return this.failureCount < maxFailures;
  }

  async markAsRead(message: Communication): Promise<void> {
    if (!isUnread(message)) return;
    try {
      await this.change(() => ownInbox.mark(message, 'READ'));
      this.list.markAsRead(message);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  async delete(message: Communication): Promise<void> {
    await this.change(() => ownInbox.remove(message, 'ARCHIVED', this.scope));
    this.list.remove(message);
  }

  async askToDeleteAll(): Promise<void> {
    // Messages that arrive while the confirmation is open are not deleted, because the user hasn't
    // seen them.
    const { rows } = this.list;
    const isAgreed = await agreedTo({
      header: 'messages.deleteAllTitle',
      text: 'messages.deleteAllText',
      yes: 'messages.deleteAll',
      isDestructive: true,
      id: 'vandrel.app.messages.deleteAll.dialog',
    });
    if (isAgreed) await this.deletingAll.run(rows);
  }
  private async deleteAll(seen: readonly Communication[]) {
    this.hasFailedToDeleteAll = false;
    try {
      await this.change(() =>
        measureStep(
          'deleteMessages',
          () => ownInbox.removeAll(seen, 'ARCHIVED', this.scope),
          () => 'DELETE_ALL_MESSAGES',
        ),
      );
    } catch (error) {
      // If the user has left the page, the error is shown as a message.
      if (this.hasEnded) throw error;
      Tracker.errors.log(error);
      this.fail(httpStatusOf(error));
      return;
    }
    void toast('messages.allDeleted');
    await this.list.removeAll(seen);
  }
  private fail(status = 0) {
    this.hasFailedToDeleteAll = true;
    if (status >= 500) this.failureCount += 1;
  }

  private end() {
    this.hasEnded = true;
    this.list.end();
  }

  private async change(work: () => Promise<unknown>) {
    const changeCountBefore = timesChanged(COMMUNICATIONS_CHANGED);
    this.isChanging = true;
    try {
      await work();
    } catch (error) {
      // The service may have deleted the messages although the request failed.
      void this.list.refresh();
      throw error;
    } finally {
      this.isChanging = false;
    }
    // Another part of the portal has changed communications in the meantime.
    if (timesChanged(COMMUNICATIONS_CHANGED) > changeCountBefore + 1) void this.list.refresh();
  }
}
