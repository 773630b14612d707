import { namedError } from '../errors/errors';
import { broadcast } from '../eventing/eventing';

/** A frame also "loads" the page that says why there is none. Into another host's, nobody can look. */
export function mustHaveSucceeded(frame: HTMLIFrameElement): void {
  if (!frame.contentDocument) return;
  const [answer] = frame.contentWindow!.performance.getEntriesByType('navigation') as PerformanceNavigationTiming[];
  const status = answer?.responseStatus ?? 0;
  if (status === 401) broadcast('VANDREL_REQUEST_REFUSED', { url: answer!.name });
  if (status >= 400) throw namedError('LegacyLoadError', 'The application answered with a failure.', { status });
}
