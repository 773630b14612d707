import { namedError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';

/** A frame also "loads" the page that says why there is none. Into another host's, nobody can look, nor into the browser's own. */
export function mustHaveSucceeded(frame: HTMLIFrameElement): void {
  if (!frame.contentDocument) {
    if (navigator.onLine) return;
    throw namedError('LegacyLoadError', 'There was no connection to the application.');
  }
  const [answer] = frame.contentWindow!.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const status = answer?.responseStatus ?? 0;
  if (status === 401) broadcast('VANDREL_REQUEST_REFUSED', { url: answer!.name });
  if (status >= 400) throw namedError('LegacyLoadError', 'The application answered with a failure.', { status });
}
