import { html, render } from 'lit';
import { expect, test, vi } from 'vitest';
import '../button/button';
import { getTriggerAndTarget } from './strategy-utils';

function page(content: unknown) {
  render(content, document.body.appendChild(document.createElement('div')));
  return (id: string) => document.getElementById(id)!;
}

test('A behavior applies to the button around it and to the element that this button controls', async () => {
  const get = page(
    html`<zrt-button id="trigger"><i id="host"></i></zrt-button><p id="target"></p>`,
  );
  const callback = vi.fn();
  getTriggerAndTarget(get('host'), callback);
  expect(callback.mock.lastCall).toEqual([get('trigger'), get('trigger')]);
  get('trigger').setAttribute('aria-controls', 'target');
  await vi.waitFor(() => expect(callback.mock.lastCall).toEqual([get('trigger'), get('target')]));
  expect(callback).toHaveBeenCalledTimes(2);
});

test('Two behaviors on the same button both follow its changes', async () => {
  const get = page(
    html`<button id="trigger"><i id="one"></i><i id="two"></i></button><p id="target"></p>`,
  );
  const one = vi.fn();
  const two = vi.fn();
  getTriggerAndTarget(get('one'), one);
  getTriggerAndTarget(get('two'), two);
  get('trigger').setAttribute('aria-controls', 'target');
  await vi.waitFor(() => {
    expect(one.mock.lastCall?.[1]).toBe(get('target'));
    expect(two.mock.lastCall?.[1]).toBe(get('target'));
  });
});

test('The for attribute finds a control by any id, even if the control is added later', async () => {
  const get = page(html`<i id="host" for='{a}."b"'></i>`);
  const callback = vi.fn();
  getTriggerAndTarget(get('host'), callback);
  expect(callback).not.toHaveBeenCalled();
  get('host').after(Object.assign(document.createElement('button'), { id: '{a}."b"' }));
  await vi.waitFor(() =>
    expect(callback).toHaveBeenCalledExactlyOnceWith(get('{a}."b"'), get('{a}."b"')),
  );
  page(html`<button id="other"></button>`);
  get('host').setAttribute('for', 'other');
  await vi.waitFor(() => expect(callback.mock.lastCall?.[0]).toBe(get('other')));
});
