import { inject } from '@vandrel/framework/injector';
import { listenForLinks } from './links';
import { PhoneLifecycle } from './phone-lifecycle';
import { registerPlugins } from './plugins/plugins';

/** Connects the phone's plugins and events to the page. Resolves when they can be used. */
export async function connectPhone(bridgeReady: Promise<unknown>): Promise<void> {
  registerPlugins();
  const hub = inject(PhoneLifecycle);
  document.addEventListener('pause', () => hub.setPaused());
  document.addEventListener('resume', () => hub.setResumed());
  hub.onReady(listenForLinks);
  await bridgeReady;
  hub.setReady();
}
