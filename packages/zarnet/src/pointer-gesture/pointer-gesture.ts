import { swallow } from '../activation/activation';

/** How far a finger may move while it is held, in pixels. */
const HOLD_TOLERANCE = 8;
/** How far the mouse may move during a click, in pixels. */
const CLICK_TOLERANCE = 3;

export type Point = { x: number; y: number };

type Gesture = {
  signal: AbortSignal;
  /**
   * How long a touch must last before it starts dragging, in milliseconds. A mouse starts
   * immediately, and so does a touch if this is 0.
   */
  touchDelay: number;
  grab: (at: Point) => void;
  move: (at: Point) => void;
  release: (at: Point) => void;
  /**
   * Called if the gesture ends without a drag, because it was released too early or interrupted by
   * the system.
   */
  cancel: () => void;
};

/** Follows the mouse or a finger from its press to its release, anywhere on the page. */
export function followPointer(
  pressEvent: MouseEvent | TouchEvent,
  { signal, touchDelay, grab, move, release, cancel }: Gesture,
): void {
  const touchId =
    'changedTouches' in pressEvent ? pressEvent.changedTouches[0]!.identifier : undefined;
  const isTouch = touchId !== undefined;
  const pointOf = (event: MouseEvent | TouchEvent): Point | undefined => {
    const position =
      'changedTouches' in event
        ? [...event.changedTouches].find(({ identifier }) => identifier === touchId)
        : event;
    return position && { x: position.clientX, y: position.clientY };
  };
  const start = pointOf(pressEvent)!;
  const distanceTo = (at: Point) => Math.hypot(at.x - start.x, at.y - start.y);
  let isGrabbed = false;
  let hasMoved = false;

  const onMove = (event: MouseEvent | TouchEvent) => {
    const at = pointOf(event);
    if (!at) return;
    if (!isGrabbed) {
      if (distanceTo(at) > HOLD_TOLERANCE) cancel();
      return;
    }
    event.preventDefault();
    hasMoved ||= distanceTo(at) > CLICK_TOLERANCE;
    if (hasMoved) move(at);
  };
  const onRelease = (event: MouseEvent | TouchEvent) => {
    const at = pointOf(event);
    if (!at) return;
    const isShortTap = isTouch && touchDelay === 0 && !hasMoved;
    // A short tap stays a normal click.
    if (!isGrabbed || isShortTap) return cancel();
    event.preventDefault();
    if (hasMoved) swallowClick();
    release(at);
  };
  const onEscape = (event: KeyboardEvent) => {
    if (!isGrabbed || event.key !== 'Escape') return;
    event.preventDefault();
    event.stopPropagation();
    // The drag was cancelled while the mouse button is still pressed, so its release must not cause
    // a click.
    if (!isTouch) document.addEventListener('mouseup', swallowClick, { capture: true, once: true });
    cancel();
  };

  const options = { signal, passive: false };
  for (const name of ['mousemove', 'touchmove'] as const)
    document.addEventListener(name, onMove, options);
  for (const name of ['mouseup', 'touchend'] as const)
    document.addEventListener(name, onRelease, options);
  document.addEventListener('keydown', onEscape, { ...options, capture: true });
  document.addEventListener('touchcancel', cancel, options);
  window.addEventListener('blur', cancel, options);

  const begin = () => {
    isGrabbed = true;
    grab(start);
  };
  if (isTouch && touchDelay > 0) {
    const timer = setTimeout(begin, touchDelay);
    signal.addEventListener('abort', () => clearTimeout(timer));
    return;
  }
  // Doesn't use a timer of 0 milliseconds, because browsers delay timers while a finger starts to
  // move.
  begin();
}

/** Ignores the next click, because the release after a drag would click on the element below. */
function swallowClick() {
  document.addEventListener('click', swallow, { capture: true, once: true });
  setTimeout(() => document.removeEventListener('click', swallow, { capture: true }));
}
