import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { isNotNil, pickBy } from 'es-toolkit';

/**
 * Reads the global variables that the server puts into the page. No other code should read them.
 */
const read = <T>(name: string): T | undefined => (globalThis as Record<string, any>)[name];

export interface HelpPane {
  id?: string;
  module: { name: string; files: string[] };
  templateUrl: string;
  context?: any;
}

export interface Registry {
  paths: Record<string, string>;
  urlPrefix: { nonCdn: Record<string, string> };
  listPanels: Record<string, unknown>;
  drawers: Record<string, unknown>;
  fabContexts: Record<string, HelpPane>;
  headerIcons: Record<string, unknown>;
  featureSwitches?: Record<string, unknown>;
  appPackage?: unknown;
  /** The versions of the services that exist in several versions. */
  versions?: Record<string, string | number>;
  commonHtml?: { common: string };
  components?: { libs: string };
}

export interface PageVariables {
  isExternalUser?: boolean;
  isPhoneGap?: boolean;
  smCookieName?: string;
  smCookiePath?: string;
  smCookieLoggedOff?: string;
  oidcCookieLoggedOff?: string;
  loginLogoutPath?: string;
  authreq?: string;
  /** Sent back to the server in the request for the user's data. */
  betaEligibleFlag?: string;
  photos?: { workerCdnUrl: string; userCdnUrl: string };
  nativeurl?: Record<string, string>;
  deployedPhonegapRegistries?: Record<string, Record<string, string>>;
  [name: string]: any;
}

export const pageVariables = {
  get jspVars(): PageVariables {
    return read('jspVars') ?? {};
  },
  get featureSwitches(): Record<string, unknown> {
    return read<any>('vandrelDynamic')?.landing?.featureSwitches ?? {};
  },
  get: read,
  /** Makes the data of the first response available as global variables. */
  publish(members: Record<string, unknown>) {
    Object.assign(globalThis, members);
  },
};

const empty = (): Registry => ({
  paths: {},
  urlPrefix: { nonCdn: {} },
  listPanels: {},
  drawers: {},
  fabContexts: {},
  headerIcons: {},
});

const reading = promiseWithResolvers();
/**
 * Resolves when the registry is loaded. On the sign-in page, this happens after the form is shown.
 */
export const registryRead = reading.promise;

/**
 * The addresses of the services, and the screens that links may open. It is filled once, at the
 * start.
 */
export const htmlregistry: Registry = empty();

export function fillRegistry(document: Partial<Registry>): void {
  Object.assign(htmlregistry, empty(), pickBy(document ?? {}, isNotNil));
  htmlregistry.urlPrefix.nonCdn ??= {};
  reading.resolve();
}

/**
 * Returns the base URL of a service by its registry key. It is empty for services on the same host
 * as the page.
 */
export function serviceBase(key: string): string {
  const base = htmlregistry.urlPrefix.nonCdn[key] ?? '';
  // An address that begins with "//" uses the protocol of the page.
  return base.startsWith('//') ? location.protocol + base : base;
}
