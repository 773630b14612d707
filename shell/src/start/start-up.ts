import { fillRegistry, pageVariables } from '@vandrel/framework/page';
import DOMPurify from 'dompurify';
import { type DetectedBrowser, isUnsupported, unsupportedAddress } from './browser-support';

interface StartUpReply {
  transferObject: {
    window: Record<string, unknown> & { vndlDevice?: DetectedBrowser; htmlRegistryUrl?: string };
  };
}

/** The time limit for the response, in milliseconds. The page is empty until then. */
const requestTimeout = 30_000;

async function readJson<T>(address: string, init?: RequestInit): Promise<T> {
  const response = await fetch(address, { signal: AbortSignal.timeout(requestTimeout), ...init });
  if (!response.ok) throw new Error(`${address} answered ${response.status}.`);
  return response.json();
}

const pathsEvent = 'vandrel.jsonPaths';

/** Tells other scripts on the page whether the server's settings were loaded. */
function triggerJsonCallEvent(name: string, isSuccess: boolean): void {
  pageVariables.publish({ jsonPathsCall: isSuccess ? 'success' : 'failed' });
  const removeListener = (listener: EventListener) => document.removeEventListener(name, listener);
  document.dispatchEvent(new CustomEvent(name, { detail: { isSuccess, removeListener } }));
}

/**
 * Returns whether the user came by the back button. The browser may then use an old preloaded
 * response that names a previous user.
 */
function cameBack(): boolean {
  const [navigation] = performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  return navigation?.type === 'back_forward';
}

function requestInit(headers: Record<string, string> | undefined): RequestInit | undefined {
  if (headers) return { headers, credentials: 'include' };
  // With these settings, the browser ignores preloaded responses.
  return cameBack() ? { cache: 'no-store', credentials: 'include' } : undefined;
}

export interface RegistryReader {
  /** Loads the addresses of the services. */
  readRegistry(): Promise<void>;
}

/**
 * Loads the first data from the server, such as the user and the device. Returns undefined if this
 * browser isn't supported and is sent to another page.
 */
export async function callJsonPaths(
  server = '',
  headers?: Record<string, string>,
): Promise<RegistryReader | undefined> {
  const variables = await readJson<StartUpReply>(
    `${server}/landing_remote/json`,
    requestInit(headers),
  )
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
  // Emails about payrolls with problems contain this parameter.
  const isPayrollHealthView = String(new URLSearchParams(location.search).has('PayrollHealthView'));
  pageVariables.publish({ isPayrollHealthView, ...variables });
  triggerJsonCallEvent(pathsEvent, true);
  handlePartialDowntime();
  return {
    readRegistry: async () =>
      fillRegistry(await readJson<object>(`${htmlRegistryUrl ?? ''}/htmlregistry.json`)),
  };
}

/** Shows a message on the sign-in page if some services are down. */
export function handlePartialDowntime() {
  const notice = pageVariables.jspVars.deployedPhonegapRegistries?.['quondowntime-msg'];
  const messageElement = document.querySelector('.standaloneLoginContainer .info');
  if (notice?.['display.downtime'] !== 'show' || !messageElement) return;
  messageElement.innerHTML = DOMPurify.sanitize(
    `${notice['downtime.title']} ${notice['downtime.message']}`,
  );
}
