import './floating.css';
import { followPointer, type Point } from '@vandrel/zarnet/pointer-gesture';
import { clamp } from 'es-toolkit';

/** How far an arrow key moves the button, in pixels. */
const step = 24;
const directions: Record<string, Point> = {
  ArrowUp: { x: 0, y: -step },
  ArrowDown: { x: 0, y: step },
  ArrowLeft: { x: -step, y: 0 },
  ArrowRight: { x: step, y: 0 },
};

/**
 * Lets users move the help button by mouse, touch and arrow keys. It stays inside the window and
 * below the header.
 */
export function makeDraggable(button: HTMLElement, signal: AbortSignal): void {
  const moveBy = ({ x, y }: Point) => {
    const { left, top, width, height } = button.getBoundingClientRect();
    const header = document.querySelector('.top-bar')?.getBoundingClientRect().bottom ?? 0;
    button.style.left = `${clamp(left + x, 0, innerWidth - width)}px`;
    button.style.top = `${clamp(top + y, header, innerHeight - height)}px`;
    button.style.right = button.style.bottom = 'auto';
  };
  const press = (event: MouseEvent | TouchEvent) => {
    const gesture = new AbortController();
    let from: Point;
    followPointer(event, {
      signal: AbortSignal.any([signal, gesture.signal]),
      touchDelay: 0,
      grab: (at) => {
        from = at;
      },
      move: (at) => {
        moveBy({ x: at.x - from.x, y: at.y - from.y });
        from = at;
      },
      release: () => gesture.abort(),
      cancel: () => gesture.abort(),
    });
  };
  button.addEventListener('mousedown', press, { signal });
  button.addEventListener('touchstart', press, { signal, passive: true });
  button.addEventListener(
    'keydown',
    (event) => {
      const direction = directions[event.key];
      if (!direction) return;
      event.preventDefault();
      moveBy(direction);
    },
    { signal },
  );
  // Moves the button back into the window when the window gets smaller.
  window.addEventListener('resize', () => button.style.left && moveBy({ x: 0, y: 0 }), { signal });
}
