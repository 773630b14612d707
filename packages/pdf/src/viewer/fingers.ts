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
  let began: Point | undefined;
  let apart: number | undefined;
  let tapped: (Point & { time: number }) | undefined;
  const pointsOf = ({ touches }: TouchEvent) =>
    Array.from(touches, ({ clientX: x, clientY: y }): Point => ({ x, y }));
  const listen = (
    name: 'touchstart' | 'touchmove' | 'touchend' | 'touchcancel',
    hear: (event: TouchEvent) => void,
  ) => element.addEventListener(name, hear, { signal: listening.signal, passive: false });

  const release = () => {
    if (apart !== undefined) steps.onRelease();
    apart = undefined;
  };
  listen('touchstart', (event) => {
    const [one, other, third] = pointsOf(event);
    if (apart !== undefined && third) return;
    began = other ? undefined : one;
    if (other) apart = distance(one!, other);
  });
  listen('touchmove', (event) => {
    const [one, other] = pointsOf(event);
    if (apart === undefined || !other) return;
    event.preventDefault();
    steps.onStretch(distance(one!, other) / apart, middle(one!, other));
  });
  listen('touchend', (event) => {
    const { clientX: x, clientY: y } = event.changedTouches[0]!;
    const start = began;
    began = undefined;
    if (event.touches.length < 2) release();
    if (!start || event.touches.length > 0) return;
    const across = start.x - x;
    if (Math.abs(across) >= swipeLength && Math.abs(across) > 2 * Math.abs(start.y - y))
      return steps.onSwipe(across > 0 ? 1 : -1);
    if (distance(start, { x, y }) > doubleTapDistance) return;
    const isSecond =
      tapped &&
      event.timeStamp - tapped.time < doubleTapTime &&
      distance(tapped, { x, y }) < doubleTapDistance;
    tapped = isSecond ? undefined : { x, y, time: event.timeStamp };
    if (!isSecond) return;
    // Prevents the double click that the browser would add.
    event.preventDefault();
    steps.onDoubleTap({ x, y });
  });
  // The browser has started to scroll.
  listen('touchcancel', () => {
    began = undefined;
    release();
  });
  return () => listening.abort();
}
