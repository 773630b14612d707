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

/**
 * Sends commands between the parts of a screen. Each screen creates its own bus, and ends it when
 * the screen is closed.
 */
export class CommandBus {
  private readonly subscriptions = new Listeners<Subscription>();
  private sentMessages: CommandMessage[] = [];
  private hasEnded = false;

  sendCommand(command: string, data?: unknown): void {
    if (this.hasEnded) return;
    const message = { command, data };
    this.sentMessages.push(message);
    for (const subscription of this.subscriptions) deliver(message, subscription);
  }

  /** Handles the commands with this name that are sent from now on and match the filter. */
  subscribeTo(
    command: string,
    handle: Subscription['handle'],
    filter?: Subscription['filter'],
  ): Remover {
    return this.subscriptions.add({ command, handle, filter });
  }

  /** Also handles the commands that were sent earlier, for parts that start later. */
  subscribeToBuffer(
    command: string,
    handle: Subscription['handle'],
    filter?: Subscription['filter'],
  ): Remover {
    const earlier = [...this.sentMessages];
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
    this.sentMessages = [];
  }
}

/** An error in one handler affects neither the sender nor the other handlers. */
function deliver(message: CommandMessage, { command, handle, filter }: Subscription) {
  if (message.command === command)
    void tracked(() => (!filter || filter(message)) && handle(message));
}
