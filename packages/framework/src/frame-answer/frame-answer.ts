import { namedError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';

/** A browser may not have noticed that it has lost its connection: any answer of the portal's own host tells. */
const isConnected = async () =>
  navigator.onLine &&
  (await fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  ));

/** A frame also "loads" the page that says why there is none. Into another host's, nobody can look, nor into the browser's own. */
export async function mustHaveSucceeded(frame: HTMLIFrameElement): Promise<void> {
  if (!frame.contentDocument) {
    if (await isConnected()) return;
    throw namedError('LegacyLoadError', 'There was no connection to the application.');
  }
  const [answer] = frame.contentWindow!.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const status = answer?.responseStatus ?? 0;
  if (status === 401) broadcast('VANDREL_REQUEST_REFUSED', { url: answer!.name });
  if (status >= 400) throw namedError('LegacyLoadError', 'The application answered with a failure.', { status });
}
