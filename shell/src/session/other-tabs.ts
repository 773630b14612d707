import { type Remover, remover } from '@vandrel/framework/remover';

/** The portal's tabs share one session: work in one keeps all of them signed in, and signing out ends all of them. */
export class OtherTabs {
  static readonly registeredName = 'OtherTabs';

  /** One for the page, which then does not hear itself. */
  constructor(private readonly channel = new BroadcastChannel('vandrel.app.landing.session')) {}

  tell(message: 'active' | 'signedOut'): void {
    this.channel.postMessage(message);
  }

  hear(message: 'active' | 'signedOut', listen: () => void): Remover {
    const hear = ({ data }: MessageEvent) => {
      if (data === message) listen();
    };
    this.channel.addEventListener('message', hear);
    return remover(() => this.channel.removeEventListener('message', hear));
  }
}
