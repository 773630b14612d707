import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type NativeBridge, nativeBridge } from '@vandrel/framework/native-bridge';
import { PluginManager } from '@vandrel/framework/plugins';
import { type Remover, remover } from '@vandrel/framework/remover';

type PhoneCallback = (bridge?: NativeBridge) => void;

const logger = Logger.get('vandrel.app.native.hub');

/**
 * Calls back when the phone is ready, and when the app goes to the background or returns. A
 * callback that is added later runs immediately if this has already happened.
 */
export class PhoneLifecycle {
  static readonly registeredName = 'vndlNativeHub';
  private readonly ready = new Signal();
  private readonly pause = new Signal();
  private readonly resume = new Signal();

  constructor(plugins = inject(PluginManager)) {
    this.onReady((bridge) => plugins.platformReady(bridge));
  }

  onReady = (callback: PhoneCallback): Remover => this.ready.add(callback);
  onPause = (callback: PhoneCallback): Remover => this.pause.add(callback);
  onResume = (callback: PhoneCallback): Remover => this.resume.add(callback);

  /** Removes the callbacks, because this event occurs only once. */
  setReady(): void {
    this.ready.raise();
    this.ready.callbacks = [];
  }
  setPaused(): void {
    this.pause.raise();
  }
  setResumed(): void {
    this.resume.raise();
  }

  /** Restores the initial state. Only the callback that starts the plugins is kept. */
  reset(): void {
    for (const signal of [this.ready, this.pause, this.resume]) {
      signal.isRaised = false;
      signal.callbacks = signal === this.ready ? signal.callbacks.slice(0, 1) : [];
    }
  }
}

class Signal {
  isRaised = false;
  callbacks: { call: PhoneCallback }[] = [];

  add(call: PhoneCallback): Remover {
    const entry = { call };
    this.callbacks.push(entry);
    if (this.isRaised) call(nativeBridge());
    return remover(() => {
      this.callbacks = this.callbacks.filter((one) => one !== entry);
    });
  }

  raise(): void {
    this.isRaised = true;
    // Copies the list, because callbacks that are added now have already been called.
    for (const { call } of [...this.callbacks]) {
      try {
        call(nativeBridge());
      } catch (error) {
        logger.info('Error occurred initializing plugin.', error);
      }
    }
  }
}
