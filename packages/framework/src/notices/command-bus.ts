import { type Remover, remover } from '../remover/remover';
import { Tracker } from '../tracking/tracking';

export interface CommandMessage {
  command: string;
  data: any;
}

interface Subscription {
  handle(message: CommandMessage): void;
  filter?(message: CommandMessage): boolean;
}

/** Commands between the parts of one screen, which makes its own bus and shuts it down when it ends. */
export class CommandBus {
  private readonly subscriptions = new Map<string, Set<Subscription>>();
  private sent: readonly CommandMessage[] = [];
  private hasEnded = false;

  sendCommand(command: string, data?: unknown): void {
    if (this.hasEnded) return;
    const message = { command, data };
    this.sent = [...this.sent, message];
    for (const subscription of [...(this.subscriptions.get(command) ?? [])]) deliver(message, subscription);
  }

  /** Hears the later commands of that name that the filter lets through. */
  subscribeTo(command: string, handle: Subscription['handle'], filter?: Subscription['filter']): Remover {
    const subscription = { handle, filter };
    const all = this.subscriptions.get(command) ?? new Set();
    if (!this.hasEnded) this.subscriptions.set(command, all.add(subscription));
    return remover(() => all.delete(subscription));
  }

  /** Hears the earlier ones too, for what starts after the command was sent. */
  subscribeToBuffer(command: string, handle: Subscription['handle'], filter?: Subscription['filter']): Remover {
    const earlier = this.sent.filter((message) => message.command === command);
    const remove = this.subscribeTo(command, handle, filter);
    for (const message of earlier) deliver(message, { handle, filter });
    return remove;
  }

  unsubscribe(subscriptions: Iterable<Remover>): void {
    for (const remove of subscriptions) remove();
  }

  shutdown(): void {
    this.hasEnded = true;
    this.subscriptions.clear();
    this.sent = [];
  }
}

/** One handler's failure reaches neither the sender nor the others. */
function deliver(message: CommandMessage, { handle, filter }: Subscription) {
  try {
    if (!filter || filter(message)) handle(message);
  } catch (error) {
    Tracker.errors.log(error);
  }
}
