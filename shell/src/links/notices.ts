import { VandrelMessage } from '@vandrel/framework/messages';
import { showMessage } from '@vandrel/framework/notifications';
import { isStaff } from '@vandrel/framework/runtime-config';
import { activeElement, isTextControl } from '@vandrel/zarnet/component-utils';
import type { Key } from '../texts/en';

const okButton = [{ actionId: 'OK', actionName: 'qel.core.label.ok', isDefault: true }];
const header = 'qel.landing.link.header' satisfies Key;

/**
 * Shows messages about links and buttons that couldn't be opened as requested. Only one message is
 * shown at a time.
 */
export class LinkNotices {
  static readonly registeredName = 'LinkNotices';
  private isShowing = false;

  sayInvalid(): void {
    this.say(
      new VandrelMessage(
        'invalid-link',
        'qel.landing.link.invalid' satisfies Key,
        'WARNING',
        okButton,
        header,
      ),
    );
  }

  sayUnavailable(): void {
    const title = 'qel.landing.link.unavailable' satisfies Key;
    this.say(
      new VandrelMessage(
        'unavailable',
        'qel.landing.link.unavailableText' satisfies Key,
        'WARNING',
        okButton,
        title,
      ),
    );
  }

  sayClient(client: string): void {
    // Staff can open every client, but only by the search. So their message is different.
    const text = (
      isStaff() ? 'qel.landing.link.clientForStaff' : 'qel.landing.link.client'
    ) satisfies Key;
    const message = new VandrelMessage('link-client', text, 'INFORMATION', okButton, header);
    message.messageArgs = client;
    this.say(message);
  }

  private say(message: VandrelMessage) {
    if (this.isShowing) return;
    this.isShowing = true;
    // Shows the message immediately, before the user works in the wrong place. Only if they are
    // typing, it must not take the focus.
    const isUnasked = isTextControl(activeElement() ?? undefined);
    void showMessage(message, { isUnasked }).finally(() => {
      this.isShowing = false;
    });
  }
}
