import { promiseWithResolvers } from '@vandrel/core/promise-with-resolvers';
import { isNotNil, pickBy } from 'es-toolkit';

/** The only reader of what the server puts into the page. */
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
  /** Of what services keep in several versions. */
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
  /** Goes back to the server with the question who the user is. */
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
  /** The start-up reply's members become globals of the page. */
  publish(members: Record<string, unknown>) {
    Object.assign(globalThis, members);
  },
};

const empty = (): Registry => ({ paths: {}, urlPrefix: { nonCdn: {} }, listPanels: {}, drawers: {}, fabContexts: {}, headerIcons: {} });

const reading = promiseWithResolvers();
/** Settles once the registry is there: on the sign-in page it comes after the form. */
export const registryRead = reading.promise;

/** Where this deployment's services are, and what a link may open. Filled once, at start. */
export const htmlregistry: Registry = empty();

export function fillRegistry(document: Partial<Registry>): void {
  Object.assign(htmlregistry, empty(), pickBy(document ?? {}, isNotNil));
  htmlregistry.urlPrefix.nonCdn ??= {};
  reading.resolve();
}

/** The base address of a remote service, by its registry key; the page's own origin when there is none. */
export function serviceBase(key: string): string {
  const base = htmlregistry.urlPrefix.nonCdn[key] ?? '';
  // Such an address leaves the protocol to the page.
  return base.startsWith('//') ? location.protocol + base : base;
}
