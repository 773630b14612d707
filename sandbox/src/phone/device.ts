import type { FileOnPhone, NativeBridge, ShortcutActivity } from '@vandrel/framework/native-bridge';
import type { OpenedAddress, PhoneControls, PhoneSetup } from './controls.ts';
import type { PhoneScreen } from './screen.ts';
import { openWindow } from './windows.ts';

const userAgents = {
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.2 Mobile/15E148',
  android:
    'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/131.0.0.0 Mobile Safari/537.36',
};
const models = {
  ios: { model: 'iPhone17,3', manufacturer: 'Apple' },
  android: { model: 'Pixel 9', manufacturer: 'Google' },
};

/** Sends events to listeners. Events without a listener are kept for the first one. */
class KeptEvents<AppEvent> {
  private listeners: ((event: AppEvent) => void)[] = [];
  private missedEvents: AppEvent[] = [];

  listen = (listener: (event: AppEvent) => void): void => {
    this.listeners.push(listener);
    for (const event of this.missedEvents.splice(0)) setTimeout(() => listener(event));
  };
  send(event: AppEvent): void {
    if (this.listeners.length === 0) this.missedEvents.push(event);
    for (const listener of this.listeners) listener(event);
  }
  removeListeners(): void {
    this.listeners = [];
  }
  /** For code that reads the last event instead of listening. */
  lastMissed({ clear }: { clear: boolean }): AppEvent | null {
    const last = this.missedEvents.at(-1) ?? null;
    if (clear) this.missedEvents = [];
    return last;
  }
}

/** The events for the app. They are lost when it closes. */
class AppEvents {
  readonly links = new KeptEvents<string>();
  readonly shortcuts = new KeptEvents<ShortcutActivity>();
  readonly pushes = new KeptEvents<{ pushPayload?: { alert?: string } }>();
  readonly watch = new KeptEvents<Record<string, unknown>>();
}

export class Device implements PhoneControls {
  readonly openedAddresses: OpenedAddress[] = [];
  readonly calls: string[] = [];
  readonly pushes = { user: null as string | null, tags: [] as string[] };
  storedData: Record<string, string> = {};
  watchData: object | null = null;
  private events = new AppEvents();
  private app: HTMLIFrameElement | undefined;
  isAway = false;
  private permissions: Record<string, boolean> = {};
  private shortcuts: { persistentIdentifier: string }[] = [];

  constructor(
    readonly setup: PhoneSetup,
    private readonly root: HTMLElement,
    private readonly screen: PhoneScreen,
    private readonly query: string,
    /** Called after each change. */
    private readonly onChange: () => void,
  ) {}

  restart(link?: string): void {
    this.screen.clear();
    // A real web view loses its session storage when the app closes.
    sessionStorage.clear();
    this.events = new AppEvents();
    this.isAway = false;
    // Without the splash screen's plugin, the page couldn't hide it, so it isn't shown.
    const hasSplashPlugin = !this.setup.missing.some((name) =>
      /^(splashscreen|plugins)$/i.test(name),
    );
    this.showSplash(hasSplashPlugin);
    if (link) this.events.links.send(link);
    this.app = Object.assign(document.createElement('iframe'), {
      name: 'app',
      title: 'The app',
      src: `/${this.query}`,
    });
    this.root.prepend(this.app);
    this.onChange();
  }

  /** Prepares the app's page before its own scripts run. */
  enter(page: Window & typeof globalThis): void {
    if (page !== this.app?.contentWindow) return;
    const { document: appDocument, navigator } = page;
    Object.defineProperty(navigator, 'userAgent', { get: () => userAgents[this.setup.system] });
    Object.defineProperty(appDocument, 'visibilityState', {
      get: () => (this.isAway ? 'hidden' : 'visible'),
    });
    Object.defineProperty(appDocument, 'hidden', { get: () => this.isAway });
    Object.defineProperty(page.screen, 'orientation', { value: this.orientation() });
    const { File: BrowserFile } = page;
    // The phone's file plugin also replaces `File`.
    Object.assign(page, {
      File: class PhoneFile {},
      nativeBridge: this.withRecordedCalls({ ...this.bridge(), replaced: { File: BrowserFile } }),
    });
    // The event comes a little later, when the page's scripts have loaded.
    appDocument.addEventListener('DOMContentLoaded', () =>
      setTimeout(() => this.fire('deviceready'), 30),
    );
  }

  change(setup: Partial<PhoneSetup>): void {
    Object.assign(this.setup, setup);
    if (setup.isNew) this.permissions = {};
    this.onChange();
  }

  leave(): void {
    if (this.isAway) return;
    this.isAway = true;
    this.fire('pause');
    this.fire('visibilitychange');
    this.onChange();
  }
  comeBack(): void {
    if (!this.isAway) return;
    this.isAway = false;
    this.fire('visibilitychange');
    this.fire('resume');
    this.onChange();
  }

  pressBackKey(): void {
    if (this.setup.system === 'android' && !this.screen.close()) this.fire('backbutton');
  }
  follow(link: string): void {
    this.comeBack();
    this.events.links.send(link);
  }
  push(text?: string): void {
    this.events.pushes.send(text === undefined ? {} : { pushPayload: { alert: text } });
  }
  useShortcut(shortcutData: Record<string, unknown>): void {
    this.comeBack();
    this.events.shortcuts.send({ userInfo: { shortcutData } });
  }
  sendFromWatch(record: Record<string, unknown>): void {
    this.events.watch.send(record);
  }

  private fire(event: string) {
    const page = this.app?.contentWindow as (Window & typeof globalThis) | null | undefined;
    page?.document.dispatchEvent(new page.Event(event));
  }

  private showSplash(isShown: boolean) {
    this.root.classList.toggle('splash', isShown);
  }

  private orientation() {
    let type = 'portrait-primary';
    const turn = (newType: string) => {
      type = newType;
      this.root.classList.toggle('landscape', newType.startsWith('landscape'));
    };
    return {
      get type() {
        return type;
      },
      lock: async (newType: string) => turn(newType),
      unlock: () => turn('portrait-primary'),
    };
  }

  /**
   * Returns the plugins without the missing ones, and records each call. Arguments aren't recorded,
   * as some are passwords.
   */
  private withRecordedCalls<T extends object>(plugins: T, path = ''): T {
    const recorded = (name: string, member: any) => {
      if (name === 'replaced') return member;
      if (typeof member === 'object') return this.withRecordedCalls(member, `${path}${name}.`);
      if (typeof member !== 'function') return member;
      return (...args: unknown[]) => {
        this.calls.push(`${path}${name}`);
        const answer = member(...args);
        this.onChange();
        return answer;
      };
    };
    const existing = Object.entries(plugins).filter(([name]) => !this.setup.missing.includes(name));
    return Object.fromEntries(
      existing.map(([name, member]) => [name, recorded(name, member)]),
    ) as T;
  }

  private async isPermitted(what: string, question: string): Promise<boolean> {
    if (!this.setup.isNew) return true;
    this.permissions[what] ??= await this.screen.confirm(question, '', ['Allow', 'Don’t allow']);
    return this.permissions[what];
  }

  /** Asks for the user's fingerprint or face. */
  private async recognizeUser(reason: string): Promise<boolean> {
    const { biometrics } = this.setup;
    if (biometrics === 'NONE') return false;
    const title = biometrics === 'TOUCH' ? 'Place your finger on the sensor' : 'Look at the phone';
    return this.screen.confirm(title, reason, ['Accept', 'Cancel']);
  }

  private async openFile(name: string, file: Blob, address: string): Promise<FileOnPhone> {
    const downloadedPath = `/storage/Documents/${name}`;
    if (this.setup.hasNoReader) return { opened: false, downloadedPath };
    this.openedAddresses.push({ by: 'file', address, name, type: file.type, size: file.size });
    const fileUrl = URL.createObjectURL(file);
    void this.screen
      .ask(name, '', ['Done'], this.screen.createFrame(fileUrl))
      .then(() => URL.revokeObjectURL(fileUrl));
    this.onChange();
    return { opened: true, downloadedPath };
  }

  private async fetchFile(address: string): Promise<Blob> {
    const answer = await fetch(address, { credentials: 'include' }).catch(() => undefined);
    if (!answer) throw 'ERROR_NETWORK';
    if (!answer.ok) throw `ERROR_HTTP_${answer.status}`;
    return answer.blob();
  }

  /** The commands of the service "vandrel-file-handler". */
  private readonly fileCommands: Record<string, (...args: any[]) => Promise<unknown[]>> = {
    openFromUrl: async (url: string, filename: string) => {
      const file = await this.fetchFile(url);
      return [await this.openFile(filename, file, url)];
    },
    downloadFromUrl: async (url: string, filename: string) => {
      await this.fetchFile(url);
      return [{ downloadedPath: `/storage/Documents/${filename}` }];
    },
    /** Returns the names first, then the content of each file. */
    selectFileFromUserDevice: async (_types: unknown, allowMultiple: boolean) => {
      const names = ['Receipt.txt', 'Notes.txt'].slice(0, allowMultiple ? 2 : 1);
      const isChosen = await this.screen.confirm('Choose from this phone', names.join(', '), [
        'Choose',
        'Cancel',
      ]);
      if (!isChosen) throw 'ERROR_CANCELLED';
      return [names, ...names.map((name) => new TextEncoder().encode(name).buffer)];
    },
  };

  private bridge(): NativeBridge {
    const { setup, screen, events } = this;
    const isIPhone = setup.system === 'ios';
    const splash = { show: () => this.showSplash(true), hide: () => this.showSplash(false) };
    /** Calls one of the two callbacks. Never before the plugin's function has returned. */
    const settle = <T>(
      work: Promise<T>,
      done: (answer: T) => void,
      failed: (reason: any) => void,
    ) => void work.then(done, failed);
    const rejectUnless = async (condition: boolean, reason: string) => {
      if (!condition) throw reason;
    };
    const hasKey = (key: string) => Object.hasOwn(this.storedData, key);
    const cameraStatus = (isPermitted: boolean) => (isPermitted ? 'GRANTED' : 'DENIED_ALWAYS');

    return {
      platform: setup.system,
      appVersion: {
        getVersionNumber: async () => '25.12.1',
        getVersionCode: async () => (isIPhone ? '25.12.1' : 251201),
      },
      deviceInformation: { get: async () => models[setup.system] },
      dialogs: {
        alert: (message, onClose, title, buttonName) =>
          void screen.ask(title, message, [buttonName]).then(() => onClose()),
        confirm: (message, onClose, title, buttonNames) =>
          void screen.ask(title, message, buttonNames).then(onClose),
      },
      inAppBrowser: {
        open: (url, target, features = '') => {
          const address = new URL(url, location.href).href;
          if (target === '_system') {
            this.openedAddresses.push({ by: 'browser', address });
            return null;
          }
          const isHidden = features.includes('hidden=yes');
          this.openedAddresses.push({ by: isHidden ? 'hidden' : 'app', address });
          return openWindow(screen, address, isHidden);
        },
      },
      exec: (done, failed, service, action, args) => {
        const command = service === 'vandrel-file-handler' ? this.fileCommands[action] : undefined;
        settle(
          command ? command(...args) : Promise.reject('Invalid action'),
          (answer) => done(...answer),
          failed,
        );
      },
      fileOpener: {
        open: ({ base64, name, type }, done, failed) => {
          const content = Uint8Array.from(atob(base64), (character) => character.charCodeAt(0));
          settle(this.openFile(name, new Blob([content], { type }), ''), done, failed);
        },
      },
      keychain: {
        has: (key, done, failed) =>
          settle(rejectUnless(hasKey(key), 'No such entry'), done, failed),
        save: (key, value, done, failed) => {
          const save = async () => {
            await rejectUnless(setup.biometrics !== 'NONE', 'This phone has no fingerprint');
            // An iPhone asks for the fingerprint only when the entry is read.
            const isAllowed = isIPhone || (await this.recognizeUser('Save your sign-in'));
            await rejectUnless(isAllowed, 'Cancelled');
            this.storedData = { ...this.storedData, [key]: value };
            this.onChange();
          };
          settle(save(), done, failed);
        },
        delete: (key, done, failed) => {
          const remove = async () => {
            await rejectUnless(hasKey(key), 'No such entry');
            delete this.storedData[key];
            this.onChange();
          };
          settle(remove(), done, failed);
        },
        isAvailable: (done, failed) =>
          settle(rejectUnless(setup.biometrics !== 'NONE', 'Nothing of the kind'), done, failed),
        biometricType: (done, failed) => settle(Promise.resolve(setup.biometrics), done, failed),
        verify: (key, message, done, failed) => {
          const read = async () => {
            await rejectUnless(hasKey(key), 'ITEM_NOT_FOUND');
            await rejectUnless(await this.recognizeUser(message), 'USER_CANCELLED');
            return this.storedData[key]!;
          };
          settle(read(), done, failed);
        },
      },
      cameraPreview: {},
      diagnostic: {
        isCameraAvailable: (done, failed) =>
          settle(Promise.resolve(!setup.hasNoCamera), done, failed),
        getCameraAuthorizationStatus: (done, failed) => {
          const isPermitted = setup.isNew ? this.permissions['camera'] : true;
          const status = isPermitted === undefined ? 'NOT_REQUESTED' : cameraStatus(isPermitted);
          settle(Promise.resolve(status), done, failed);
        },
        requestCameraAuthorization: (done, failed) => {
          const isPermitted = this.isPermitted('camera', 'May the app use the camera?');
          settle(isPermitted.then(cameraStatus), done, failed);
        },
        switchToSettings: (done) => {
          this.openedAddresses.push({ by: 'settings', address: '' });
          this.leave();
          done();
        },
      },
      push: {
        onChannelCreated: (listener) =>
          void setTimeout(() => listener({ channelId: `channel-${setup.system}` })),
        onPushReceived: events.pushes.listen,
        enableUserNotifications: () =>
          this.isPermitted('notifications', 'May the app send you notifications?'),
        identify: async (user) => {
          this.pushes.user = user;
        },
        getTags: async () => [...this.pushes.tags],
        editTags: async ({ add = [], remove = [] }) => {
          const tags = new Set([...this.pushes.tags, ...add]);
          for (const tag of remove) tags.delete(tag);
          this.pushes.tags = [...tags];
        },
      },
      watchExchange: {
        connect: (done, failed) => settle(rejectUnless(isIPhone, 'No watch'), done, failed),
        isConnectionActive: (done, failed) => settle(Promise.resolve(isIPhone), done, failed),
        updateApplicationContext: (context, done, failed) => {
          if (isIPhone) this.watchData = context;
          settle(rejectUnless(isIPhone, 'No watch'), done, failed);
        },
        onApplicationContext: (receive) =>
          events.watch.listen((record) => receive(record, () => undefined)),
      },
      ...(isIPhone
        ? {
            plugins: {
              App: {
                addListener: (_event, onOpen) => events.links.listen((url) => onOpen({ url })),
              },
              SplashScreen: splash,
              SiriShortcuts: {
                present: async (shortcut) => {
                  const isAdded = await screen.confirm('Add to voice shortcuts', shortcut.title, [
                    'Add',
                    'Cancel',
                  ]);
                  await rejectUnless(isAdded, 'Cancelled');
                  this.shortcuts.push(shortcut);
                },
                donate: async () => undefined,
                getActivatedShortcut: async ({ clear }) => events.shortcuts.lastMissed({ clear }),
                getAllShortcuts: async () => [...this.shortcuts],
                remove: async ({ persistentIdentifiers }) => {
                  this.shortcuts = this.shortcuts.filter(
                    (one) => !persistentIdentifiers.includes(one.persistentIdentifier),
                  );
                },
                addListener: async (_event, onLaunch) => events.shortcuts.listen(onLaunch),
                removeAllListeners: async () => events.shortcuts.removeListeners(),
                deleteAllDonations: async () => undefined,
                clearForLogout: async () => {
                  this.shortcuts = [];
                },
              },
            },
          }
        : {
            splashscreen: splash,
            universalLinks: {
              subscribe: (onLink) =>
                events.links.listen((url) => onLink({ url, hash: new URL(url).hash.slice(1) })),
            },
          }),
    };
  }
}
