import type { FileOnPhone, NativeBridge, ShortcutActivity } from '@vandrel/framework/native-bridge';
import type { OpenedAddress, PhoneControls, PhoneSetup } from './controls.ts';
import type { PhoneScreen } from './screen.ts';
import { openWindow } from './windows.ts';

const agents = {
  ios: 'Mozilla/5.0 (iPhone; CPU iPhone OS 18_2 like Mac OS X) AppleWebKit/605.1.15 (KHTML, like Gecko) Version/18.2 Mobile/15E148',
  android:
    'Mozilla/5.0 (Linux; Android 15; Pixel 9) AppleWebKit/537.36 (KHTML, like Gecko) Version/4.0 Chrome/131.0.0.0 Mobile Safari/537.36',
};
const models = {
  ios: { model: 'iPhone17,3', manufacturer: 'Apple' },
  android: { model: 'Pixel 9', manufacturer: 'Google' },
};

/** Sends events to listeners. Events without a listener are kept for the first one. */
class Told<News> {
  private listeners: ((news: News) => void)[] = [];
  private missed: News[] = [];

  listen = (listener: (news: News) => void): void => {
    this.listeners.push(listener);
    for (const news of this.missed.splice(0)) setTimeout(() => listener(news));
  };
  tell(news: News): void {
    if (this.listeners.length === 0) this.missed.push(news);
    for (const listener of this.listeners) listener(news);
  }
  forget(): void {
    this.listeners = [];
  }
  /** For code that reads the last event instead of listening. */
  take(isForgotten: boolean): News | null {
    const last = this.missed.at(-1) ?? null;
    if (isForgotten) this.missed = [];
    return last;
  }
}

/** The state that is lost when the app closes. */
class Run {
  readonly links = new Told<string>();
  readonly shortcuts = new Told<ShortcutActivity>();
  readonly pushes = new Told<{ pushPayload?: { alert?: string } }>();
  readonly watch = new Told<Record<string, unknown>>();
}

export class Device implements PhoneControls {
  readonly opened: OpenedAddress[] = [];
  readonly calls: string[] = [];
  readonly pushes = { user: null as string | null, tags: [] as string[] };
  stored: Record<string, string> = {};
  onWatch: object | null = null;
  private run = new Run();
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
    private readonly changed: () => void,
  ) {}

  restart(link?: string): void {
    this.screen.clear();
    // A real web view loses its session storage when the app closes.
    sessionStorage.clear();
    this.run = new Run();
    this.isAway = false;
    // Without the splash screen's plugin, the page couldn't hide it, so it isn't shown.
    this.showSplash(!this.setup.missing.some((name) => /^(splashscreen|plugins)$/i.test(name)));
    if (link) this.run.links.tell(link);
    this.app = Object.assign(document.createElement('iframe'), {
      name: 'app',
      title: 'The app',
      src: `/${this.query}`,
    });
    this.root.prepend(this.app);
    this.changed();
  }

  /** Prepares the app's page before its own scripts run. */
  enter(page: Window & typeof globalThis): void {
    if (page !== this.app?.contentWindow) return;
    const { document: shown, navigator } = page;
    Object.defineProperty(navigator, 'userAgent', { get: () => agents[this.setup.system] });
    Object.defineProperty(shown, 'visibilityState', {
      get: () => (this.isAway ? 'hidden' : 'visible'),
    });
    Object.defineProperty(shown, 'hidden', { get: () => this.isAway });
    Object.defineProperty(page.screen, 'orientation', { value: this.orientation() });
    const { File: BrowserFile } = page;
    // The phone's file plugin also replaces `File`.
    Object.assign(page, {
      File: class PhoneFile {},
      nativeBridge: this.watched({ ...this.bridge(), replaced: { File: BrowserFile } }),
    });
    // The event comes a little later, when the page's scripts have loaded.
    shown.addEventListener('DOMContentLoaded', () =>
      setTimeout(() => this.fire('deviceready'), 30),
    );
  }

  change(setup: Partial<PhoneSetup>): void {
    Object.assign(this.setup, setup);
    if (setup.isNew) this.permissions = {};
    this.changed();
  }

  leave(): void {
    if (this.isAway) return;
    this.isAway = true;
    this.fire('pause');
    this.fire('visibilitychange');
    this.changed();
  }
  comeBack(): void {
    if (!this.isAway) return;
    this.isAway = false;
    this.fire('visibilitychange');
    this.fire('resume');
    this.changed();
  }

  pressBackKey(): void {
    if (this.setup.system === 'android' && !this.screen.close()) this.fire('backbutton');
  }
  follow(link: string): void {
    this.comeBack();
    this.run.links.tell(link);
  }
  push(text?: string): void {
    this.run.pushes.tell(text === undefined ? {} : { pushPayload: { alert: text } });
  }
  useShortcut(shortcutData: Record<string, unknown>): void {
    this.comeBack();
    this.run.shortcuts.tell({ userInfo: { shortcutData } });
  }
  sendFromWatch(record: Record<string, unknown>): void {
    this.run.watch.tell(record);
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
    const turn = (wanted: string) => {
      type = wanted;
      this.root.classList.toggle('landscape', wanted.startsWith('landscape'));
    };
    return {
      get type() {
        return type;
      },
      lock: async (wanted: string) => turn(wanted),
      unlock: () => turn('portrait-primary'),
    };
  }

  /**
   * Returns the plugins without the missing ones, and records each call. Arguments aren't recorded,
   * as some are passwords.
   */
  private watched<T extends object>(plugins: T, path = ''): T {
    const there = Object.entries(plugins).filter(([name]) => !this.setup.missing.includes(name));
    const watch = ([name, member]: [string, any]) => {
      if (name === 'replaced') return [name, member];
      if (typeof member === 'object') return [name, this.watched(member, `${path}${name}.`)];
      if (typeof member !== 'function') return [name, member];
      const noted = (...given: unknown[]) => {
        this.calls.push(`${path}${name}`);
        const answer = member(...given);
        this.changed();
        return answer;
      };
      return [name, noted];
    };
    return Object.fromEntries(there.map(watch)) as T;
  }

  private async isPermitted(what: string, question: string): Promise<boolean> {
    if (!this.setup.isNew) return true;
    this.permissions[what] ??=
      (await this.screen.ask(question, '', ['Allow', 'Don’t allow'])) === 1;
    return this.permissions[what];
  }

  private async recognise(reason: string): Promise<boolean> {
    const title = { TOUCH: 'Place your finger on the sensor', FACE: 'Look at the phone', NONE: '' }[
      this.setup.biometrics
    ];
    return title !== '' && (await this.screen.ask(title, reason, ['Accept', 'Cancel'])) === 1;
  }

  private async openFile(name: string, file: Blob, address: string): Promise<FileOnPhone> {
    const downloadedPath = `/storage/Documents/${name}`;
    if (this.setup.hasNoReader) return { opened: false, downloadedPath };
    this.opened.push({ by: 'file', address, name, type: file.type, size: file.size });
    const shown = URL.createObjectURL(file);
    void this.screen
      .ask(name, '', ['Done'], this.screen.frame(shown))
      .then(() => URL.revokeObjectURL(shown));
    this.changed();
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
    openFromUrl: async (url: string, filename: string) => [
      await this.openFile(filename, await this.fetchFile(url), url),
    ],
    downloadFromUrl: async (url: string, filename: string) => {
      await this.fetchFile(url);
      return [{ downloadedPath: `/storage/Documents/${filename}` }];
    },
    /** Returns the names first, then the content of each file. */
    selectFileFromUserDevice: async (_types: unknown, allowMultiple: boolean) => {
      const names = ['Receipt.txt', 'Notes.txt'].slice(0, allowMultiple ? 2 : 1);
      if (
        (await this.screen.ask('Choose from this phone', names.join(', '), [
          'Choose',
          'Cancel',
        ])) !== 1
      )
        throw 'ERROR_CANCELLED';
      return [names, ...names.map((name) => new TextEncoder().encode(name).buffer)];
    },
  };

  private bridge(): NativeBridge {
    const { setup, screen, run } = this;
    const isIPhone = setup.system === 'ios';
    const splash = { show: () => this.showSplash(true), hide: () => this.showSplash(false) };
    /** Calls one of the two callbacks. Never before the plugin's function has returned. */
    const settle = <T>(
      work: Promise<T>,
      done: (answer: T) => void,
      failed: (reason: any) => void,
    ) => void work.then(done, failed);
    const need = async (condition: boolean, reason: string) => {
      if (!condition) throw reason;
    };
    const hasKey = (key: string) => Object.hasOwn(this.stored, key);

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
        open: (given, target, features = '') => {
          const address = new URL(given, location.href).href;
          const isHidden = features.includes('hidden=yes');
          this.opened.push({
            by: target === '_system' ? 'browser' : isHidden ? 'hidden' : 'app',
            address,
          });
          return target === '_system' ? null : openWindow(screen, address, isHidden);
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
        has: (key, done, failed) => settle(need(hasKey(key), 'No such entry'), done, failed),
        save: (key, value, done, failed) => {
          const save = async () => {
            await need(setup.biometrics !== 'NONE', 'This phone has no fingerprint');
            // An iPhone asks for the fingerprint only when the entry is read.
            await need(isIPhone || (await this.recognise('Save your sign-in')), 'Cancelled');
            this.stored = { ...this.stored, [key]: value };
            this.changed();
          };
          settle(save(), done, failed);
        },
        delete: (key, done, failed) => {
          const remove = async () => {
            await need(hasKey(key), 'No such entry');
            delete this.stored[key];
            this.changed();
          };
          settle(remove(), done, failed);
        },
        isAvailable: (done, failed) =>
          settle(need(setup.biometrics !== 'NONE', 'Nothing of the kind'), done, failed),
        biometricType: (done, failed) => settle(Promise.resolve(setup.biometrics), done, failed),
        verify: (key, message, done, failed) => {
          const read = async () => {
            await need(hasKey(key), 'ITEM_NOT_FOUND');
            await need(await this.recognise(message), 'USER_CANCELLED');
            return this.stored[key]!;
          };
          settle(read(), done, failed);
        },
      },
      cameraPreview: {},
      diagnostic: {
        isCameraAvailable: (done, failed) =>
          settle(Promise.resolve(!setup.hasNoCamera), done, failed),
        getCameraAuthorizationStatus: (done, failed) => {
          const permitted = setup.isNew ? this.permissions['camera'] : true;
          settle(
            Promise.resolve(
              permitted === undefined ? 'NOT_REQUESTED' : permitted ? 'GRANTED' : 'DENIED_ALWAYS',
            ),
            done,
            failed,
          );
        },
        requestCameraAuthorization: (done, failed) =>
          settle(
            this.isPermitted('camera', 'May the app use the camera?').then((isPermitted) =>
              isPermitted ? 'GRANTED' : 'DENIED_ALWAYS',
            ),
            done,
            failed,
          ),
        switchToSettings: (done) => {
          this.opened.push({ by: 'settings', address: '' });
          this.leave();
          done();
        },
      },
      push: {
        onChannelCreated: (listener) =>
          void setTimeout(() => listener({ channelId: `channel-${setup.system}` })),
        onPushReceived: run.pushes.listen,
        enableUserNotifications: () =>
          this.isPermitted('notifications', 'May the app send you notifications?'),
        identify: async (user) => {
          this.pushes.user = user;
        },
        getTags: async () => [...this.pushes.tags],
        editTags: async ({ add = [], remove = [] }) => {
          this.pushes.tags = [...new Set([...this.pushes.tags, ...add])].filter(
            (tag) => !remove.includes(tag),
          );
        },
      },
      watchExchange: {
        connect: (done, failed) => settle(need(isIPhone, 'No watch'), done, failed),
        isConnectionActive: (done, failed) => settle(Promise.resolve(isIPhone), done, failed),
        updateApplicationContext: (context, done, failed) => {
          if (isIPhone) this.onWatch = context;
          settle(need(isIPhone, 'No watch'), done, failed);
        },
        onApplicationContext: (receive) =>
          run.watch.listen((record) => receive(record, () => undefined)),
      },
      ...(isIPhone
        ? {
            plugins: {
              App: { addListener: (_event, onOpen) => run.links.listen((url) => onOpen({ url })) },
              SplashScreen: splash,
              SiriShortcuts: {
                present: async (shortcut) => {
                  await need(
                    (await screen.ask('Add to voice shortcuts', shortcut.title, [
                      'Add',
                      'Cancel',
                    ])) === 1,
                    'Cancelled',
                  );
                  this.shortcuts.push(shortcut);
                },
                donate: async () => undefined,
                getActivatedShortcut: async ({ clear }) => run.shortcuts.take(clear),
                getAllShortcuts: async () => [...this.shortcuts],
                remove: async ({ persistentIdentifiers }) => {
                  this.shortcuts = this.shortcuts.filter(
                    (one) => !persistentIdentifiers.includes(one.persistentIdentifier),
                  );
                },
                addListener: async (_event, onLaunch) => run.shortcuts.listen(onLaunch),
                removeAllListeners: async () => run.shortcuts.forget(),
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
                run.links.listen((url) => onLink({ url, hash: new URL(url).hash.slice(1) })),
            },
          }),
    };
  }
}
