/** A position in the browser window, in pixels. */
export interface Point {
  x: number;
  y: number;
}

export interface FingerSteps {
  /** Called after a horizontal swipe: 1 for the next page, -1 for the previous one. */
  onSwipe(direction: 1 | -1): void;
  /**
   * Called while two fingers move. `factor` is their distance divided by the distance at the start;
   * `middle` is the point between them.
   */
  onStretch(factor: number, middle: Point): void;
  onRelease(): void;
  onDoubleTap(at: Point): void;
}

const swipeLength = 50;
/** The longest time between the taps of a double tap, in milliseconds. */
const doubleTapTime = 300;
const doubleTapDistance = 30;

const distance = (one: Point, other: Point) => Math.hypot(one.x - other.x, one.y - other.y);
const middle = (one: Point, other: Point): Point => ({
  x: (one.x + other.x) / 2,
  y: (one.y + other.y) / 2,
});

/**
 * Recognizes swipes, double taps and pinches on an element. Scrolling stays with the browser, by
 * `touch-action`.
 */
export function followFingers(element: HTMLElement, steps: FingerSteps): () => void {
  const listening = new AbortController();
  /** Where a single finger has touched the element. */
  let touchedAt: Point | undefined;
  /** The distance of two fingers at the start. */
  let startDistance: number | undefined;
  let lastTap: (Point & { time: number }) | undefined;
  const pointsOf = ({ touches }: TouchEvent) =>
    Array.from(touches, ({ clientX: x, clientY: y }): Point => ({ x, y }));
  const listen = (
    name: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel',
    handler: (event: TouchEvent) => void,
  ) => element.addEventListener(name, handler, { signal: listening.signal, passive: false });

  const release = () => {
    if (startDistance !== undefined) steps.onRelease();
    startDistance = undefined;
  };
  listen('touchstart', (event) => {
    const [one, other, third] = pointsOf(event);
    if (startDistance !== undefined && third) return;
    touchedAt = other ? undefined : one;
    if (other) startDistance = distance(one!, other);
  });
  listen('touchmove', (event) => {
    const [one, other] = pointsOf(event);
    if (startDistance === undefined || !other) return;
    event.preventDefault();
    steps.onStretch(distance(one!, other) / startDistance, middle(one!, other));
  });
  listen('touchend', (event) => {
    const { clientX: x, clientY: y } = event.changedTouches[0]!;
    const start = touchedAt;
    touchedAt = undefined;
    if (event.touches.length < 2) release();
    if (!start || event.touches.length > 0) return;
    const movedLeft = start.x - x;
    const isHorizontal = Math.abs(movedLeft) > 2 * Math.abs(start.y - y);
    if (isHorizontal && Math.abs(movedLeft) >= swipeLength) {
      steps.onSwipe(movedLeft > 0 ? 1 : -1);
      return;
    }
    const isTap = distance(start, { x, y }) <= doubleTapDistance;
    if (!isTap) return;
    const isSecondTap =
      lastTap &&
      event.timeStamp - lastTap.time < doubleTapTime &&
      distance(lastTap, { x, y }) < doubleTapDistance;
    lastTap = isSecondTap ? undefined : { x, y, time: event.timeStamp };
    if (!isSecondTap) return;
    // Prevents the double click that the browser would add.
    event.preventDefault();
    steps.onDoubleTap({ x, y });
  });
  // The browser has started to scroll.
  listen('touchcancel', () => {
    touchedAt = undefined;
    release();
  });
  return () => listening.abort();
}
