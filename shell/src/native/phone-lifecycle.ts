import { inject } from '@vandrel/framework/injector';
import { Logger } from '@vandrel/framework/logger';
import { type NativeBridge, nativeBridge } from '@vandrel/framework/native-bridge';
import { PluginManager } from '@vandrel/framework/plugins';
import { type Remover, remover } from '@vandrel/framework/remover';

type PhoneCallback = (bridge?: NativeBridge) => void;

const logger = Logger.get('vandrel.app.native.hub');

/** Tells when the phone can be used, and when the app is left and comes back: also whoever asks later, if it has happened by then. */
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

  /** Who has heard it hears no second one. */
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

  /** As before the phone was ready: then only the plugins wait for it. */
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
    // Who comes while they are called has been told already.
    for (const { call } of [...this.callbacks]) {
      try {
        call(nativeBridge());
      } catch (error) {
        logger.info('Error occurred initializing plugin.', error);
      }
    }
  }
}
