import { Tracker } from '@vandrel/framework/tracking';
import { quon } from '@vandrel/quon/quon';
import type { LinkContext } from './link';

/** Fired by the chat dialog with true once it can be opened, and with false when it no longer can. */
const readyEvent = 'vandrel.app.quonbot.deeplink.ready';
const launchEvent = 'vandrel.app.landing.launch-chat-dialog';

/** Opens the chat dialog, whose code comes after the rest of the page: the last request waits for it. */
export class ChatLauncher {
  static readonly registeredName = 'ChatLauncher';
  private isReady = false;
  private waiting?: { context?: LinkContext };

  constructor(private readonly bus: Pick<typeof quon.bus, 'on' | 'fire'> = quon.bus) {}

  connect(): () => void {
    return this.bus.on(readyEvent, (isReady: boolean) => {
      this.isReady = isReady;
      if (isReady && this.waiting) this.launch(this.waiting.context);
    });
  }

  launch(context?: LinkContext): void {
    this.waiting = this.isReady ? undefined : { context };
    if (!this.isReady) return;
    Promise.resolve(this.bus.fire(launchEvent, context)).catch((error) => Tracker.errors.log(error));
  }
}
