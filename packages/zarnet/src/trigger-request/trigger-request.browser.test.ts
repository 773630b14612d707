import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import { userEvent } from 'vitest/browser';
import '../button/button';
import '../trigger-events/trigger-events';
import '../trigger-hover/trigger-hover';
import '../trigger-keys/trigger-keys';
import type { TriggerRequest } from './trigger-request';

let container: HTMLElement;
let requests: TriggerRequest[];
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
  requests = [];
  container.addEventListener('zrtEventTrigger', ({ detail }) => requests.push(detail));
});
const get = (selector: string) => container.querySelector<HTMLElement>(selector)!;

test.each([
  ['Enter', 'Enter'],
  ['Escape', 'Escape'],
  ['ArrowDown', 'ArrowDown'],
  ['F1', undefined],
  ['Tab', undefined],
])('Pressing the key %s sends a request with %s', async (key, detail) => {
  render(
    html`<input id="field" aria-label="Field" /><zrt-trigger-keys for="field" keys="Enter, Escape F1" codes="ArrowDown"></zrt-trigger-keys>`,
    container,
  );
  get('input').focus();
  await userEvent.keyboard(`{${key}}`);
  expect(requests).toEqual(
    detail ? [{ from: get('input'), source: 'key', delegateFocus: true, detail }] : [],
  );
});

test('A key that was handled by a listener doesn’t reach the button, but any other key does', async () => {
  const clicked = vi.fn();
  render(
    html`<zrt-button @click=${clicked}><zrt-trigger-keys keys="Enter"></zrt-trigger-keys>Open</zrt-button>`,
    container,
  );
  get('zrt-button').focus();
  await userEvent.keyboard('{Enter}');
  expect(clicked).toHaveBeenCalledTimes(1);
  container.addEventListener('zrtEventTrigger', (event) => event.preventDefault());
  await userEvent.keyboard('{Enter}');
  expect(requests).toHaveLength(2);
  expect(clicked).toHaveBeenCalledTimes(1);
});

test('Each listed event sends one request, always from the control that the for attribute names', async () => {
  const draw = (id: string, events: string) =>
    render(
      html`<input id="one" /><input id="two" /><zrt-trigger-events no-focus .for=${id} events=${events}></zrt-trigger-events>`,
      container,
    );
  draw('one', 'click focus');
  await userEvent.click(get('#one'));
  expect(requests.map(({ detail, delegateFocus }) => [detail, delegateFocus])).toEqual([
    ['focus', false],
    ['click', false],
  ]);
  draw('two', 'click');
  await vi.waitFor(() => {
    get('#two').click();
    expect(requests.at(-1)!.from).toBe(get('#two'));
  });
  const before = requests.length;
  get('#one').click();
  expect(requests).toHaveLength(before);
});

test('Hovering sends a request only after the pointer has rested', async () => {
  const onTrigger = vi.fn();
  render(
    html`
      <button id="passed"><zrt-trigger-hover delay="150" @zrtEventTrigger=${onTrigger}></zrt-trigger-hover>Passed</button>
      <button id="rested"><zrt-trigger-hover delay="150"></zrt-trigger-hover>Rested</button>
    `,
    container,
  );
  get('#passed').dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
  get('#passed').dispatchEvent(new MouseEvent('mouseout', { bubbles: true }));
  get('#rested').dispatchEvent(new MouseEvent('mouseover', { bubbles: true }));
  await vi.waitFor(() =>
    expect(requests).toEqual([{ from: get('#rested'), source: 'hover', delegateFocus: true }]),
  );
  expect(onTrigger).not.toHaveBeenCalled();
});
