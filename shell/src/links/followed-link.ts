import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { HashQuery } from '@vandrel/framework/hash-query';

export type LinkContext = Record<string, any>;

/**
 * The parameters that stay in the URL. The others are removed once they are handled. `route` is the
 * view within the application.
 */
const lastingKeys = ['app', 'mode', 'clients', 'route'];

/** Returns whether a URL names this company. There are two kinds of ids. */
export const isIdentifiedBy = (client: ClientSelectionItem, name: string) =>
  client.getUniqueIdentifier() === name || client.caid === name;

/** The parameters of a URL at the time when it was opened. */
export class FollowedLink {
  /** True if a part of the link couldn't be opened. The user is told once, at the end. */
  isInvalid = false;
  /**
   * True if the application or company couldn't be opened. The rest of the link is then ignored.
   */
  isRefused = false;

  constructor(private readonly query: HashQuery) {}

  /** The parameters that are removed from the URL once the link has been handled. */
  get oneTimeKeys(): string[] {
    return Object.keys(this.query).filter((key) => !lastingKeys.includes(key));
  }

  /**
   * Returns whether the link opens another application or company. Otherwise it only opens
   * something on the current page.
   */
  get leadsElsewhere(): boolean {
    return ['app', 'clients', 'appContext'].some((key) => this.has(key));
  }

  has(key: string): boolean {
    return Object.hasOwn(this.query, key);
  }

  text(key: string): string {
    return this.list(key)[0] ?? '';
  }

  /**
   * The companies in the URL. The parameter can occur several times, and can contain several ids
   * separated by commas.
   */
  get clients(): string[] {
    return this.list('clients')
      .flatMap((value) => value.split(','))
      .map((value) => value.trim());
  }

  /**
   * Returns the value of a JSON parameter. Invalid JSON counts as missing, because email programs
   * sometimes cut off long URLs.
   */
  context(key: string): LinkContext | undefined {
    const text = this.text(key);
    if (!text) return undefined;
    const context = parse(text);
    const isObject = typeof context === 'object' && !Array.isArray(context);
    if (isObject) return context ?? undefined;
    this.isInvalid = true;
    return undefined;
  }

  private list(key: string): string[] {
    return this.has(key) ? [this.query[key]!].flat() : [];
  }
}

function parse(text: string): any {
  try {
    return JSON.parse(text);
  } catch {
    return undefined;
  }
}
