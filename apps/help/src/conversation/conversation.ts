import { sessionStore } from '@vandrel/core/stores';
import { DataError, httpStatusOf, isMissing } from '@vandrel/framework/errors';
import { onBroadcast, sendEvent, topics } from '@vandrel/framework/eventing';
import { observed } from '@vandrel/framework/observed';
import { type Remover, remover } from '@vandrel/framework/remover';
import { Tracker, tracked } from '@vandrel/framework/tracking';
import { unionBy } from 'es-toolkit';
import { reaction } from 'mobx';
import type { Activities, Activity } from '../records/chat';
import { agentStatusOf, isTypingNotice } from './activities';
import { type ChatEvent, type PlainChatEventName, trackChatEvent } from './analytics';
import { currentUserGuid, metadataNow } from './asker';
import {
  afterFailure,
  formOf,
  isConversationOverError,
  type OutgoingActivity,
  type OutgoingContent,
  outgoingActivityOf,
} from './outgoing';
import { chatService } from './remote';

/**
 * The delays between requests for new activities, in milliseconds. They grow while nothing new
 * arrives.
 */
const delays = [1000, 1000, 2000, 3000, 5000];
/** The delay while the conversation isn't visible, in milliseconds. */
const delayAway = 10_000;

const keptAs = 'vandrel.app.help.conversation';
interface Kept {
  id: string;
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
  private heard = 0;
  /** The `at` of the last activity that the user has seen. */
  private seen = 0;
  private viewers = 0;
  private quietLooks = 0;
  private timer: ReturnType<typeof setTimeout> | undefined = undefined;
  private opening: Promise<void> | undefined = undefined;
  private isLooking = false;
  private isDelivering = false;

  constructor(
    private readonly store = sessionStore(),
    private readonly report: (event: ChatEvent) => void = trackChatEvent,
  ) {
    observed(this);
    reaction(() => this.outgoing, this.keep);
    this.tellOfChanges();
    onBroadcast('VANDREL_USER_LEFT', this.forget);
    // After a 401, it stops asking the service until the session is renewed. Otherwise the user
    // would be asked to sign in again and again.
    onBroadcast('VANDREL_SESSION_RENEWED', () =>
      this.phase === 'failed' ? void this.open() : this.lookSoon(),
    );
  }

  /** The name of the last agent who joined the conversation. */
  get agentName(): string {
    return this.activities.findLast(({ value }) => value?.Alias)?.value?.Alias ?? '';
  }
  get agentStatus() {
    return this.activities.map(agentStatusOf).findLast(Boolean);
  }

  /**
   * Continues the last conversation of this browser tab, or begins a new one. With `isOnlyKept`, it
   * never begins a new one.
   */
  async open(isOnlyKept = false): Promise<void> {
    // The call that is still running may only continue an old conversation and not begin a new one.
    await this.opening;
    // Another user has signed in since.
    if (this.id && this.owner !== currentUserGuid()) this.forget();
    if (this.phase === 'open' || this.phase === 'over') return;
    this.opening ??= this.enter(isOnlyKept).finally(() => {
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
    await this.store.delete(keptAs);
    await this.open();
  }

  /** Called by each view while it shows the conversation. Everything then counts as read. */
  addViewer(): Remover {
    this.viewers += 1;
    this.countUnread(0, '');
    this.see();
    this.lookSoon();
    return remover(() => {
      this.viewers -= 1;
    });
  }

  /**
   * Sends a message. Earlier messages that failed are sent again first, so that the order stays the
   * same.
   */
  say(said: OutgoingContent): void {
    this.outgoing = [...this.outgoing, outgoingActivityOf(said)];
    this.retry();
  }

  /** Sends all failed messages again, in their order. */
  retry(): void {
    this.outgoing = this.outgoing.map((one) =>
      one.state === 'failed' ? { ...one, state: 'waiting' } : one,
    );
    void this.deliver();
  }

  discard(id: string): void {
    this.outgoing = this.outgoing.filter((one) => one.id !== id);
  }

  get conversationId(): string {
    return this.id;
  }

  private async enter(isOnlyKept: boolean) {
    const owner = currentUserGuid();
    const kept = await this.store.get<Kept>(keptAs);
    const isTheirs = kept?.owner === owner;
    if (isOnlyKept && !isTheirs) return;
    this.set({
      phase: 'opening',
      owner,
      outgoing: unionBy(isTheirs ? kept.outgoing : [], this.outgoing, ({ id }) => id),
    });
    try {
      if (!(isTheirs && (await this.goOn(kept))) && !isOnlyKept) await this.begin();
    } catch (error) {
      Tracker.errors.log(error);
      this.report({ name: 'connectToConversationError' });
      this.set({ phase: 'failed', hasNoAssistant: isMissing(error) });
      return;
    }
    if (!this.id) return this.set({ phase: 'closed' });
    this.report({ name: 'trackChatSessionId', conversationId: this.id });
    this.set({ phase: 'open', hasNoAssistant: false });
    this.lookSoon();
    this.retry();
  }

  /** Continues a stored conversation. Returns false if the service no longer has it. */
  private async goOn({ id, seen }: Kept): Promise<boolean> {
    const { activities, isOver }: Activities = await this.news(id, 0).catch((error) => {
      if (isConversationOverError(error)) return { isOver: true };
      throw error;
    });
    if (isOver) return false;
    this.id = id;
    this.seen = seen;
    this.take(activities, true);
    this.report({ name: 'reuseConversation', activity: this.opened() });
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
    await this.keep();
    this.report({ name: 'chatReadyTrace', activity: this.opened() });
  }

  /**
   * Reports changes of the conversation to analytics. A state that was already there before a
   * reload isn't reported again.
   */
  private tellOfChanges() {
    const tell = (name: PlainChatEventName) => this.report({ name, conversationId: this.id });
    reaction(
      () => this.phase,
      (phase) => phase === 'over' && tell('ozmEndConversation'),
    );
    reaction(
      () => this.trouble,
      (trouble) => trouble === 'cutOff' && tell('websocketError'),
    );
    reaction(
      () => this.agentStatus === 'queued',
      (isQueued) =>
        this.phase === 'open' &&
        tell(isQueued ? 'ozmEnteredLiveAgentQueue' : 'ozmLeftLiveAgentQueue'),
    );
  }

  private opened() {
    return {
      traceability: { conversationId: this.id, bizpn: 'Authenticated - Open Chat' as const },
    };
  }

  private see() {
    this.seen = this.heard;
    void this.keep();
  }

  private async keep() {
    const { id, owner, seen } = this;
    // Files can't be stored. Events are left out too, because after a reload the user no longer
    // expects the agent that they called.
    const outgoing = this.outgoing.filter(({ text }) => text);
    if (id)
      await tracked(() => this.store.set(keptAs, { id, owner, seen, outgoing } satisfies Kept));
  }

  /** Sends the waiting messages one after the other, so that they arrive in their order. */
  private async deliver() {
    if (this.isDelivering) return;
    this.isDelivering = true;
    while (this.phase === 'open') {
      const next = this.outgoing.find(({ state }) => state === 'waiting');
      if (!next) break;
      await this.send(next);
    }
    this.isDelivering = false;
  }

  private async send(one: OutgoingActivity) {
    const { id, text, eventName, file, clientAccountId } = one;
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
      const { heard } = this;
      const answer = file
        ? await chatService.sendFile({ conversationId, id }, await formOf(file))
        : await chatService.say({ conversationId, id }, { type, text, eventName, clientAccountId });
      const sent =
        answer ?? (await this.news(conversationId, heard)).activities?.find((one) => one.id === id);
      if (sent?.id !== id) throw new DataError('The service has not said that it has the message.');
      if (file) this.report({ name: 'fileUploadCompleted', fileUploadTxnId: id });
      if (conversationId === this.id) this.add([sent]);
      this.lookSoon();
    } catch (error) {
      Tracker.errors.log(error);
      if (conversationId !== this.id) return;
      this.set({
        outgoing: afterFailure(this.outgoing, one, error),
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
  private lookSoon() {
    this.quietLooks = 0;
    if (!this.isLooking) this.planLook();
  }

  private planLook() {
    clearTimeout(this.timer);
    if (this.phase !== 'open') return;
    const delay =
      this.viewers === 0 && this.quietLooks >= delays.length
        ? delayAway
        : (delays[this.quietLooks] ?? delays.at(-1));
    this.timer = setTimeout(this.look, delay);
  }

  private async look() {
    const { id: conversationId } = this;
    if (this.phase !== 'open') return;
    // Another user has signed in, who has a different conversation.
    if (this.owner !== currentUserGuid()) return this.forget();
    this.isLooking = true;
    this.quietLooks += 1;
    let isResting = false;
    try {
      const { activities, isOver } = await this.news(conversationId, this.heard);
      if (conversationId !== this.id) return;
      this.take(activities);
      this.set({ trouble: undefined, phase: isOver ? 'over' : this.phase });
    } catch (error) {
      if (conversationId !== this.id) return;
      isResting = httpStatusOf(error) === 401;
      if (isConversationOverError(error)) this.phase = 'over';
      else this.trouble = isResting ? 'signedOut' : 'cutOff';
    } finally {
      this.isLooking = false;
      if (!isResting) this.planLook();
    }
  }

  private async news(conversationId: string, after: number): Promise<Activities> {
    return (await chatService.activities({ conversationId, after })) ?? {};
  }

  /**
   * Adds new activities. `isTold` is true after a reload, when they have already been reported to
   * analytics.
   */
  private take(answered: readonly Activity[] = [], isTold = false) {
    const news = answered.filter(({ at }) => at > this.heard);
    const [last] = news.slice(-1);
    if (!last) return;
    for (const activity of news) {
      if (isTypingNotice(activity)) this.typingNotice = activity;
      else if (activity.from !== 'user') this.typingNotice = undefined;
      if (!isTold && activity.from !== 'user')
        this.report({ name: 'activityReceived', activity: { traceability: {}, ...activity } });
    }
    this.add(news.filter((activity) => !isTypingNotice(activity)));
    this.heard = last.at;
    this.quietLooks = 0;
    if (this.viewers > 0) return this.see();
    const missed = news.filter(
      (one) => one.at > this.seen && (one.incrementUnread || one.eventName === 'FileReady'),
    );
    const first =
      missed.find(({ originalMessageId }) => originalMessageId)?.originalMessageId ?? '';
    if (missed.length > 0)
      this.countUnread(this.unreadCount + missed.length, this.firstMissedMessageId || first);
  }

  /**
   * A sent message arrives twice: as the response to its request, and in the list of activities.
   */
  private add(activities: readonly Activity[]) {
    const known = new Set(this.activities.map(({ id }) => id));
    const added = activities.filter(({ id }) => !known.has(id));
    const sent = new Set(activities.map(({ id }) => id));
    this.set({
      activities:
        added.length > 0
          ? [...this.activities, ...added].sort((a, b) => a.at - b.at)
          : this.activities,
      outgoing: this.outgoing.filter(({ id }) => !sent.has(id)),
    });
  }

  private countUnread(unreadCount: number, firstMissedMessageId: string) {
    if (unreadCount === this.unreadCount) return;
    this.set({ unreadCount, firstMissedMessageId });
    sendEvent('vandrel.app.quonbot', topics.LOGIN_BOT_UPDATE_UNREAD, { unreadCount });
  }

  private forget() {
    clearTimeout(this.timer);
    this.countUnread(0, '');
    this.set({
      phase: 'closed',
      activities: [],
      outgoing: [],
      typingNotice: undefined,
      trouble: undefined,
    });
    Object.assign(this, { id: '', owner: '', heard: 0, seen: 0, quietLooks: 0, isLooking: false });
  }

  private set(change: Partial<Conversation> & { owner?: string }) {
    Object.assign(this, change);
  }
}
