import { autoUpdate } from '@floating-ui/dom';
import type { ReactiveController, ReactiveControllerHost } from 'lit';
import { activeElement, focus, isFocusable } from '../component-utils/focus';
import { initialFocusTarget } from '../component-utils/initial-focus';
import { isTextControl, within } from '../component-utils/tree';
import { isTouchDevice } from '../component-utils/visibility';
import { assignOverlayPosition, calculatePosition, type Position } from './position';

export { setARIARelationship, triggerIn } from './aria';
export { floatingStyles } from './floating.styles';
export type { Alignment, Placement } from './position';

type Host = ReactiveControllerHost & HTMLElement & { open: boolean };

export type FloatingParts = {
  /** The control next to which the panel opens. It is inside the host. */
  anchor: () => HTMLElement | null | undefined;
  /**
   * The panel in the host's shadow root: `<div part="overlay" tabindex="-1" data-focus-boundary
   * hidden>`.
   */
  panel: () => HTMLElement | null | undefined;
  /** The arrow that points to the anchor, inside the panel: `<div part="arrow">`. */
  arrow?: () => HTMLElement | null | undefined;
  /**
   * The position of the panel. By default, it is below the anchor, and both start at the same edge.
   */
  position?: () => Partial<Position>;
  onOpenChange?: (open: boolean) => void;
  /**
   * Returns true for a panel that belongs to an outer one, such as a submenu. A `dismiss` event
   * then closes both.
   */
  nested?: () => boolean;
};

/** The open panels, the newest last. Escape closes only the newest one. */
const openPanels: FloatingPanel[] = [];

/**
 * Shows a panel of its host next to the anchor, above the rest of the page, while the host's `open`
 * is true. It sets `open` to false on Escape, after a click outside, when the focus moves away, on
 * a `dismiss` event from the panel, or when the anchor is removed. If the panel had the focus, the
 * previous element gets it back.
 */
export class FloatingPanel implements ReactiveController {
  /** True for a moment after the panel has closed, so that the same click doesn't open it again. */
  isClosing = false;
  /** Set while the panel is shown. Aborting it removes all listeners. */
  private whileShown?: AbortController;
  /** The value that was last passed to `changed`. */
  private reportedOpen = false;
  private previousFocus: HTMLElement | null = null;
  private timer = 0;

  constructor(
    private readonly host: Host,
    private readonly parts: FloatingParts,
  ) {
    host.addController(this);
    host.addEventListener('dismiss', this.onDismiss);
  }

  /**
   * Opens the panel and moves the focus into it: to the element with `autofocus`, or else to the
   * first control.
   */
  async enter(): Promise<void> {
    this.host.open = true;
    await this.host.updateComplete;
    const panel = this.whileShown && this.parts.panel();
    if (!panel) return;
    const first = initialFocusTarget(panel);
    // On touch devices, doesn't focus a text field, because the keyboard would cover half of the
    // panel.
    const opensKeyboard = isTouchDevice() && isTextControl(first);
    focus(first && !opensKeyboard ? first : panel);
  }

  /**
   * Opens or closes the panel when a trigger behaviour asks for it:
   * `host.addEventListener('zrtEventTrigger', floating.onTriggerEvent)`.
   */
  readonly onTriggerEvent = (event: HTMLElementEventMap['zrtEventTrigger']): void => {
    const { from, source, delegateFocus } = event.detail;
    const panel = this.parts.panel();
    // Ignores events from inside the panel.
    if (event.defaultPrevented || (panel && from instanceof Element && within(from, panel))) return;
    event.preventDefault();
    event.stopPropagation();
    if (this.isClosing) return;
    // Hovering only opens the panel. It doesn't move the focus and never closes the panel.
    if (source === 'hover') this.host.open = true;
    else if (this.host.open) this.host.open = false;
    else if (delegateFocus) void this.enter();
    else this.host.open = true;
  };

  hostConnected(): void {
    if (this.host.open) this.host.requestUpdate();
  }

  hostDisconnected(): void {
    this.hide();
  }

  hostUpdated(): void {
    this.showOrHideOverlay();
  }

  private hasTrigger() {
    return Boolean(this.parts.anchor()?.isConnected);
  }

  private showOrHideOverlay() {
    const { open, isConnected } = this.host;
    if (!open) this.hide();
    else if (!this.whileShown && isConnected) this.show();
    if (open !== Boolean(this.whileShown) || open === this.reportedOpen) return;
    this.reportedOpen = open;
    this.parts.onOpenChange?.(open);
  }

  private show() {
    const panel = this.parts.panel();
    if (!panel || !this.hasTrigger()) {
      // Waits until the current rendering is complete.
      queueMicrotask(() => {
        this.host.open = false;
      });
      return;
    }
    this.whileShown = new AbortController();
    const { signal } = this.whileShown;
    this.previousFocus = activeElement();
    openPanels.push(this);
    panel.hidden = false;
    panel.popover = 'manual';
    this.positionOverlay(panel, signal);
    try {
      panel.showPopover();
    } catch {
      // Browsers without popover support show the panel in its normal layer.
    }
    document.addEventListener('pointerdown', this.onPointerdown, { capture: true, signal });
    document.addEventListener('keydown', this.onKeydown, { capture: true, signal });
    window.addEventListener('blur', this.onWindowBlur, { signal });
    this.host.addEventListener('focusout', this.onFocusout, { signal });
  }

  private hide() {
    if (!this.whileShown) return;
    this.whileShown.abort();
    this.whileShown = undefined;
    openPanels.splice(openPanels.indexOf(this), 1);
    this.markAsClosing();
    const panel = this.parts.panel();
    if (!panel) return;
    for (const { host } of openPanels) if (within(host, panel)) host.open = false;
    if (panel.matches(':focus-within')) this.returnFocus();
    panel.hidden = true;
    panel.popover = null;
  }

  /** Positions the panel, and updates its position when something around it moves. */
  private positionOverlay(panel: HTMLElement, signal: AbortSignal) {
    const { anchor, arrow, position } = this.parts;
    const updatePosition = async () => {
      const anchorElement = anchor();
      if (!anchorElement?.isConnected) {
        this.host.open = false;
        return;
      }
      const { placement = 'below', alignment = 'flush', offset = 0 } = position?.() ?? {};
      const wanted = { placement, alignment, offset };
      const calculated = await calculatePosition(anchorElement, panel, wanted, arrow?.());
      assignOverlayPosition(calculated, panel, arrow?.());
    };
    const stopUpdating = autoUpdate(anchor()!, panel, updatePosition);
    signal.addEventListener('abort', stopUpdating);
  }

  private returnFocus() {
    const target = [this.previousFocus, this.parts.anchor()].find(
      (element) => element && isFocusable(element),
    );
    if (target) focus(target, { preventScroll: true });
  }

  private markAsClosing() {
    this.isClosing = true;
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      this.isClosing = false;
    }, 100);
  }

  private readonly onPointerdown = (event: Event) => {
    if (event.composedPath().includes(this.host)) return;
    this.host.open = false;
    // After a long press, the click comes much later, and a label could pass it on to the anchor.
    document.addEventListener('pointerup', () => this.markAsClosing(), {
      capture: true,
      once: true,
    });
  };

  private readonly onKeydown = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || openPanels.at(-1) !== this) return;
    // Keeps Escape from also closing the surrounding dialog.
    event.preventDefault();
    event.stopImmediatePropagation();
    this.host.open = false;
  };

  private readonly onFocusout = ({ relatedTarget }: FocusEvent) => {
    if (relatedTarget instanceof Element && !within(relatedTarget, this.host))
      this.host.open = false;
  };

  /**
   * Closes the panel after a click in an iframe. The page gets no event for it, but the window
   * loses the focus.
   */
  private readonly onWindowBlur = () => {
    const { activeElement } = document;
    if (activeElement instanceof HTMLIFrameElement && !within(activeElement, this.host))
      this.host.open = false;
  };

  /**
   * Also handles the event while the panel is closed. Otherwise a second `dismiss` from the same
   * choice would close the outer panel.
   */
  private readonly onDismiss = (event: Event) => {
    const panel = this.parts.panel();
    if (!panel || !event.composedPath().includes(panel)) return;
    this.host.open = false;
    if (!this.parts.nested?.()) event.stopPropagation();
  };
}

declare global {
  interface HTMLElementEventMap {
    /** Fired inside a floating panel to close it. */
    dismiss: Event;
  }
}
