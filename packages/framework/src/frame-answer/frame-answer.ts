import { namedError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';

/**
 * The browser may not have noticed a lost connection. Any response from the portal's own host
 * proves that there is one.
 */
const isConnected = async () =>
  navigator.onLine &&
  (await fetch('/', { method: 'HEAD', cache: 'no-store' }).then(
    () => true,
    () => false,
  ));

/**
 * Throws if the application in the frame wasn't loaded, because a frame also fires "load" for an
 * error page. The content of another host or of the browser's own error page can't be read. Then
 * only the connection is checked.
 */
export async function mustHaveSucceeded(frame: HTMLIFrameElement): Promise<void> {
  if (!frame.contentDocument) {
    if (await isConnected()) return;
    throw namedError('LegacyLoadError', 'There was no connection to the application.');
  }
  const [answer] = frame.contentWindow!.performance.getEntriesByType(
    'navigation',
  ) as PerformanceNavigationTiming[];
  const status = answer?.responseStatus ?? 0;
  if (status === 401) broadcast('VANDREL_REQUEST_REFUSED', { url: answer!.name });
  if (status >= 400)
    throw namedError('LegacyLoadError', 'The application answered with a failure.', { status });
}
