import { type Remover, remover } from '@vandrel/framework/remover';

/** `isUnsaved` asks, and whoever has unsaved work answers with `unsaved`. */
type Message = 'signedIn' | 'signedOut' | 'isUnsaved' | 'unsaved';

/** In milliseconds: a tab that is there answers sooner. */
const patience = 200;

/** The portal's tabs share one session: whoever signs in or out does so in all. */
export class OtherTabs {
  static readonly registeredName = 'OtherTabs';

  /** One for the page, which then does not hear itself. */
  constructor(private readonly channel = new BroadcastChannel('vandrel.app.landing.session')) {}

  /** `guid`: of the user who has signed in. */
  tell(message: Message, guid?: string): void {
    this.channel.postMessage([message, guid]);
  }

  hear(message: Message, listen: (guid?: string) => void): Remover {
    const hear = ({ data: [told, guid] }: MessageEvent<[Message, string?]>) => {
      if (told === message) listen(guid);
    };
    this.channel.addEventListener('message', hear);
    return remover(() => this.channel.removeEventListener('message', hear));
  }

  askForUnsavedWork(): Promise<boolean> {
    return new Promise((resolve) => {
      const endHearing = this.hear('unsaved', () => resolve(true));
      this.tell('isUnsaved');
      setTimeout(() => {
        endHearing();
        resolve(false);
      }, patience);
    });
  }
}
