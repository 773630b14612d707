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
  /** The control that the panel hangs on; it stands in the host. */
  anchor: () => HTMLElement | null | undefined;
  /** The panel, in the host's shadow tree: `<div part="overlay" tabindex="-1" data-focus-boundary hidden>`. */
  panel: () => HTMLElement | null | undefined;
  /** A pointer inside the panel, `<div part="arrow">`. */
  arrow?: () => HTMLElement | null | undefined;
  /** Below the anchor with both starts in line, when left out. */
  position?: () => Partial<Position>;
  /** The panel has been shown or hidden, whoever asked for it. */
  changed?: (open: boolean) => void;
  /** True for a panel that belongs to the one around it: a `dismiss` closes that one too. */
  nested?: () => boolean;
};

/** Open panels, the latest last: Escape closes one at a time. */
const opened: FloatingPanel[] = [];

/**
 * Makes a panel of its host float: shows it in the page's top layer next to its anchor while the host's `open` is true,
 * keeps it there, and sets `open` to false on Escape, a press outside the host, a focus that goes elsewhere, a `dismiss`
 * from inside the panel, or when the anchor goes. A focus inside the panel then returns to where it came from.
 */
export class FloatingPanel implements ReactiveController {
  /** For a moment after closing: what the same press still sets off must not open it again. */
  closing = false;
  private shown?: AbortController;
  /** What `changed` has been told last. */
  private reported = false;
  private cameFrom: HTMLElement | null = null;
  private timer = 0;

  constructor(
    private readonly host: Host,
    private readonly parts: FloatingParts,
  ) {
    host.addController(this);
    host.addEventListener('dismiss', this.dismiss);
  }

  /** Opens the panel and moves the focus into it: to what asks for it, else to its first control. */
  async enter(): Promise<void> {
    this.host.open = true;
    await this.host.updateComplete;
    const panel = this.shown && this.parts.panel();
    if (!panel) return;
    const first = initialFocusTarget(panel);
    // On a touch device a text field would call up the keyboard, over half of what has just opened.
    focus(first && !(isTouchDevice() && isTextControl(first)) ? first : panel);
  }

  /** Opens or closes as a trigger behaviour asks: `host.addEventListener('zrtEventTrigger', floating.respond)`. */
  readonly respond = (event: HTMLElementEventMap['zrtEventTrigger']): void => {
    const { from, source, delegateFocus } = event.detail;
    const panel = this.parts.panel();
    // What is pressed in the panel is the panel's own matter.
    if (event.defaultPrevented || (panel && from instanceof Element && within(from, panel))) return;
    event.preventDefault();
    event.stopPropagation();
    if (this.closing) return;
    // A pointer that rests somewhere takes no focus away, and closes nothing.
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
    else if (!this.shown && isConnected) this.show();
    if (open !== Boolean(this.shown) || open === this.reported) return;
    this.reported = open;
    this.parts.changed?.(open);
  }

  private show() {
    const panel = this.parts.panel();
    if (!panel || !this.hasTrigger()) {
      // Not during the update that is under way.
      queueMicrotask(() => {
        this.host.open = false;
      });
      return;
    }
    this.shown = new AbortController();
    const { signal } = this.shown;
    this.cameFrom = activeElement();
    opened.push(this);
    panel.hidden = false;
    panel.popover = 'manual';
    this.positionOverlay(panel, signal);
    try {
      panel.showPopover();
    } catch {
      // Without a top layer it still stands where it should.
    }
    document.addEventListener('pointerdown', this.press, { capture: true, signal });
    document.addEventListener('keydown', this.key, { capture: true, signal });
    window.addEventListener('blur', this.blur, { signal });
    this.host.addEventListener('focusout', this.leave, { signal });
  }

  private hide() {
    if (!this.shown) return;
    this.shown.abort();
    this.shown = undefined;
    opened.splice(opened.indexOf(this), 1);
    this.settle();
    const panel = this.parts.panel();
    if (!panel) return;
    for (const { host } of opened) if (within(host, panel)) host.open = false;
    if (panel.matches(':focus-within')) this.returnFocus();
    panel.hidden = true;
    panel.popover = null;
  }

  /** Places the panel, and again whenever something around it moves. */
  private positionOverlay(panel: HTMLElement, signal: AbortSignal) {
    const { anchor, arrow, position } = this.parts;
    const place = async () => {
      const from = anchor();
      if (!from?.isConnected) {
        this.host.open = false;
        return;
      }
      const { placement = 'below', alignment = 'flush', offset = 0 } = position?.() ?? {};
      assignOverlayPosition(await calculatePosition(from, panel, { placement, alignment, offset }, arrow?.()), panel, arrow?.());
    };
    signal.addEventListener('abort', autoUpdate(anchor()!, panel, place));
  }

  private returnFocus() {
    const back = [this.cameFrom, this.parts.anchor()].find((element) => element && isFocusable(element));
    if (back) focus(back, { preventScroll: true });
  }

  private settle() {
    this.closing = true;
    clearTimeout(this.timer);
    this.timer = window.setTimeout(() => {
      this.closing = false;
    }, 100);
  }

  private readonly press = (event: Event) => {
    if (event.composedPath().includes(this.host)) return;
    this.host.open = false;
    // A slow press ends long after the closing, and its click may still reach the anchor through a label.
    document.addEventListener('pointerup', () => this.settle(), { capture: true, once: true });
  };

  private readonly key = (event: KeyboardEvent) => {
    if (event.key !== 'Escape' || event.isComposing || opened.at(-1) !== this) return;
    // The dialog around it stays.
    event.preventDefault();
    event.stopImmediatePropagation();
    this.host.open = false;
  };

  private readonly leave = ({ relatedTarget }: FocusEvent) => {
    if (relatedTarget instanceof Element && !within(relatedTarget, this.host)) this.host.open = false;
  };

  /** A press in a frame is seen only as the page losing the focus to it. */
  private readonly blur = () => {
    const { activeElement } = document;
    if (activeElement instanceof HTMLIFrameElement && !within(activeElement, this.host)) this.host.open = false;
  };

  /** Also while closed, or a second `dismiss` from the same choice would close what is around it. */
  private readonly dismiss = (event: Event) => {
    const panel = this.parts.panel();
    if (!panel || !event.composedPath().includes(panel)) return;
    this.host.open = false;
    if (!this.parts.nested?.()) event.stopPropagation();
  };
}

declare global {
  interface HTMLElementEventMap {
    /** Sent from inside a floating panel to close it. */
    dismiss: Event;
  }
}
