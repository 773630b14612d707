import { ancestors } from '../component-utils/tree';

let tasks: (() => void)[] = [];

/** Puts a change to the page off to the next frame, in the order of the calls. */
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
      // The others belong to other elements.
      reportError(error);
    }
  }
}

type Detail<Name extends keyof HTMLElementEventMap> = HTMLElementEventMap[Name] extends CustomEvent<infer D> ? D : never;
type EmitOptions = { cancelable?: boolean };

/**
 * Raises one of the events of the elements, which bubble and cross shadow roots.
 * Returns false when a listener vetoed it. Each element names its events in `HTMLElementEventMap`.
 */
export function emit<Name extends keyof HTMLElementEventMap>(
  host: Element,
  name: Name,
  ...[detail, { cancelable = true } = {}]: undefined extends Detail<Name>
    ? [detail?: Detail<Name>, options?: EmitOptions]
    : [detail: Detail<Name>, options?: EmitOptions]
): boolean {
  return host.dispatchEvent(new CustomEvent(name, { bubbles: true, composed: true, cancelable, detail }));
}

/**
 * Runs the callback once everything around the host is connected and drawn, and again whenever an element around it
 * is defined later: elements load one by one, so a child can be there before its parents.
 */
export function afterAncestors(host: Element, callback: () => void): void {
  const around = () => ancestors(host).slice(1);
  const run = async () => {
    await Promise.allSettled(around().map((element) => (element as { updateComplete?: Promise<boolean> }).updateComplete));
    if (host.isConnected) callback();
  };
  void run();
  for (const { localName } of around().filter((element) => element.matches(':not(:defined)'))) {
    void customElements.whenDefined(localName).then(run);
  }
}
