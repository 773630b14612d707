import { fillRegistry, pageVariables } from '@vandrel/framework/page';
import DOMPurify from 'dompurify';
import { type DetectedBrowser, isUnsupported, unsupportedAddress } from './browser-support';

interface StartUpReply {
  transferObject: { window: Record<string, unknown> & { vndlDevice?: DetectedBrowser; htmlRegistryUrl?: string } };
}

/** In milliseconds: the page is still empty while it waits. */
const answerLimit = 30_000;

async function readJson<T>(address: string, init?: RequestInit): Promise<T> {
  const answer = await fetch(address, { signal: AbortSignal.timeout(answerLimit), ...init });
  if (!answer.ok) throw new Error(`${address} answered ${answer.status}.`);
  return answer.json();
}

const pathsEvent = 'vandrel.jsonPaths';

/** For scripts that stand beside the portal's own: whether the page knows its server. */
function triggerJsonCallEvent(name: string, isSuccess: boolean): void {
  pageVariables.publish({ jsonPathsCall: isSuccess ? 'success' : 'failed' });
  const removeListener = (listener: EventListener) => document.removeEventListener(name, listener);
  document.dispatchEvent(new CustomEvent(name, { detail: { isSuccess, removeListener } }));
}

/** By the browser's back button, say: then it has preloaded what it had kept, which may name a former user. */
function cameBack(): boolean {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return navigation?.type === 'back_forward';
}
/** What is preloaded is for requests with the usual credentials only. */
const pastPreload = { cache: 'no-store', credentials: 'include' } as const;

export interface RegistryReader {
  /** Where the services are. */
  readRegistry(): Promise<void>;
}

/** What the server tells the page before anything else: who it is for, and on which device. Nothing when this browser is sent elsewhere. */
export async function callJsonPaths(server = '', headers?: Record<string, string>): Promise<RegistryReader | undefined> {
  const init = headers ? { headers, credentials: 'include' as const } : cameBack() ? pastPreload : undefined;
  const variables = await readJson<StartUpReply>(`${server}/landing_remote/json`, init)
    .then(({ transferObject }) => transferObject.window)
    .catch((error) => {
      triggerJsonCallEvent(pathsEvent, false);
      throw error;
    });
  const { vndlDevice, htmlRegistryUrl } = variables;
  if (isUnsupported(vndlDevice)) {
    location.replace(unsupportedAddress(vndlDevice));
    return undefined;
  }
  // A mail about a payroll that has issues leads to them so.
  const isPayrollHealthView = String(new URLSearchParams(location.search).has('PayrollHealthView'));
  pageVariables.publish({ isPayrollHealthView, ...variables });
  triggerJsonCallEvent(pathsEvent, true);
  handlePartialDowntime();
  return { readRegistry: async () => fillRegistry(await readJson<object>(`${htmlRegistryUrl ?? ''}/htmlregistry.json`)) };
}

/** Some services are down: said on the sign-in page, where there is one. */
export function handlePartialDowntime() {
  const notice = pageVariables.jspVars.deployedPhonegapRegistries?.['quondowntime-msg'];
  const place = document.querySelector('.standaloneLoginContainer .info');
  if (notice?.['display.downtime'] !== 'show' || !place) return;
  place.innerHTML = DOMPurify.sanitize(`${notice['downtime.title']} ${notice['downtime.message']}`);
}
