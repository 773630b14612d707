import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { isStaff } from '@vandrel/framework/runtime-config';
import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';
import type { Key } from '../texts/en';

const understood = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
const header = 'qel.landing.link.header' satisfies Key;

/** Tells what became of a link or a button that could not be followed as it was. One message at a time is enough. */
export class LinkNotices {
  static readonly registeredName = 'LinkNotices';
  private isShowing = false;

  sayInvalid(): void {
    this.say(new VandrelMessage('invalid-link', 'qel.landing.link.invalid' satisfies Key, 'WARNING', understood, header));
  }

  sayUnavailable(): void {
    const title = 'qel.landing.link.unavailable' satisfies Key;
    this.say(new VandrelMessage('unavailable', 'qel.landing.link.unavailableText' satisfies Key, 'WARNING', understood, title));
  }

  sayClient(client: string): void {
    // Staff may open every client, but only by their search.
    const text = (isStaff() ? 'qel.landing.link.clientForStaff' : 'qel.landing.link.client') satisfies Key;
    const message = new VandrelMessage('link-client', text, 'INFORMATION', understood, header);
    message.messageArgs = client;
    this.say(message);
  }

  private say(message: VandrelMessage) {
    if (this.isShowing) return;
    this.isShowing = true;
    // At once, before anybody works in the wrong place: only what they are typing elsewhere on the page comes first.
    const isUnasked = isTextControl(activeElement() ?? undefined);
    void showMessage(message, { isUnasked }).finally(() => {
      this.isShowing = false;
    });
  }
}
