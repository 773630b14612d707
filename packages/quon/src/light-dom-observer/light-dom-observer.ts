import type { ReactiveController, ReactiveControllerHost } from 'lit';

/**
 * Draws an element anew whenever what its page has put into it changes: which slots are filled
 * decides its layout.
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
   * Whether something that is not hidden stands in one of the slots; the default slot is the one
   * without a name.
   */
  has(...slots: string[]): boolean {
    return this.in(slots).length > 0;
  }

  /** The same for what also holds something. */
  fills(...slots: string[]): boolean {
    return this.in(slots).some((node) => !(node instanceof Element) || node.innerHTML !== '');
  }

  private in(slots: string[]) {
    return [...this.host.childNodes].filter((node) => {
      if (node instanceof Element) return slots.includes(node.slot) && !node.hasAttribute('hidden');
      return node instanceof Text && slots.includes('') && node.data.trim() !== '';
    });
  }
}
