import type { World } from '@vandrel/sandbox/world';
import type { Activity, ChatMetadata, LiveAgentStatus } from '../src/records/chat';

/** What somebody says or does, before the conversation gives it its number. */
export type NewActivity = Omit<Activity, 'id' | 'at' | 'originationTimestamp' | 'traceability'>;

export const idleMinutes = 15;
const typingNotice = 'TypingStatus.start';
const statusIn = (all: readonly NewActivity[]): LiveAgentStatus | undefined => all.findLast(({ value }) => value?.Status)?.value?.Status;
const isTyping = ({ text }: Activity) => text === typingNotice;

interface Planned {
  due: number;
  said: NewActivity;
  traceability: Activity['traceability'];
}

/** Numbers all that is said in it. Answers take a moment: they are there once somebody looks after that. */
export class KeptConversation {
  readonly id = crypto.randomUUID();
  /** By the id of the activity that carries them. */
  readonly files = new Map<string, File>();
  isOver = false;
  private activities: Activity[] = [];
  private planned: Planned[] = [];
  private lastNumber = 0;
  private lastUsed: number;

  constructor(
    private readonly world: World,
    /** Whose it is: the user’s guid, or nothing for a visitor. */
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
  /** One is there, or has been called. */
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

  /** After so many milliseconds, and after what is planned already. */
  answer(said: readonly NewActivity[], delay: number, to?: Activity): void {
    const traceability = to?.traceability ?? { conversationId: this.id, bizpn: 'Authenticated - Open Chat' };
    const due = Math.max(Date.now() + delay, this.planned.at(-1)?.due ?? 0);
    this.planned.push(...said.map((one) => ({ due, said: one, traceability })));
    this.catchUp();
  }

  /** Whoever was about to say something doesn’t. */
  dropPlannedAnswers(): void {
    this.planned = [];
    this.activities = this.activities.filter((one) => !isTyping(one));
  }

  end(): void {
    this.dropPlannedAnswers();
    this.add({ type: 'event', from: 'assistant', eventName: 'EndConversation' }, { conversationId: this.id, bizpn: 'message' });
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
      this.add({ type: 'message', from: next.said.from, eventName: 'TypingStatus', text: typingNotice }, next.traceability);
    }
    if (this.world.now().getTime() - this.lastUsed > idleMinutes * 60_000) this.end();
  }

  private add(said: NewActivity, traceability: Activity['traceability'], id: string = crypto.randomUUID()): Activity {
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
