export interface PhoneSetup {
  system: 'ios' | 'android';
  /** What it recognises its user by. */
  biometrics: 'TOUCH' | 'FACE' | 'NONE';
  /** Plugins that the app lacks, by their names in the bridge, such as "dialogs". */
  missing: readonly string[];
  /** It asks for each permission first, as at the app's very first start. */
  isNew: boolean;
  /** No app of the phone opens documents. */
  hasNoReader: boolean;
  hasNoCamera: boolean;
}

export interface OpenedAddress {
  /** "app" is a window within the app, "hidden" one that nobody sees, "browser" the phone's own, "file" an app for documents. */
  by: 'app' | 'hidden' | 'browser' | 'file' | 'settings';
  address: string;
  /** Of a file. */
  name?: string;
  type?: string;
  size?: number;
}

/** What moves the phone: its panel does so by hand, a journey by calling `phone` in its page. */
export interface PhoneControls {
  /** Ends the app and opens it anew, by a link if one is given. What the phone keeps stays. */
  restart(link?: string): void;
  /** A plugin is there or missing from the app's next start on. */
  change(setup: Partial<PhoneSetup>): void;
  leave(): void;
  comeBack(): void;
  pressBackKey(): void;
  /** Follows a link to the app, which comes back for it. */
  follow(link: string): void;
  /** A push without a text has no payload. */
  push(text?: string): void;
  /** Uses a voice shortcut that was made with this data. */
  useShortcut(shortcutData: Record<string, unknown>): void;
  sendFromWatch(record: Record<string, unknown>): void;
  /** In its order. */
  readonly opened: readonly OpenedAddress[];
  /** The keychain. */
  readonly stored: Readonly<Record<string, string>>;
  /** What pushes are for: their user, and the tags. */
  readonly pushes: { user: string | null; tags: readonly string[] };
  /** What the watch was told last. */
  readonly onWatch: object | null;
  /** What the app has asked of the phone, such as "keychain.save", in its order. */
  readonly calls: readonly string[];
}
