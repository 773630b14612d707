export interface PhoneSetup {
  system: 'ios' | 'android';
  biometrics: 'TOUCH' | 'FACE' | 'NONE';
  /** Plugins that the app doesn't have, by their names in the bridge, such as "dialogs". */
  missing: readonly string[];
  /** If true, the phone asks for each permission, as after the app was installed. */
  isNew: boolean;
  /** If true, the phone has no app that opens documents. */
  hasNoReader: boolean;
  hasNoCamera: boolean;
}

export interface OpenedAddress {
  /**
   * How it was opened: in a window of the app, in a hidden one, in the phone's browser, or in an
   * app for documents.
   */
  by: 'app' | 'hidden' | 'browser' | 'file' | 'settings';
  address: string;
  /** Only for a file. */
  name?: string;
  type?: string;
  size?: number;
}

/**
 * The actions and states of the phone. Users control it with the panel, journeys with `phone` in
 * the page.
 */
export interface PhoneControls {
  /** Closes the app and starts it again, maybe with a link. The phone's stored data is kept. */
  restart(link?: string): void;
  /** Changes the phone's setup. Missing plugins apply from the next start of the app. */
  change(setup: Partial<PhoneSetup>): void;
  leave(): void;
  comeBack(): void;
  pressBackKey(): void;
  /** Opens a link to the app, which comes to the front. */
  follow(link: string): void;
  /** Sends a push message. Without a text, it has no payload. */
  push(text?: string): void;
  useShortcut(shortcutData: Record<string, unknown>): void;
  sendFromWatch(record: Record<string, unknown>): void;
  /** In the order in which they were opened. */
  readonly openedAddresses: readonly OpenedAddress[];
  /** The phone's keychain. */
  readonly storedData: Readonly<Record<string, string>>;
  /** The user and the tags that push messages are registered for. */
  readonly pushes: { user: string | null; tags: readonly string[] };
  /** The data that was last sent to the watch. */
  readonly watchData: object | null;
  /** The calls of the app to the phone in their order, such as "keychain.save". */
  readonly calls: readonly string[];
}
