import { pageVariables } from '../page/page';

/**
 * The callback for a successful call. Most plugins take one callback for success and one for
 * errors.
 */
export type DoneCallback<Answer = void> = (answer: Answer) => void;
export type FailedCallback<Reason = unknown> = (reason: Reason) => void;

/**
 * The functions of the phone app. The app sets them as `nativeBridge` before any script of the page
 * runs. Each plugin can be missing.
 */
export interface NativeBridge {
  platform?: 'ios' | 'android';
  /** Browser objects that plugins have replaced with their own, by name. */
  replaced?: Record<string, unknown>;
  appVersion?: { getVersionNumber(): Promise<string>; getVersionCode(): Promise<string | number> };
  deviceInformation?: { get(): Promise<{ model?: string; manufacturer?: string }> };
  splashscreen?: SplashScreen;
  dialogs?: {
    alert(message: string, onClose: () => void, title: string, buttonName: string): void;
    /**
     * Calls `onClose` with the number of the clicked button, starting at 1. The number is 0 if the
     * dialog was closed without a button.
     */
    confirm(
      message: string,
      onClose: (button: number) => void,
      title: string,
      buttonNames: readonly string[],
    ): void;
  };
  /**
   * "_blank" opens a page inside the app. With the feature "hidden=yes", the page is invisible.
   * "_system" opens the phone's own browser.
   */
  inAppBrowser?: {
    open(address: string, target?: string, features?: string): AppWindow | null | undefined;
  };
  /** Sends a command to a native service by its name, such as "vandrel-file-handler". */
  exec?(
    done: (...answer: any[]) => void,
    failed: FailedCallback<any>,
    service: string,
    action: string,
    args: readonly unknown[],
  ): void;
  /** The JavaScript part of the plugins, for the app's own scripts. */
  modules?: Record<string, unknown>;
  /** Opens a file from the page in another app on the phone. */
  fileOpener?: {
    open(
      file: { base64: string; name: string; type: string },
      done: DoneCallback<FileOnPhone>,
      failed: FailedCallback<string>,
    ): void;
  };
  keychain?: Keychain;
  cameraPreview?: object;
  diagnostic?: {
    isCameraAvailable(done: DoneCallback<boolean>, failed: FailedCallback): void;
    getCameraAuthorizationStatus(
      done: DoneCallback<string>,
      failed: FailedCallback,
      options: { externalStorage?: boolean },
    ): void;
    requestCameraAuthorization(
      done: DoneCallback<string>,
      failed: FailedCallback,
      options: { externalStorage?: boolean },
    ): void;
    switchToSettings(done: DoneCallback, failed: FailedCallback): void;
  };
  push?: PushPlugin;
  siriShortcuts?: Shortcuts;
  watchExchange?: {
    connect(done: DoneCallback, failed: FailedCallback): void;
    isConnectionActive(done: DoneCallback<boolean>, failed: FailedCallback): void;
    updateApplicationContext(
      context: object,
      done: DoneCallback,
      failed: FailedCallback<string>,
    ): void;
    onApplicationContext(
      receive: (context: any, acknowledge: () => void) => void,
      failed: FailedCallback,
    ): void;
  };
  /**
   * Reports links that open the app, including the one that has started it. Newer versions of the
   * app use `plugins.App` instead.
   */
  universalLinks?: { subscribe(onLink: (link: { url: string; hash: string }) => void): void };
  /** The plugins of newer versions of the app. They return promises. */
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

/** A window of the browser inside the app. */
export interface AppWindow {
  /**
   * "loadstop" is sent after each page has loaded. "message" has in `data` what the page has passed
   * to `appWindow.postMessage({ … })`.
   */
  addEventListener(
    event: 'loadstop' | 'message' | 'exit',
    listener: (event: { data?: any }) => void,
  ): void;
  executeScript(script: { code: string }): void;
  show(): void;
  close(): void;
}

/** The phone's response after it was given a file. */
export interface FileOnPhone {
  /** False if no app can open the file. */
  opened?: boolean;
  downloadedPath?: string;
}

/** Stores values that can only be read with the user's fingerprint or face. */
export interface Keychain {
  has(key: string, done: DoneCallback, failed: FailedCallback): void;
  save(key: string, value: string, done: DoneCallback, failed: FailedCallback<string>): void;
  delete(key: string, done: DoneCallback, failed: FailedCallback): void;
  isAvailable(done: DoneCallback, failed: FailedCallback): void;
  biometricType(done: DoneCallback<'TOUCH' | 'FACE' | 'NONE'>, failed: FailedCallback): void;
  /**
   * Asks for the user's fingerprint or face, and returns the stored value. After a refusal,
   * `failed` gets the phone's error code.
   */
  verify(
    key: string,
    message: string,
    done: DoneCallback<string>,
    failed: FailedCallback<string | number>,
  ): void;
}

export interface PushPlugin {
  onChannelCreated(listener: (event: { channelId: string }) => void): void;
  onPushReceived(listener: (event: { pushPayload?: { alert?: string } }) => void): void;
  /** Asks the user for permission to show notifications. */
  enableUserNotifications(): Promise<boolean>;
  /** Sets the user who gets push notifications on this phone. With null, nobody gets them. */
  identify(user: string | null): Promise<void>;
  getTags(): Promise<string[]>;
  editTags(change: { add?: readonly string[]; remove?: readonly string[] }): Promise<void>;
}

export interface ShortcutOptions {
  persistentIdentifier: string;
  title: string;
  suggestedInvocationPhrase: string;
  /** Returned to the app when the user runs the shortcut. */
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
  getActivatedShortcut(
    options: { clear: boolean },
    done: DoneCallback<ShortcutActivity | null>,
    failed: FailedCallback,
  ): void;
  getAllShortcuts(done: DoneCallback<object[]>, failed: FailedCallback): void;
  remove(
    persistentIdentifiers: readonly string[],
    done: DoneCallback,
    failed: FailedCallback,
  ): void;
  /** Calls `onActivity` when a shortcut is used, including the one that has started the app. */
  registerActivityCallback(
    onActivity: (activity: ShortcutActivity) => void,
    failed: FailedCallback,
  ): void;
  deleteAllDonations(done: DoneCallback, failed: FailedCallback): void;
  clearForLogout(done: DoneCallback, failed: FailedCallback): void;
}

export interface PromisedShortcuts {
  present(shortcut: ShortcutOptions): Promise<unknown>;
  donate(shortcut: ShortcutOptions): Promise<unknown>;
  getActivatedShortcut(options: { clear: boolean }): Promise<ShortcutActivity | null>;
  getAllShortcuts(): Promise<object[]>;
  remove(options: { persistentIdentifiers: readonly string[] }): Promise<unknown>;
  addListener(
    event: 'appLaunchBySiriShortcuts',
    onLaunch: (activity: ShortcutActivity) => void,
  ): Promise<unknown>;
  removeAllListeners(): Promise<unknown>;
  deleteAllDonations(): Promise<unknown>;
  clearForLogout(): Promise<unknown>;
}

/** Returns undefined in a normal browser. */
export const nativeBridge = () => pageVariables.get<NativeBridge>('nativeBridge');
