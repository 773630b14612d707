import type { World } from '@vandrel/sandbox/world';
import type { Activity, ChatMetadata, LiveAgentStatus } from '../src/records/chat';

/** An activity before the conversation gives it an id and a time. */
export type NewActivity = Omit<Activity, 'id' | 'at' | 'originationTimestamp' | 'traceability'>;

export const idleMinutes = 15;
const typingNotice = 'TypingStatus.start';
const statusIn = (all: readonly NewActivity[]): LiveAgentStatus | undefined =>
  all.findLast(({ value }) => value?.Status)?.value?.Status;
const isTyping = ({ text }: Activity) => text === typingNotice;

interface Planned {
  due: number;
  said: NewActivity;
  traceability: Activity['traceability'];
}

/**
 * A conversation as the sandbox stores it, with its numbered activities. Answers are planned for a
 * later moment, and appear when `catchUp` runs after that.
 */
export class KeptConversation {
  readonly id = crypto.randomUUID();
  /** The uploaded files, by the id of their activity. */
  readonly files = new Map<string, File>();
  isOver = false;
  private activities: Activity[] = [];
  private planned: Planned[] = [];
  private lastNumber = 0;
  private lastUsed: number;

  constructor(
    private readonly world: World,
    /** The guid of the user. Missing for a visitor. */
    readonly owner: string | undefined,
    readonly metadata: ChatMetadata,
  ) {
    this.lastUsed = world.now().getTime();
  }

  activitiesAfter(at: number): Activity[] {
    this.catchUp();
    return this.activities.filter((one) => one.at > at);
  }

  get isWithAgent(): boolean {
    return statusIn(this.activities) === 'connected';
  }
  /** True if an agent is connected or was requested. */
  get hasAgent(): boolean {
    const status = statusIn([...this.activities, ...this.planned.map(({ said }) => said)]);
    return status === 'connected' || status === 'queued';
  }

  find(id: string): Activity | undefined {
    this.catchUp();
    return this.activities.find((one) => one.id === id);
  }

  receive(id: string, said: Omit<NewActivity, 'from'>): Activity {
    this.lastUsed = this.world.now().getTime();
    const bizpn = said.eventName === 'ConnectAgent' ? 'ConnectAgent' : 'message';
    return this.add({ ...said, from: 'user' }, { txnId: id, conversationId: this.id, bizpn }, id);
  }

  /**
   * Plans answers. They appear after `delay` milliseconds, but never before answers that were
   * planned earlier.
   */
  answer(said: readonly NewActivity[], delay: number, to?: Activity): void {
    const traceability = to?.traceability ?? {
      conversationId: this.id,
      bizpn: 'Authenticated - Open Chat',
    };
    const due = Math.max(Date.now() + delay, this.planned.at(-1)?.due ?? 0);
    this.planned.push(...said.map((one) => ({ due, said: one, traceability })));
    this.catchUp();
  }

  dropPlannedAnswers(): void {
    this.planned = [];
    this.activities = this.activities.filter((one) => !isTyping(one));
  }

  end(): void {
    this.dropPlannedAnswers();
    this.add(
      { type: 'event', from: 'assistant', eventName: 'EndConversation' },
      { conversationId: this.id, bizpn: 'message' },
    );
    this.isOver = true;
  }

  private catchUp(): void {
    if (this.isOver) return;
    while (this.planned[0] && this.planned[0].due <= Date.now()) {
      const { said, traceability } = this.planned.shift()!;
      this.activities = this.activities.filter((one) => !isTyping(one));
      this.add(said, traceability);
    }
    const next = this.planned[0];
    if (next?.said.type === 'message' && !this.activities.some(isTyping)) {
      this.add(
        { type: 'message', from: next.said.from, eventName: 'TypingStatus', text: typingNotice },
        next.traceability,
      );
    }
    if (this.world.now().getTime() - this.lastUsed > idleMinutes * 60_000) this.end();
  }

  private add(
    said: NewActivity,
    traceability: Activity['traceability'],
    id: string = crypto.randomUUID(),
  ): Activity {
    const isNews = said.type === 'message' && said.from !== 'user' && said.text !== typingNotice;
    this.lastNumber += 1;
    const activity: Activity = {
      ...said,
      id,
      at: this.lastNumber,
      originationTimestamp: this.world.now().getTime(),
      traceability,
      ...(isNews && { incrementUnread: true, originalMessageId: id }),
    };
    this.activities.push(activity);
    return activity;
  }
}
