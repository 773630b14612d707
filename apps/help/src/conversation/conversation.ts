import { sessionStore } from '@vandrel/core/stores';
import { DataError, httpStatusOf, isMissing } from '@vandrel/framework/errors';
import { onBroadcast, sendEvent, topics } from '@vandrel/framework/eventing';
import { observed } from '@vandrel/framework/observed';
import { type Remover, remover } from '@vandrel/framework/remover';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { sortBy, unionBy } from 'es-toolkit';
import { reaction } from 'mobx';
import type { Activities, Activity } from '../records/chat';
import { agentStatusOf, isTypingNotice } from './activities';
import { type ChatEvent, type PlainChatEventName, trackChatEvent } from './analytics';
import { currentUserGuid, metadataNow } from './asker';
import {
  afterFailure,
  isConversationOverError,
  type OutgoingActivity,
  type OutgoingContent,
  outgoingActivityOf,
  uploadFormOf,
} from './outgoing';
import { chatService } from './remote';

/**
 * The delays between requests for new activities, in milliseconds. They grow while nothing new
 * arrives.
 */
const pollDelays = [1000, 1000, 2000, 3000, 5000];
/** The longest delay while the conversation isn't visible, in milliseconds. */
const hiddenPollDelay = 10_000;

const storageKey = 'vandrel.app.help.conversation';
interface StoredConversation {
  id: string;
  /** The guid of the user. Empty for a visitor. */
  owner: string;
  /** The `at` of the last activity that the user has seen. */
  seen: number;
  /** The messages that haven't been sent yet. */
  outgoing: readonly OutgoingActivity[];
}

/**
 * The user's conversation with the assistant and with agents. All views share this one object. It
 * asks the service for new activities itself, stays when the views close, and continues after a
 * reload.
 */
export class Conversation {
  static readonly registeredName = 'HelpConversation';

  phase: 'closed' | 'opening' | 'open' | 'failed' | 'over' = 'closed';
  /** True if opening failed because the firm has no assistant, so that a retry wouldn't help. */
  hasNoAssistant = false;
  /** The activities in the order of the service, without typing notices. */
  activities: readonly Activity[] = [];
  outgoing: readonly OutgoingActivity[] = [];
  /** Set while the assistant or an agent is typing. */
  typingNotice: Activity | undefined = undefined;
  /**
   * The number of activities that arrived while the conversation wasn't visible.
   * `firstMissedMessageId` is the first message among them.
   */
  unreadCount = 0;
  firstMissedMessageId = '';
  /**
   * Why no new messages arrive: `cutOff` if the service can't be reached, `signedOut` if the user
   * has to sign in again.
   */
  trouble: 'cutOff' | 'signedOut' | undefined = undefined;

  private id = '';
  private owner = '';
  /** The `at` of the last activity that has arrived. */
  private lastReceivedAt = 0;
  /** The `at` of the last activity that the user has seen. */
  private lastSeenAt = 0;
  private viewers = 0;
  /** How often in a row the service had nothing new. */
  private emptyPolls = 0;
  private pollTimer: ReturnType<typeof setTimeout> | undefined = undefined;
  private opening: Promise<void> | undefined = undefined;
  private isPolling = false;
  private isSending = false;

  constructor(
    private readonly storage = sessionStore(),
    private readonly report: (event: ChatEvent) => void = trackChatEvent,
  ) {
    observed(this);
    reaction(() => this.outgoing, this.store);
    this.reportChanges();
    onBroadcast('VANDREL_USER_LEFT', this.forget);
    // After a 401, it stops asking the service until the session is renewed. Otherwise the user
    // would be asked to sign in again and again.
    onBroadcast('VANDREL_SESSION_RENEWED', () => {
      if (this.phase === 'failed') void this.open();
      else this.pollSoon();
    });
  }

  /** The name of the last agent who joined the conversation. */
  get agentName(): string {
    const aliases = this.activities.map(({ value }) => value?.Alias);
    return aliases.findLast(Boolean) ?? '';
  }
  get agentStatus() {
    return this.activities.map(agentStatusOf).findLast(Boolean);
  }

  /**
   * Continues the last conversation of this browser tab. If there is none, it begins a new one,
   * unless `canBegin` is false.
   */
  async open({ canBegin = true }: { canBegin?: boolean } = {}): Promise<void> {
    // The call that is still running may only continue an old conversation and not begin a new one.
    await this.opening;
    // Another user has signed in since.
    if (this.id && this.owner !== currentUserGuid()) this.forget();
    if (this.phase === 'open' || this.phase === 'over') return;
    this.opening ??= this.continueOrBegin(canBegin).finally(() => {
      this.opening = undefined;
    });
    await this.opening;
  }

  /**
   * Begins a new conversation after the old one has ended. Messages that haven't been sent yet move
   * to the new one.
   */
  async startAnew(): Promise<void> {
    if (this.phase !== 'over') return;
    const { outgoing } = this;
    this.forget();
    this.outgoing = outgoing;
    await this.storage.delete(storageKey);
    await this.open();
  }

  /** Called by each view while it shows the conversation. Everything then counts as read. */
  addViewer(): Remover {
    this.viewers += 1;
    this.setUnread(0, '');
    this.markAllSeen();
    this.pollSoon();
    return remover(() => {
      this.viewers -= 1;
    });
  }

  /**
   * Sends a message. Earlier messages that failed are sent again first, so that the order stays the
   * same.
   */
  say(content: OutgoingContent): void {
    this.outgoing = [...this.outgoing, outgoingActivityOf(content)];
    this.retry();
  }

  /** Sends all failed messages again, in their order. */
  retry(): void {
    this.outgoing = this.outgoing.map((one) =>
      one.state === 'failed' ? { ...one, state: 'waiting' } : one,
    );
    void this.sendWaiting();
  }

  discard(id: string): void {
    this.outgoing = this.outgoing.filter((one) => one.id !== id);
  }

  get conversationId(): string {
    return this.id;
  }

  private async continueOrBegin(canBegin: boolean) {
    const owner = currentUserGuid();
    const stored = await this.storage.get<StoredConversation>(storageKey);
    const ownStored = stored?.owner === owner ? stored : undefined;
    if (!ownStored && !canBegin) return;
    this.set({
      phase: 'opening',
      owner,
      outgoing: unionBy(ownStored?.outgoing ?? [], this.outgoing, ({ id }) => id),
    });
    try {
      const isContinued = ownStored !== undefined && (await this.continueStored(ownStored));
      if (!isContinued && canBegin) await this.begin();
    } catch (error) {
      Tracker.errors.log(error);
      this.report({ name: 'connectToConversationError' });
      this.set({ phase: 'failed', hasNoAssistant: isMissing(error) });
      return;
    }
    if (!this.id) {
      this.set({ phase: 'closed' });
      return;
    }
    this.report({ name: 'trackChatSessionId', conversationId: this.id });
    this.set({ phase: 'open', hasNoAssistant: false });
    this.pollSoon();
    this.retry();
  }

  /** Continues a stored conversation. Returns false if the service no longer has it. */
  private async continueStored({ id, seen }: StoredConversation): Promise<boolean> {
    const { activities, isOver }: Activities = await loadActivities(id, 0).catch((error) => {
      if (isConversationOverError(error)) return { isOver: true };
      throw error;
    });
    if (isOver) return false;
    this.id = id;
    this.lastSeenAt = seen;
    // They were reported to analytics before the reload.
    this.receive(activities, { areReported: true });
    this.report({ name: 'reuseConversation', activity: this.openingActivity() });
    if (this.owner) this.report({ name: 'trackContinueAuthConvo', conversationId: id });
    return true;
  }

  private async begin() {
    this.report({ name: 'trackChatOpen' });
    this.report({ name: 'createConversationRequest' });
    const { conversationId } = await chatService.begin({}, metadataNow());
    if (!conversationId) throw new DataError('The service has begun no conversation.');
    this.id = conversationId;
    this.report({ name: 'createConversationResponse', conversationId });
    await this.store();
    this.report({ name: 'chatReadyTrace', activity: this.openingActivity() });
  }

  /**
   * Reports changes of the conversation to analytics. A state that was already there before a
   * reload isn't reported again.
   */
  private reportChanges() {
    const report = (name: PlainChatEventName) => this.report({ name, conversationId: this.id });
    reaction(
      () => this.phase,
      (phase) => {
        if (phase === 'over') report('ozmEndConversation');
      },
    );
    reaction(
      () => this.trouble,
      (trouble) => {
        if (trouble === 'cutOff') report('websocketError');
      },
    );
    reaction(
      () => this.agentStatus === 'queued',
      (isQueued) => {
        if (this.phase !== 'open') return;
        report(isQueued ? 'ozmEnteredLiveAgentQueue' : 'ozmLeftLiveAgentQueue');
      },
    );
  }

  private openingActivity() {
    return {
      traceability: { conversationId: this.id, bizpn: 'Authenticated - Open Chat' as const },
    };
  }

  private markAllSeen() {
    this.lastSeenAt = this.lastReceivedAt;
    void this.store();
  }

  private async store() {
    const { id, owner, lastSeenAt } = this;
    if (!id) return;
    // Files can't be stored. Events are left out too, because after a reload the user no longer
    // expects the agent that they called.
    const outgoing = this.outgoing.filter(({ text }) => text);
    const stored: StoredConversation = { id, owner, seen: lastSeenAt, outgoing };
    await tracked(() => this.storage.set(storageKey, stored));
  }

  /** Sends the waiting messages one after the other, so that they arrive in their order. */
  private async sendWaiting() {
    if (this.isSending) return;
    this.isSending = true;
    while (this.phase === 'open') {
      const next = this.outgoing.find(({ state }) => state === 'waiting');
      if (!next) break;
      await this.send(next);
    }
    this.isSending = false;
  }

  private async send(outgoing: OutgoingActivity) {
    const { id, text, eventName, file, clientAccountId } = outgoing;
    const conversationId = this.id;
    const type = eventName ? 'event' : 'message';
    const traceability = {
      txnId: id,
      conversationId,
      bizpn: eventName === 'ConnectAgent' ? eventName : ('message' as const),
    };
    const activity = { id, type, text, eventName, traceability } as const;
    if (file) this.report({ name: 'fileUploadStarted', fileUploadTxnId: id });
    else if (eventName === 'ConnectAgent')
      this.report({ name: 'buttonClicked', eventName, activity });
    else this.report({ name: 'activitySent', activity });
    try {
      const { lastReceivedAt } = this;
      let sentMessage = file
        ? await chatService.sendFile({ conversationId, id }, await uploadFormOf(file))
        : await chatService.say({ conversationId, id }, { type, text, eventName, clientAccountId });
      if (!sentMessage) {
        // The response was empty, so the activity has to be among the new ones.
        const { activities } = await loadActivities(conversationId, lastReceivedAt);
        sentMessage = activities?.find((one) => one.id === id);
      }
      if (sentMessage?.id !== id)
        throw new DataError('The service has not said that it has the message.');
      if (file) this.report({ name: 'fileUploadCompleted', fileUploadTxnId: id });
      if (conversationId === this.id) this.add([sentMessage]);
      this.pollSoon();
    } catch (error) {
      Tracker.errors.log(error);
      if (conversationId !== this.id) return;
      this.set({
        outgoing: afterFailure(this.outgoing, outgoing, error),
        phase: isConversationOverError(error) ? 'over' : this.phase,
      });
      const isRefused = this.outgoing.some((other) => other.id === id && other.state === 'refused');
      this.report({ name: isRefused ? 'createActivityError' : 'sendActivityError', activity });
    }
  }

  /**
   * Asks for new activities soon, because an answer is expected or the user has opened the
   * conversation.
   */
  private pollSoon() {
    this.emptyPolls = 0;
    if (!this.isPolling) this.planPoll();
  }

  private planPoll() {
    clearTimeout(this.pollTimer);
    if (this.phase !== 'open') return;
    const longestDelay = this.viewers === 0 ? hiddenPollDelay : pollDelays.at(-1);
    this.pollTimer = setTimeout(this.poll, pollDelays[this.emptyPolls] ?? longestDelay);
  }

  private async poll() {
    const { id: conversationId } = this;
    if (this.phase !== 'open') return;
    // Another user has signed in, who has a different conversation.
    if (this.owner !== currentUserGuid()) {
      this.forget();
      return;
    }
    this.isPolling = true;
    this.emptyPolls += 1;
    let isSignedOut = false;
    try {
      const { activities, isOver } = await loadActivities(conversationId, this.lastReceivedAt);
      if (conversationId !== this.id) return;
      this.receive(activities);
      this.set({ trouble: undefined, phase: isOver ? 'over' : this.phase });
    } catch (error) {
      if (conversationId !== this.id) return;
      isSignedOut = httpStatusOf(error) === 401;
      if (isConversationOverError(error)) this.phase = 'over';
      else this.trouble = isSignedOut ? 'signedOut' : 'cutOff';
    } finally {
      this.isPolling = false;
      if (!isSignedOut) this.planPoll();
    }
  }

  /** Adds new activities, and reports them to analytics unless `areReported` is true. */
  private receive(loaded: readonly Activity[] = [], { areReported = false } = {}) {
    const newActivities = loaded.filter(({ at }) => at > this.lastReceivedAt);
    const lastActivity = newActivities.at(-1);
    if (!lastActivity) return;
    for (const activity of newActivities) {
      if (isTypingNotice(activity)) this.typingNotice = activity;
      else if (activity.from !== 'user') this.typingNotice = undefined;
      if (!areReported && activity.from !== 'user')
        this.report({ name: 'activityReceived', activity: { traceability: {}, ...activity } });
    }
    this.add(newActivities.filter((activity) => !isTypingNotice(activity)));
    this.lastReceivedAt = lastActivity.at;
    this.emptyPolls = 0;
    if (this.viewers > 0) this.markAllSeen();
    else this.countMissed(newActivities);
  }

  private countMissed(newActivities: readonly Activity[]) {
    const missed = newActivities.filter(
      ({ at, incrementUnread, eventName }) =>
        at > this.lastSeenAt && (incrementUnread || eventName === 'FileReady'),
    );
    if (missed.length === 0) return;
    const messageIds = missed.map(({ originalMessageId }) => originalMessageId);
    const firstMissedId = this.firstMissedMessageId || messageIds.find(Boolean) || '';
    this.setUnread(this.unreadCount + missed.length, firstMissedId);
  }

  /**
   * A sent message arrives twice: as the response to its request, and in the list of activities.
   */
  private add(activities: readonly Activity[]) {
    const knownIds = new Set(this.activities.map(({ id }) => id));
    const added = activities.filter(({ id }) => !knownIds.has(id));
    const receivedIds = new Set(activities.map(({ id }) => id));
    this.set({
      activities:
        added.length > 0 ? sortBy([...this.activities, ...added], ['at']) : this.activities,
      outgoing: this.outgoing.filter(({ id }) => !receivedIds.has(id)),
    });
  }

  private setUnread(unreadCount: number, firstMissedMessageId: string) {
    if (unreadCount === this.unreadCount) return;
    this.set({ unreadCount, firstMissedMessageId });
    sendEvent('vandrel.app.quonbot', topics.LOGIN_BOT_UPDATE_UNREAD, { unreadCount });
  }

  private forget() {
    clearTimeout(this.pollTimer);
    this.setUnread(0, '');
    this.set({
      phase: 'closed',
      activities: [],
      outgoing: [],
      typingNotice: undefined,
      trouble: undefined,
    });
    this.id = '';
    this.owner = '';
    this.lastReceivedAt = 0;
    this.lastSeenAt = 0;
    this.emptyPolls = 0;
    this.isPolling = false;
  }

  private set(change: Partial<Conversation> & { owner?: string }) {
    Object.assign(this, change);
  }
}

/** Loads the activities after the one whose `at` is `after`. */
async function loadActivities(conversationId: string, after: number): Promise<Activities> {
  return (await chatService.activities({ conversationId, after })) ?? {};
}
