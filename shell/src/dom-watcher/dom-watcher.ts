import { Tracker } from '@vandrel/framework/tracking';

/** What somebody waits for; kept by reference, since `status` tells them how it stands. */
export interface WatchRequest {
  elem?: Element;
  /** In place of an element. */
  selector?: string;
  /** Unless this is false, an element that is there already is reported too. */
  checkAlreadyAvailable?: boolean;
  status?: 'start' | 'avail' | 'unAvail';
}

interface Watcher {
  /** Gone once the watch has ended: records of it may still be on their way. */
  request?: WatchRequest;
  /** What was last reported as available. */
  shown?: Element;
  available(element: Element): void;
  unavailable(): void;
}

let watchers: Watcher[] = [];
let active = 0;
let gathered: MutationRecord[] = [];

const observer = new MutationObserver((records) => {
  if (gathered.length === 0) setTimeout(handle);
  gathered.push(...records);
});

/**
 * Tells when an element is in the page and can be seen, and when it no longer is. Never calls back before it returns; what it
 * returns ends the watch. All requests share one observer, which runs while there are any.
 */
export function watchForAvailable(request: WatchRequest, available: (element: Element) => void, unavailable: () => void): () => void {
  const watcher: Watcher = { request, available, unavailable };
  request.status = 'start';
  const former = watchers.findIndex((one) => one.request === request);
  if (former < 0) watchers.push(watcher);
  else watchers[former] = watcher;

  const element = request.elem ?? (request.selector ? document.querySelector(request.selector) : undefined);
  if (request.checkAlreadyAvailable !== false && element && isVisible(element)) {
    request.status = 'avail';
    watcher.shown = element;
    setTimeout(() => watcher.request && available(element));
  }
  if (++active === 1) observer.observe(document, { subtree: true, childList: true, attributes: true });

  return () => {
    if (!watcher.request) return;
    watcher.request = undefined;
    if (--active === 0) observer.disconnect();
  };
}

/** All records of a turn at once. */
function handle() {
  const records = gathered;
  gathered = [];
  for (const { type, target, addedNodes, removedNodes } of records) {
    for (const node of type === 'attributes' ? [target] : addedNodes) {
      if (node instanceof Element && node !== document.body) report((watcher) => concerned(watcher.request!, node));
    }
    for (const node of removedNodes) report(({ shown }) => (shown && node.contains(shown) ? shown : undefined));
  }
  watchers = watchers.filter((watcher) => watcher.request);
}

/** What of a new or changed node a request is about, if anything: itself, something in it, or what looks just like it. */
function concerned({ elem, selector }: WatchRequest, node: Element): Element | null | undefined {
  if (elem) return [node, ...node.querySelectorAll('*')].some((one) => one === elem || one.isEqualNode(elem)) ? elem : undefined;
  if (!selector) return undefined;
  return node.matches(selector) ? node : node.querySelector(selector);
}

function report(find: (watcher: Watcher) => Element | null | undefined) {
  for (const watcher of [...watchers]) {
    const element = watcher.request && find(watcher);
    if (!element) continue;
    const { shown, request } = watcher;
    try {
      if (isVisible(element)) {
        request!.status = 'avail';
        watcher.shown = element;
        watcher.available(element);
      } else if (!shown || shown === element || !isVisible(shown)) {
        request!.status = 'unAvail';
        watcher.shown = undefined;
        watcher.unavailable();
      }
    } catch (error) {
      Tracker.errors.log(error);
    }
  }
}

/** Within the window, with a size, and not hidden by its own style or that of anything around it. */
function isVisible(element: Element): boolean {
  if (element === document.body) return true;
  if (!document.contains(element)) return false;
  const { left, top, width, height } = element.getBoundingClientRect();
  const [layoutWidth, layoutHeight] = element instanceof HTMLElement ? [element.offsetWidth, element.offsetHeight] : [width, height];
  const isInWindow = left >= 0 && top >= 0 && left + layoutWidth <= window.innerWidth + 1 && top + layoutHeight <= window.innerHeight + 1;
  return layoutWidth > 0 && layoutHeight > 0 && isInWindow && !isHidden(element);
}

/** What is around an element may well reach beyond the window: a long page does. */
function isHidden(element: Element | null): boolean {
  if (!element || element === document.body) return false;
  const { display, visibility, opacity } = (element as HTMLElement).style;
  return (
    display === 'none' || visibility === 'hidden' || (opacity !== '' && Number.parseFloat(opacity) <= 0) || isHidden(element.parentElement)
  );
}
