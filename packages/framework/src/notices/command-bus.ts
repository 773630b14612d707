import { Listeners } from '../listeners/listeners';
import type { Remover } from '../remover/remover';
import { tracked } from '../tracking/tracking';

export interface CommandMessage {
  command: string;
  data: any;
}

interface Subscription {
  command: string;
  handle(message: CommandMessage): void;
  filter?(message: CommandMessage): boolean;
}

/** Commands between the parts of one screen, which makes its own bus and shuts it down when it ends. */
export class CommandBus {
  private readonly subscriptions = new Listeners<Subscription>();
  private sent: CommandMessage[] = [];
  private hasEnded = false;

  sendCommand(command: string, data?: unknown): void {
    if (this.hasEnded) return;
    const message = { command, data };
    this.sent.push(message);
    for (const subscription of this.subscriptions) deliver(message, subscription);
  }

  /** Hears the later commands of that name that the filter lets through. */
  subscribeTo(command: string, handle: Subscription['handle'], filter?: Subscription['filter']): Remover {
    return this.subscriptions.add({ command, handle, filter });
  }

  /** Hears the earlier ones too, for what starts after the command was sent. */
  subscribeToBuffer(command: string, handle: Subscription['handle'], filter?: Subscription['filter']): Remover {
    const earlier = [...this.sent];
    const remove = this.subscribeTo(command, handle, filter);
    for (const message of earlier) deliver(message, { command, handle, filter });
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
function deliver(message: CommandMessage, { command, handle, filter }: Subscription) {
  if (message.command === command) void tracked(() => (!filter || filter(message)) && handle(message));
}
