import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { VandrelMessage } from '@vandrel/framework/messages';
import { INotificationService } from '@vandrel/framework/notifications';
import type { Key } from '../texts/en';
import { clientDisplayValue } from './recovery';

const understood = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
const header = 'qel.landing.link.header' satisfies Key;

/** Tells what became of a link that could not be followed as it was. One message at a time is enough. */
export class LinkNotices {
  static readonly registeredName = 'LinkNotices';
  private isShowing = false;

  constructor(private readonly notifications = inject(INotificationService)) {}

  sayInvalid(): void {
    this.say(new VandrelMessage('invalid-link', 'qel.landing.link.invalid' satisfies Key, 'WARNING', understood, header));
  }

  sayClient(client: ClientSelectionItem): void {
    const message = new VandrelMessage('link-client', 'qel.landing.link.client' satisfies Key, 'INFORMATION', understood, header);
    message.messageArgs = clientDisplayValue(client);
    this.say(message);
  }

  private say(message: VandrelMessage) {
    if (this.isShowing) return;
    this.isShowing = true;
    void this.notifications.displaySingleMessage({ message }).finally(() => {
      this.isShowing = false;
    });
  }
}
