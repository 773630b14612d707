interface Point {
  x: number;
  y: number;
}

/**
 * Adapts the canvas to its displayed size, for example when a phone is turned. The drawing is
 * scaled.
 */
function fit(canvas: HTMLCanvasElement): void {
  const { clientWidth: width, clientHeight: height } = canvas;
  if (width === 0 || height === 0 || (canvas.width === width && canvas.height === height)) return;
  const formerDrawing = document.createElement('canvas');
  formerDrawing.width = canvas.width;
  formerDrawing.height = canvas.height;
  formerDrawing.getContext('2d')!.drawImage(canvas, 0, 0);
  // This clears the canvas and resets its settings.
  canvas.width = width;
  canvas.height = height;
  const context = canvas.getContext('2d')!;
  context.lineWidth = 2;
  // Each part of a line is drawn separately. Round ends avoid gaps between them.
  context.lineCap = 'round';
  context.drawImage(formerDrawing, 0, 0, width, height);
}

/** Draws the lines of a mouse, a finger or a pen. Returns a function that stops this. */
export function followPen(canvas: HTMLCanvasElement, onLine: () => void): () => void {
  const listening = new AbortController();
  const sizes = new ResizeObserver(() => fit(canvas));
  sizes.observe(canvas);
  fit(canvas);
  /**
   * The last point of the line. Undefined outside the canvas, so that a new line starts when the
   * pointer comes back.
   */
  let lastPoint: Point | undefined;

  /**
   * Measures the canvas once. Returns a function that finds the point of an event, or undefined if
   * it is outside.
   */
  const measure = () => {
    const { left, top, width, height } = canvas.getBoundingClientRect();
    const scale = canvas.width / width;
    return ({ clientX, clientY }: PointerEvent): Point | undefined => {
      const x = clientX - left;
      const y = clientY - top;
      const isInside = x >= 0 && y >= 0 && x <= width && y <= height;
      return isInside ? { x: x * scale, y: y * scale } : undefined;
    };
  };
  const listen = (
    name: 'pointerenter' | 'pointerdown' | 'pointermove',
    hear: (event: PointerEvent) => void,
  ) => canvas.addEventListener(name, hear, { signal: listening.signal });

  listen('pointerenter', () => {
    lastPoint = undefined;
  });
  listen('pointerdown', (event) => {
    const pointOf = measure();
    // Only the first finger draws.
    lastPoint = event.isPrimary ? pointOf(event) : undefined;
  });
  listen('pointermove', (event) => {
    if (!event.isPrimary) return;
    const pointOf = measure();
    // The positions since the last event. Without them, fast curves would have corners. Not all
    // browsers support this.
    const moves = event.getCoalescedEvents?.() ?? [];
    const context = canvas.getContext('2d')!;
    const isDrawing = event.buttons === 1;
    let hasLine = false;
    context.beginPath();
    for (const move of moves.length > 0 ? moves : [event]) {
      const nextPoint = pointOf(move);
      if (isDrawing && lastPoint && nextPoint) {
        context.moveTo(lastPoint.x, lastPoint.y);
        context.lineTo(nextPoint.x, nextPoint.y);
        hasLine = true;
      }
      lastPoint = nextPoint;
    }
    if (!hasLine) return;
    context.stroke();
    onLine();
  });
  return () => {
    listening.abort();
    sizes.disconnect();
  };
}
