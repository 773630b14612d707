import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import type { HashQuery } from '@vandrel/framework/hash-query';

export type LinkContext = Record<string, any>;

/** They say where the user is; `route`, what the application itself shows. */
const lastingKeys = ['app', 'mode', 'clients', 'route'];

/** Addresses name companies in two ways. */
export const isIdentifiedBy = (client: ClientSelectionItem, name: string) => client.getUniqueIdentifier() === name || client.caid === name;

/** What an address asks for, as it stood when it was followed. */
export class FollowedLink {
  /** Something in it could not be served: said once, when everything else has been. */
  isInvalid = false;
  /** Where it leads to was refused: nothing more of it is served. */
  isRefused = false;

  constructor(private readonly query: HashQuery) {}

  /** Those that have done their work when the link has been followed. */
  get oneTimeKeys(): string[] {
    return Object.keys(this.query).filter((key) => !lastingKeys.includes(key));
  }

  /** Whether it leads to another place, or only opens something where the user is. */
  get leadsElsewhere(): boolean {
    return ['app', 'clients', 'appContext'].some((key) => this.has(key));
  }

  has(key: string): boolean {
    return Object.hasOwn(this.query, key);
  }

  /** Empty when the key is not there. */
  text(key: string): string {
    return this.list(key)[0] ?? '';
  }

  /** A key may stand there several times, or hold several values. */
  get clients(): string[] {
    return this.list('clients')
      .flatMap((value) => value.split(','))
      .map((value) => value.trim());
  }

  /** A mail program may have cut the address short: what cannot be read counts as not given. */
  context(key: string): LinkContext | undefined {
    if (!this.text(key)) return undefined;
    const context = parse(this.text(key));
    if (typeof context === 'object' && !Array.isArray(context)) return context ?? undefined;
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
