import { Tracker } from '@vandrel/framework/tracking';

/** Describes the element to watch. The watcher updates `status` in this object. */
export interface WatchRequest {
  elem?: Element;
  /** The selector of the element, if `elem` is missing. */
  selector?: string;
  /** Also reports an element that already exists. True by default. */
  checkAlreadyAvailable?: boolean;
  status?: 'start' | 'avail' | 'unAvail';
}

interface Watcher {
  /** Removed when the watch ends, because changes may still arrive afterwards. */
  request?: WatchRequest;
  visibleElement?: Element;
  available(element: Element): void;
  unavailable(): void;
}

let watchers: Watcher[] = [];
let watchCount = 0;
let pendingRecords: MutationRecord[] = [];

const observer = new MutationObserver((records) => {
  if (pendingRecords.length === 0) setTimeout(handleChanges);
  pendingRecords.push(...records);
});

/**
 * Calls `available` when an element is visible on the page, and `unavailable` when it no longer is.
 * The callbacks never run before the function returns. Returns a function that ends the watch. All
 * watches share one observer.
 */
export function watchForAvailable(
  request: WatchRequest,
  available: (element: Element) => void,
  unavailable: () => void,
): () => void {
  const watcher: Watcher = { request, available, unavailable };
  request.status = 'start';
  const index = watchers.findIndex((one) => one.request === request);
  if (index < 0) watchers.push(watcher);
  else watchers[index] = watcher;

  const element =
    request.elem ?? (request.selector ? document.querySelector(request.selector) : undefined);
  if (request.checkAlreadyAvailable !== false && element && isVisible(element)) {
    request.status = 'avail';
    watcher.visibleElement = element;
    setTimeout(() => watcher.request && available(element));
  }
  watchCount += 1;
  if (watchCount === 1)
    observer.observe(document, { subtree: true, childList: true, attributes: true });

  return () => {
    if (!watcher.request) return;
    watcher.request = undefined;
    watchCount -= 1;
    if (watchCount === 0) observer.disconnect();
  };
}

function handleChanges() {
  const records = pendingRecords;
  pendingRecords = [];
  for (const { type, target, addedNodes, removedNodes } of records) {
    const changedNodes = type === 'attributes' ? [target] : addedNodes;
    for (const node of changedNodes) {
      if (node instanceof Element && node !== document.body)
        report((watcher) => findMatch(watcher.request!, node));
    }
    for (const node of removedNodes)
      report(({ visibleElement }) =>
        visibleElement && node.contains(visibleElement) ? visibleElement : undefined,
      );
  }
  watchers = watchers.filter((watcher) => watcher.request);
}

/**
 * Returns the element that the request is looking for, if it is the changed node, inside it, or an
 * identical copy.
 */
function findMatch({ elem, selector }: WatchRequest, node: Element): Element | null | undefined {
  if (elem) {
    const candidates = [node, ...node.querySelectorAll('*')];
    const isAmong = candidates.some((one) => one === elem || one.isEqualNode(elem));
    return isAmong ? elem : undefined;
  }
  if (!selector) return undefined;
  return node.matches(selector) ? node : node.querySelector(selector);
}

/** Calls back each watcher for which `find` returns an element that has appeared or disappeared. */
function report(find: (watcher: Watcher) => Element | null | undefined) {
  for (const watcher of [...watchers]) {
    const element = watcher.request && find(watcher);
    if (!element) continue;
    const { visibleElement, request } = watcher;
    try {
      if (isVisible(element)) {
        request!.status = 'avail';
        watcher.visibleElement = element;
        watcher.available(element);
      } else if (!visibleElement || visibleElement === element || !isVisible(visibleElement)) {
        request!.status = 'unAvail';
        watcher.visibleElement = undefined;
        watcher.unavailable();
      }
    } catch (error) {
      Tracker.errors.log(error);
    }
  }
}

/**
 * Returns whether the element is inside the window, has a size, and isn't hidden by its own style
 * or that of an ancestor.
 */
function isVisible(element: Element): boolean {
  if (element === document.body) return true;
  if (!document.contains(element)) return false;
  const { left, top, width, height } = element.getBoundingClientRect();
  const [layoutWidth, layoutHeight] =
    element instanceof HTMLElement ? [element.offsetWidth, element.offsetHeight] : [width, height];
  const isInWindow =
    left >= 0 &&
    top >= 0 &&
    left + layoutWidth <= window.innerWidth + 1 &&
    top + layoutHeight <= window.innerHeight + 1;
  return layoutWidth > 0 && layoutHeight > 0 && isInWindow && !isHidden(element);
}

/**
 * Checks only the styles of the ancestors, not their position, because a long page extends beyond
 * the window.
 */
function isHidden(element: Element | null): boolean {
  if (!element || element === document.body) return false;
  const { display, visibility, opacity } = (element as HTMLElement).style;
  return (
    display === 'none' ||
    visibility === 'hidden' ||
    (opacity !== '' && Number.parseFloat(opacity) <= 0) ||
    isHidden(element.parentElement)
  );
}
