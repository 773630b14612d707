import { closestInteractive, elementById } from '../component-utils/tree';
import { afterAncestors } from '../runtime/runtime';

type Callback = (trigger: HTMLElement, target: HTMLElement) => void;
type Binding = { observer: MutationObserver; watched: WeakSet<Element>; evaluate: () => void };

const bindings = new WeakMap<Element, Binding>();

/**
 * Finds the control that a behaviour works on (the trigger: by the host's `for`, else the control around the host) and
 * what that control governs (the target: by the trigger's `aria-controls`, else the trigger itself), and calls back
 * whenever the pair changes. To be called each time the host connects.
 */
export function getTriggerAndTarget(host: HTMLElement & { for?: string }, callback: Callback): void {
  let known: [WeakRef<Element>, WeakRef<Element>] | undefined;

  const evaluate = () => {
    if (!host.isConnected) return;
    const id = host.for || host.getAttribute('for');
    const trigger = (id && elementById(host, id)) || closestInteractive(host);
    if (!trigger) return;
    // Per host: another behaviour on the same control watches it for itself.
    if (!binding.watched.has(trigger)) {
      binding.watched.add(trigger);
      binding.observer.observe(trigger, { attributeFilter: ['aria-controls'] });
    }
    const controlled = trigger.getAttribute('aria-controls');
    const target = (controlled && elementById(host, controlled)) || trigger;
    if (known?.[0].deref() === trigger && known[1].deref() === target) return;
    known = [new WeakRef(trigger), new WeakRef(target)];
    callback(trigger, target);
  };

  const binding = bindings.get(host) ?? create(host);
  binding.evaluate = evaluate;
  evaluate();
  afterAncestors(host, () => binding.evaluate());
}

function create(host: Element): Binding {
  const binding: Binding = {
    observer: new MutationObserver(() => binding.evaluate()),
    watched: new WeakSet(),
    evaluate: () => undefined,
  };
  binding.observer.observe(host, { attributeFilter: ['for'] });
  bindings.set(host, binding);
  return binding;
}
