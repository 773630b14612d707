import { Action } from '@vandrel/framework/action';
import { statusOf } from '@vandrel/framework/errors';
import { onChanges, timesChanged } from '@vandrel/framework/eventing';
import { whileSeen } from '@vandrel/framework/fresh-load';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import { reaction } from 'mobx';
import { COMMUNICATIONS } from '../client';
import { type Communication, isUnread } from '../inbox/communication';
import { type Audience, audienceOf, ownInbox } from '../inbox/own-communications';
import { measuredAs } from '../inbox/reports';
import { MessageList } from './message-list';

/** In milliseconds. */
const refreshAfter = 300_000;
/** After so many failures of the service, nobody has to try again. */
const triesToDeleteAll = 2;

const tell = (event: string, value: boolean) => void tracked(() => quon.bus.fire(`vandrel.app.inappcomm.${event}.event`, value));

/** What the firm has written to a user. */
export class MessagesController {
  readonly list = new MessageList((part, isUnasked) => {
    const ask = () => ownInbox.messages(this.audience, part);
    return isUnasked
      ? ask()
      : measuredAs('loadMessages', ask, ({ rows }) => (rows.length > 0 ? 'LOAD_MESSAGES_STAGE' : 'NO_LOAD_MESSAGES'));
  });
  readonly deletingAll = new Action((seen: readonly Communication[]) => this.deleteAll(seen), {
    id: '',
    about: 'messages.title',
  });
  hasFailedToDeleteAll = false;
  private failures = 0;
  /** It is this page that changes something. */
  private isChanging = false;
  private hasEnded = false;
  private audience!: Audience;

  constructor() {
    observed(this);
  }

  connect({ company }: Place) {
    this.audience = audienceOf(company);
    this.hasEnded = false;
    const changed = () => {
      if (!this.isChanging) void this.list.refresh();
    };
    return [
      this.end,
      whileSeen(this.list.refresh, refreshAfter),
      onChanges(COMMUNICATIONS, changed),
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

  get mayDeleteAll(): boolean {
    return this.failures < triesToDeleteAll;
  }

  /** Whoever opens it has read it. */
  async read(message: Communication): Promise<void> {
    if (!isUnread(message)) return;
    try {
      await this.change(() => ownInbox.mark(message, 'READ'));
      this.list.read(message);
    } catch (error) {
      Tracker.errors.log(error);
    }
  }

  async delete(message: Communication): Promise<void> {
    await this.change(() => ownInbox.putAway(message, 'ARCHIVED', this.audience));
    this.list.remove(message);
  }

  async askToDeleteAll(): Promise<void> {
    // What comes while the question stands, nobody has seen.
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
        measuredAs(
          'deleteMessages',
          () => ownInbox.putAllAway(seen, 'ARCHIVED', this.audience),
          () => 'DELETE_ALL_MESSAGES',
        ),
      );
    } catch (error) {
      // Whoever has gone on meanwhile is told.
      if (this.hasEnded) throw error;
      Tracker.errors.log(error);
      this.fail(statusOf(error));
      return;
    }
    void toast('messages.allDeleted');
    await this.list.removeAll(seen);
  }
  private fail(status = 0) {
    this.hasFailedToDeleteAll = true;
    if (status >= 500) this.failures += 1;
  }

  private end() {
    this.hasEnded = true;
    this.list.end();
  }

  private async change(work: () => Promise<unknown>) {
    const changes = timesChanged(COMMUNICATIONS);
    this.isChanging = true;
    try {
      await work();
    } catch (error) {
      // It may have been done all the same.
      void this.list.refresh();
      throw error;
    } finally {
      this.isChanging = false;
    }
    // There was one of somebody else among them.
    if (timesChanged(COMMUNICATIONS) > changes + 1) void this.list.refresh();
  }
}
