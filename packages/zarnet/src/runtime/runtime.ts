import { ancestors } from '../component-utils/tree';

let tasks: (() => void)[] = [];

/** Runs a change of the page in the next frame. Several changes run in the order of the calls. */
export function runInNextFrame(task: () => void): void {
  if (tasks.push(task) === 1) requestAnimationFrame(flush);
}

function flush() {
  const due = tasks;
  tasks = [];
  for (const task of due) {
    try {
      task();
    } catch (error) {
      // Reports the error without throwing, so that the remaining tasks still run.
      reportError(error);
    }
  }
}

type Detail<Name extends keyof HTMLElementEventMap> =
  HTMLElementEventMap[Name] extends CustomEvent<infer D> ? D : never;
type EmitOptions = { cancelable?: boolean };

/**
 * Fires one of our custom events. They bubble and leave shadow roots. Returns false if a listener
 * has prevented it. Each element declares its events in `HTMLElementEventMap`.
 */
export function emit<Name extends keyof HTMLElementEventMap>(
  host: Element,
  name: Name,
  ...[detail, { cancelable = true } = {}]: undefined extends Detail<Name>
    ? [detail?: Detail<Name>, options?: EmitOptions]
    : [detail: Detail<Name>, options?: EmitOptions]
): boolean {
  return host.dispatchEvent(
    new CustomEvent(name, { bubbles: true, composed: true, cancelable, detail }),
  );
}

/**
 * Runs the callback when all ancestors are connected and rendered. Runs it again if an ancestor is
 * defined later, because elements load separately, and a child can be ready before its parents.
 */
export function afterAncestors(host: Element, callback: () => void): void {
  const outerElements = () => ancestors(host).slice(1);
  const run = async () => {
    await Promise.allSettled(
      outerElements().map(
        (element) => (element as { updateComplete?: Promise<boolean> }).updateComplete,
      ),
    );
    if (host.isConnected) callback();
  };
  void run();
  const undefinedElements = outerElements().filter((element) => element.matches(':not(:defined)'));
  for (const { localName } of undefinedElements)
    void customElements.whenDefined(localName).then(run);
}
