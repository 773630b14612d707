/*
 * Clicks buttons that contain a navigate behavior, and compares the events that reach their
 * container with the parsed route.
 */
import '@vandrel/zarnet/button';
import { expect, test, vi } from 'vitest';
import './navigate-behavior';

test.each([
  ['<zrt-button></zrt-button>', 1],
  ['<zrt-button aria-disabled="true"></zrt-button>', 0],
  ['<button aria-disabled="true"></button>', 0],
  ['<button disabled></button>', 0],
])('Clicking %s sends %i requests to the router', async (markup, times) => {
  const onNavigate = vi.fn();
  const container = document.body.appendChild(document.createElement('div'));
  // The detail also carries the functions `resolve` and `reject`, which the comparison leaves out.
  container.addEventListener('navigate', ({ detail: { target, component, context } }) =>
    onNavigate({ target, component, context }),
  );
  container.innerHTML = markup;
  const button = container.firstElementChild as HTMLElement;
  button.innerHTML = `<quon-navigate-behavior route='main:list:{"page":2}'>Go</quon-navigate-behavior>`;
  button.click();
  // Each recorded call is a list of arguments, hence the inner brackets. With `times` 0, the
  // expected list is empty.
  expect(onNavigate.mock.calls).toEqual(
    Array(times).fill([{ target: 'main', component: 'list', context: { page: 2 } }]),
  );
});
