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
const changed = vi.fn();
beforeEach(() => {
  changed.mockReset();
  container = document.body.appendChild(document.createElement('div'));
  container.addEventListener('change', changed);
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
])('a control reads the same as its default at the start (%#)', (content, expected) => {
  const control = draw(content);
  expect(currentValueOf(control)).toEqual(expected);
  expect(defaultValueOf(control)).toEqual(expected);
});

test('a reset restores every option and reports one change, or none', () => {
  const select = draw<HTMLSelectElement>(choices);
  resetValue(select);
  expect(changed).not.toHaveBeenCalled();
  for (const option of select.options) option.selected = !option.selected;
  resetValue(select);
  expect(currentValueOf(select)).toBe('a,c');
  expect(changed).toHaveBeenCalledOnce();
});

test('a value set by code is noticed once, and only when it is another one', () => {
  const input = draw(html`<input value="a" />`);
  fireChangeOnPropertyChange(input, 'value');
  input.value = 'a';
  expect(changed).not.toHaveBeenCalled();
  input.value = 'b';
  expect(input.value).toBe('b');
  expect(changed.mock.calls).toHaveLength(1);
});

test('a value set as a person would set it passes by accessors on the control', () => {
  const input = draw(html`<input />`);
  const installed = vi.fn();
  Object.defineProperty(input, 'value', { configurable: true, get: () => 'tracked', set: installed });
  setValueAndFireChange(input, 'typed');
  delete (input as Partial<HTMLInputElement>).value;
  expect(input.value).toBe('typed');
  expect(installed.mock.calls).toHaveLength(0);
  expect(changed.mock.calls).toHaveLength(1);
});

test('a change that follows a form reset can be told apart', () => {
  const input = draw(html`<input />`);
  fireChange(input);
  fireChange(input, { reset: true });
  expect(changed.mock.calls.map(([event]) => isResetChange(event))).toEqual([false, true]);
});
