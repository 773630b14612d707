import type { ReactiveController, ReactiveControllerHost } from 'lit';

/**
 * Tells which slots of an element the page has filled, because the layout depends on it. Renders
 * the element again when its content changes.
 */
export class LightDomObserver implements ReactiveController {
  private readonly observer = new MutationObserver(() => this.host.requestUpdate());

  constructor(private readonly host: ReactiveControllerHost & Element) {
    host.addController(this);
  }

  hostConnected(): void {
    const options = {
      subtree: true,
      childList: true,
      characterData: true,
      attributeFilter: ['slot', 'hidden'],
    };
    this.observer.observe(this.host, options);
    this.host.requestUpdate();
  }

  hostDisconnected(): void {
    this.observer.disconnect();
  }

  /**
   * Whether one of the slots has content that isn't hidden. The name of the default slot is an
   * empty string.
   */
  has(...slots: string[]): boolean {
    return this.nodesIn(slots).length > 0;
  }

  /** Like `has`, but ignores elements without content. */
  hasNonEmpty(...slots: string[]): boolean {
    return this.nodesIn(slots).some((node) => !(node instanceof Element) || node.innerHTML !== '');
  }

  private nodesIn(slots: string[]) {
    return [...this.host.childNodes].filter((node) => {
      if (node instanceof Element) return slots.includes(node.slot) && !node.hasAttribute('hidden');
      return node instanceof Text && slots.includes('') && node.data.trim() !== '';
    });
  }
}
