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
 * Runs a hook in its own view. `value` is the latest return value. `act` passes it to a function,
 * and renders the updates immediately.
 */
export function drawHook<T>(use: () => T) {
  let value!: T;
  function View() {
    value = use();
    return null;
  }
  const { redraw, end } = draw(createElement(View));
  return {
    get value() {
      return value;
    },
    act: (action: (value: T) => unknown) => flushSync(() => void action(value)),
    redraw: () => redraw(createElement(View)),
    end,
  };
}
