import type { World } from '@vandrel/sandbox/world';
import type { Activity, ChatMetadata, LiveAgentStatus } from '../src/records/chat';

/** An activity before the conversation gives it an id and a time. */
export type NewActivity = Omit<Activity, 'id' | 'at' | 'originationTimestamp' | 'traceability'>;

export const idleMinutes = 15;
const typingNotice = 'TypingStatus.start';
const agentStatusIn = (activities: readonly NewActivity[]): LiveAgentStatus | undefined =>
  activities.map(({ value }) => value?.Status).findLast(Boolean);
const isTyping = ({ text }: Activity) => text === typingNotice;

interface PlannedActivity {
  due: number;
  activity: NewActivity;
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
  private plannedActivities: PlannedActivity[] = [];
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
    return agentStatusIn(this.activities) === 'connected';
  }
  /** True if an agent is connected or was requested. */
  get hasAgent(): boolean {
    const planned = this.plannedActivities.map(({ activity }) => activity);
    const status = agentStatusIn([...this.activities, ...planned]);
    return status === 'connected' || status === 'queued';
  }

  find(id: string): Activity | undefined {
    this.catchUp();
    return this.activities.find((one) => one.id === id);
  }

  receive(id: string, activity: Omit<NewActivity, 'from'>): Activity {
    this.lastUsed = this.world.now().getTime();
    const bizpn = activity.eventName === 'ConnectAgent' ? 'ConnectAgent' : 'message';
    const traceability = { txnId: id, conversationId: this.id, bizpn } as const;
    return this.add({ ...activity, from: 'user' }, traceability, id);
  }

  /**
   * Plans the answers to an activity of the user, or the greeting. They appear after `delay`
   * milliseconds, but never before answers that were planned earlier.
   */
  answer(
    answers: readonly NewActivity[],
    { to, delay = 0 }: { to?: Activity; delay?: number } = {},
  ): void {
    const traceability = to?.traceability ?? {
      conversationId: this.id,
      bizpn: 'Authenticated - Open Chat',
    };
    const due = Math.max(Date.now() + delay, this.plannedActivities.at(-1)?.due ?? 0);
    this.plannedActivities.push(...answers.map((activity) => ({ due, activity, traceability })));
    this.catchUp();
  }

  dropPlannedAnswers(): void {
    this.plannedActivities = [];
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
    while (this.plannedActivities[0] && this.plannedActivities[0].due <= Date.now()) {
      const { activity, traceability } = this.plannedActivities.shift()!;
      this.activities = this.activities.filter((one) => !isTyping(one));
      this.add(activity, traceability);
    }
    const nextActivity = this.plannedActivities[0];
    if (nextActivity?.activity.type === 'message' && !this.activities.some(isTyping)) {
      this.add(
        {
          type: 'message',
          from: nextActivity.activity.from,
          eventName: 'TypingStatus',
          text: typingNotice,
        },
        nextActivity.traceability,
      );
    }
    if (this.world.now().getTime() - this.lastUsed > idleMinutes * 60_000) this.end();
  }

  private add(
    newActivity: NewActivity,
    traceability: Activity['traceability'],
    id: string = crypto.randomUUID(),
  ): Activity {
    const { type, from, text } = newActivity;
    const countsAsUnread = type === 'message' && from !== 'user' && text !== typingNotice;
    this.lastNumber += 1;
    const activity: Activity = {
      ...newActivity,
      id,
      at: this.lastNumber,
      originationTimestamp: this.world.now().getTime(),
      traceability,
      ...(countsAsUnread && { incrementUnread: true, originalMessageId: id }),
    };
    this.activities.push(activity);
    return activity;
  }
}
