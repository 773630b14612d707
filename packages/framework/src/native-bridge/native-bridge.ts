import { pageVariables } from '../page/page';

/** How most plugins answer: by one of two functions that they are handed. */
export type DoneCallback<Answer = void> = (answer: Answer) => void;
export type FailedCallback<Reason = unknown> = (reason: Reason) => void;

/** What the phone app puts into the page, as `nativeBridge`, before any of its scripts run. Each plugin may be missing. */
export interface NativeBridge {
  platform?: 'ios' | 'android';
  /** Page objects that plugins have replaced by their own, under their names. */
  replaced?: Record<string, unknown>;
  appVersion?: { getVersionNumber(): Promise<string>; getVersionCode(): Promise<string | number> };
  deviceInformation?: { get(): Promise<{ model?: string; manufacturer?: string }> };
  splashscreen?: SplashScreen;
  dialogs?: {
    alert(message: string, onClose: () => void, title: string, buttonName: string): void;
    /** Tells the pressed button, counted from 1; 0 where it was closed without one. */
    confirm(message: string, onClose: (button: number) => void, title: string, buttonNames: readonly string[]): void;
  };
  /** "_blank" shows a page within the app, with the feature "hidden=yes" out of sight; "_system" hands it to the phone's own browser. */
  inAppBrowser?: { open(address: string, target?: string, features?: string): AppWindow | null | undefined };
  /** Commands to a native service by its name, such as "vandrel-file-handler". */
  exec?(done: (...answer: any[]) => void, failed: FailedCallback<any>, service: string, action: string, args: readonly unknown[]): void;
  /** The page's side of plugins, for the app's own scripts. */
  modules?: Record<string, unknown>;
  /** Opens a file that the page holds with one of the phone's apps. */
  fileOpener?: {
    open(file: { base64: string; name: string; type: string }, done: DoneCallback<FileOnPhone>, failed: FailedCallback<string>): void;
  };
  keychain?: Keychain;
  cameraPreview?: object;
  diagnostic?: {
    isCameraAvailable(done: DoneCallback<boolean>, failed: FailedCallback): void;
    getCameraAuthorizationStatus(done: DoneCallback<string>, failed: FailedCallback, options: { externalStorage?: boolean }): void;
    requestCameraAuthorization(done: DoneCallback<string>, failed: FailedCallback, options: { externalStorage?: boolean }): void;
    switchToSettings(done: DoneCallback, failed: FailedCallback): void;
  };
  push?: PushPlugin;
  siriShortcuts?: Shortcuts;
  watchExchange?: {
    connect(done: DoneCallback, failed: FailedCallback): void;
    isConnectionActive(done: DoneCallback<boolean>, failed: FailedCallback): void;
    updateApplicationContext(context: object, done: DoneCallback, failed: FailedCallback<string>): void;
    onApplicationContext(receive: (context: any, acknowledge: () => void) => void, failed: FailedCallback): void;
  };
  /** Tells of links that open the app, also of the one that has started it. Newer apps have `App` in its place. */
  universalLinks?: { subscribe(onLink: (link: { url: string; hash: string }) => void): void };
  /** Those of newer apps, which answer with promises. */
  plugins?: {
    App?: { addListener(event: 'appUrlOpen', onOpen: (opened: { url: string }) => void): unknown };
    SplashScreen?: SplashScreen;
    SiriShortcuts?: PromisedShortcuts;
  };
}

export interface SplashScreen {
  show?(): unknown;
  hide(): unknown;
}

/** A window of the in-app browser. */
export interface AppWindow {
  /** "loadstop" comes after each page; "message" brings as `data` what its page has given to `appWindow.postMessage({ … })`. */
  addEventListener(event: 'loadstop' | 'message' | 'exit', listener: (event: { data?: any }) => void): void;
  /** Runs in the window's page. */
  executeScript(script: { code: string }): void;
  show(): void;
  close(): void;
}

/** What the phone tells of a file that it has been given. */
export interface FileOnPhone {
  /** False where no app can open it. */
  opened?: boolean;
  downloadedPath?: string;
}

/** Entries that only their owner's finger or face hands back. */
export interface Keychain {
  has(key: string, done: DoneCallback, failed: FailedCallback): void;
  save(key: string, value: string, done: DoneCallback, failed: FailedCallback<string>): void;
  delete(key: string, done: DoneCallback, failed: FailedCallback): void;
  isAvailable(done: DoneCallback, failed: FailedCallback): void;
  biometricType(done: DoneCallback<'TOUCH' | 'FACE' | 'NONE'>, failed: FailedCallback): void;
  /** Asks for the finger or the face first; a refusal brings the phone's code. */
  verify(key: string, message: string, done: DoneCallback<string>, failed: FailedCallback<string | number>): void;
}

export interface PushPlugin {
  onChannelCreated(listener: (event: { channelId: string }) => void): void;
  onPushReceived(listener: (event: { pushPayload?: { alert?: string } }) => void): void;
  /** Asks the user for permission. */
  enableUserNotifications(): Promise<boolean>;
  /** Whom pushes are for, until somebody else is named, or nobody. */
  identify(user: string | null): Promise<void>;
  getTags(): Promise<string[]>;
  editTags(change: { add?: readonly string[]; remove?: readonly string[] }): Promise<void>;
}

export interface ShortcutOptions {
  persistentIdentifier: string;
  title: string;
  suggestedInvocationPhrase: string;
  /** Comes back when the shortcut is used. */
  userInfo?: object;
  isEligibleForSearch: boolean;
  isEligibleForPrediction: boolean;
}
export interface ShortcutActivity {
  userInfo?: { shortcutData?: Record<string, unknown> };
}

export interface Shortcuts {
  present(shortcut: ShortcutOptions, done: DoneCallback, failed: FailedCallback): void;
  donate(shortcut: ShortcutOptions, done: DoneCallback, failed: FailedCallback): void;
  getActivatedShortcut(options: { clear: boolean }, done: DoneCallback<ShortcutActivity | null>, failed: FailedCallback): void;
  getAllShortcuts(done: DoneCallback<object[]>, failed: FailedCallback): void;
  remove(persistentIdentifiers: readonly string[], done: DoneCallback, failed: FailedCallback): void;
  /** Also tells of the one that has started the app. */
  registerActivityCallback(onActivity: (activity: ShortcutActivity) => void, failed: FailedCallback): void;
  deleteAllDonations(done: DoneCallback, failed: FailedCallback): void;
  clearForLogout(done: DoneCallback, failed: FailedCallback): void;
}

export interface PromisedShortcuts {
  present(shortcut: ShortcutOptions): Promise<unknown>;
  donate(shortcut: ShortcutOptions): Promise<unknown>;
  getActivatedShortcut(options: { clear: boolean }): Promise<ShortcutActivity | null>;
  getAllShortcuts(): Promise<object[]>;
  remove(options: { persistentIdentifiers: readonly string[] }): Promise<unknown>;
  addListener(event: 'appLaunchBySiriShortcuts', onLaunch: (activity: ShortcutActivity) => void): Promise<unknown>;
  removeAllListeners(): Promise<unknown>;
  deleteAllDonations(): Promise<unknown>;
  clearForLogout(): Promise<unknown>;
}

/** There is none in a browser. */
export const nativeBridge = () => pageVariables.get<NativeBridge>('nativeBridge');
