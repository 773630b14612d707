import { type Remover, remover } from '@vandrel/framework/remover';

/**
 * `isUnsaved` asks the other tabs for unsaved changes. A tab that has some answers with `unsaved`.
 */
type Message = 'signedIn' | 'signedOut' | 'isUnsaved' | 'unsaved';

/** How long to wait for answers of other tabs, in milliseconds. */
const answerTimeout = 200;

/**
 * Connects the tabs of the portal. They share one session, so signing in or out applies to all of
 * them.
 */
export class OtherTabs {
  static readonly registeredName = 'OtherTabs';

  /** Uses one channel for the whole page, because a channel doesn't receive its own messages. */
  constructor(private readonly channel = new BroadcastChannel('vandrel.app.landing.session')) {}

  /** Sends a message to the other tabs. `guid` is the id of the user who has signed in. */
  send(message: Message, guid?: string): void {
    this.channel.postMessage([message, guid]);
  }

  listen(message: Message, callback: (guid?: string) => void): Remover {
    const listener = ({ data: [received, guid] }: MessageEvent<[Message, string?]>) => {
      if (received === message) callback(guid);
    };
    this.channel.addEventListener('message', listener);
    return remover(() => this.channel.removeEventListener('message', listener));
  }

  /** Returns whether another tab has unsaved changes. */
  askForUnsavedWork(): Promise<boolean> {
    return new Promise((resolve) => {
      const stopListening = this.listen('unsaved', () => resolve(true));
      this.send('isUnsaved');
      setTimeout(() => {
        stopListening();
        resolve(false);
      }, answerTimeout);
    });
  }
}
