import { createElement, type ReactNode, StrictMode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';

/** Renders in strict mode, where React mounts each view twice. For tests. */
export function draw(content: ReactNode) {
  const root = createRoot(document.body.appendChild(document.createElement('div')));
  const redraw = (next: ReactNode) =>
    flushSync(() => root.render(createElement(StrictMode, null, next)));
  redraw(content);
  return { redraw, end: () => flushSync(() => root.unmount()) };
}

/**
 * Runs a hook in its own view. `now` is the latest return value. Updates are rendered immediately.
 */
export function drawHook<T>(use: () => T) {
  let now!: T;
  function View() {
    now = use();
    return null;
  }
  const { redraw, end } = draw(createElement(View));
  return {
    get now() {
      return now;
    },
    do: (act: (now: T) => unknown) => flushSync(() => void act(now)),
    redraw: () => redraw(createElement(View)),
    end,
  };
}
