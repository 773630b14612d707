import { closestInteractive, elementById } from '../component-utils/tree';
import { afterAncestors } from '../runtime/runtime';

type Callback = (trigger: HTMLElement, target: HTMLElement) => void;
type Binding = { observer: MutationObserver; watched: WeakSet<Element>; evaluate: () => void };

const bindings = new WeakMap<Element, Binding>();

/**
 * Finds the trigger and the target of a behaviour, and calls back when they change. The trigger is
 * the control with the id in `for`, or else the control around the host. The target is the element
 * in the trigger's `aria-controls`, or else the trigger itself. Call this each time the host is
 * connected.
 */
export function getTriggerAndTarget(
  host: HTMLElement & { for?: string },
  callback: Callback,
): void {
  let latest: { trigger: WeakRef<Element>; target: WeakRef<Element> } | undefined;

  const evaluate = () => {
    if (!host.isConnected) return;
    const id = host.for || host.getAttribute('for');
    const trigger = (id && elementById(host, id)) || closestInteractive(host);
    if (!trigger) return;
    // Each host has its own observer, because several behaviours can share a control.
    if (!binding.watched.has(trigger)) {
      binding.watched.add(trigger);
      binding.observer.observe(trigger, { attributeFilter: ['aria-controls'] });
    }
    const controlled = trigger.getAttribute('aria-controls');
    const target = (controlled && elementById(host, controlled)) || trigger;
    if (latest?.trigger.deref() === trigger && latest.target.deref() === target) return;
    latest = { trigger: new WeakRef(trigger), target: new WeakRef(target) };
    callback(trigger, target);
  };

  const binding = bindings.get(host) ?? createBinding(host);
  binding.evaluate = evaluate;
  evaluate();
  afterAncestors(host, () => binding.evaluate());
}

function createBinding(host: Element): Binding {
  const binding: Binding = {
    observer: new MutationObserver(() => binding.evaluate()),
    watched: new WeakSet(),
    evaluate: () => undefined,
  };
  binding.observer.observe(host, { attributeFilter: ['for'] });
  bindings.set(host, binding);
  return binding;
}
