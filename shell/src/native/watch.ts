import { logAndSwallow } from '@vandrel/framework/errors';
import { onBroadcast } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { PluginManager } from '@vandrel/framework/plugins';
import { UserPreferencesService } from '@vandrel/framework/preferences';
import { userInfo } from '@vandrel/framework/user';
import { firstValueFrom } from 'rxjs';
import type { Key } from '../texts/en';

/** The name of the user preference. It is true if the user has agreed to use the watch. */
const consentPreference = 'watchConsent';

/** A setup request from the watch. Other kinds of messages are ignored here. */
interface SetupRequest {
  type?: string;
}

/** Shows the user's portal on their watch, if they have agreed. */
class AppleWatchService {
  static readonly registeredName = 'AppleWatchService';
  private readonly plugins = inject(PluginManager);
  private readonly preferences = inject(UserPreferencesService);
  private readonly locale = inject(LocaleService);

  checkWatchConsent(): Promise<boolean> {
    return firstValueFrom(this.preferences.get<boolean>(consentPreference, false));
  }

  async runConnectWorkflow(): Promise<void> {
    const { success } = await this.fire<{ success?: boolean }>('watchos.exchange.connect', {});
    if (!success) return;
    const { guid, firstName } = userInfo();
    await this.sendToWatch({ guid, firstName, language: this.locale.getLocaleId() });
    // Clears the user's data on the watch when they sign out.
    onBroadcast(
      'VANDREL_USER_LEFT',
      () =>
        void this.sendToWatch({}).catch(logAndSwallow('The watch still knows its former user.')),
    );
  }

  async listenForWatchSetupRequests(): Promise<void> {
    const handler = (request: SetupRequest, acknowledge?: () => void) => {
      acknowledge?.();
      if (request.type === 'setup') void this.askForConsent();
    };
    await this.fire('watchos.exchange.addAppContextHandler', { handler });
  }

  private async askForConsent() {
    const text = (part: 'message' | 'title' | 'yes' | 'no') =>
      this.locale.text(`qel.landing.watch.${part}` satisfies Key);
    const callback = async (button: number) => {
      if (button !== 1) return;
      await this.preferences.set(consentPreference, true);
      await this.runConnectWorkflow();
    };
    const question = {
      message: text('message'),
      title: text('title'),
      buttonNames: [text('yes'), text('no')],
      callback,
    };
    await this.fire('show-native-confirm-dialog', question);
  }

  private sendToWatch(jsonData: object) {
    return this.fire('watchos.exchange.updateAppContext', { jsonData });
  }

  private fire<P>(event: string, payload: P): Promise<P> {
    return this.plugins.firePluginEvent(event, payload, { quiet: true });
  }
}

export async function connectWatch(): Promise<void> {
  const watch = inject(AppleWatchService);
  const hasConsent = await watch.checkWatchConsent();
  if (hasConsent) await watch.runConnectWorkflow();
  else await watch.listenForWatchSetupRequests();
}
