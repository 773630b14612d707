import { html, render } from 'lit';
import { beforeEach, expect, test, vi } from 'vitest';
import {
  valueOf as currentValueOf,
  defaultValueOf,
  fireChange,
  fireChangeOnPropertyChange,
  isResetChange,
  resetValue,
  setValueAndFireChange,
} from './form-values';

let container: HTMLElement;
const onChange = vi.fn();
beforeEach(() => {
  onChange.mockReset();
  container = document.body.appendChild(document.createElement('div'));
  container.addEventListener('change', onChange);
});
function draw<E extends Element = HTMLInputElement>(content: unknown) {
  render(content, container);
  return container.firstElementChild as E;
}

const choices = html`<select multiple><option selected>a</option><option>b</option><option selected>c</option></select>`;

test.each([
  [choices, 'a,c'],
  [html`<select><option disabled>a</option><option>b</option></select>`, 'b'],
  [html`<select><option selected>a</option><option selected>b</option></select>`, 'b'],
  [html`<select size="2"><option>a</option><option>b</option></select>`, ''],
  [html`<input type="checkbox" value="yes" />`, ''],
  [html`<input type="radio" value="yes" checked />`, 'yes'],
  [html`<textarea>text</textarea>`, 'text'],
  [html`<p></p>`, ''],
])('A new form control has its default value (case %#)', (content, expected) => {
  const control = draw(content);
  expect(currentValueOf(control)).toEqual(expected);
  expect(defaultValueOf(control)).toEqual(expected);
});

test('Resetting a select restores all options, and fires one change event only if something changed', () => {
  const select = draw<HTMLSelectElement>(choices);
  resetValue(select);
  expect(onChange).not.toHaveBeenCalled();
  for (const option of select.options) option.selected = !option.selected;
  resetValue(select);
  expect(currentValueOf(select)).toBe('a,c');
  expect(onChange).toHaveBeenCalledOnce();
});

test('Setting a value by code fires one change event, and none if the value is the same', () => {
  const input = draw(html`<input value="a" />`);
  fireChangeOnPropertyChange(input, 'value');
  input.value = 'a';
  expect(onChange).not.toHaveBeenCalled();
  input.value = 'b';
  expect(input.value).toBe('b');
  expect(onChange.mock.calls).toHaveLength(1);
});

test('Setting a value like a user bypasses accessors on the control and fires a change event', () => {
  const input = draw(html`<input />`);
  const installed = vi.fn();
  Object.defineProperty(input, 'value', {
    configurable: true,
    get: () => 'tracked',
    set: installed,
  });
  setValueAndFireChange(input, 'typed');
  delete (input as Partial<HTMLInputElement>).value;
  expect(input.value).toBe('typed');
  expect(installed.mock.calls).toHaveLength(0);
  expect(onChange.mock.calls).toHaveLength(1);
});

test('A change event after a form reset can be recognized', () => {
  const input = draw(html`<input />`);
  fireChange(input);
  fireChange(input, { reset: true });
  expect(onChange.mock.calls.map(([event]) => isResetChange(event))).toEqual([false, true]);
});
