import { inject } from '@vandrel/framework/injector';
import { listenForLinks } from './links';
import { PhoneLifecycle } from './phone-lifecycle';
import { registerPlugins } from './plugins/plugins';

/** Connects the phone's plugins and events to the page. Resolves when they can be used. */
export async function connectPhone(bridgeReady: Promise<unknown>): Promise<void> {
  registerPlugins();
  const lifecycle = inject(PhoneLifecycle);
  document.addEventListener('pause', () => lifecycle.setPaused());
  document.addEventListener('resume', () => lifecycle.setResumed());
  lifecycle.onReady(listenForLinks);
  await bridgeReady;
  lifecycle.setReady();
}
