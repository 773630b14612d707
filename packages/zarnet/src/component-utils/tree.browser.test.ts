import { html, render } from 'lit';
import { beforeEach, expect, test } from 'vitest';
import { deepestDOMLocatedFromPath, isDOMLocated } from './focus';
import {
  ancestors,
  closest,
  closestInteractive,
  getTriggerElement,
  inclusiveQuerySelectorAll,
  parentOf,
  shadowQuerySelector,
  toPath,
} from './tree';
import { visible } from './visibility';

let container: HTMLElement;
beforeEach(() => {
  container = document.body.appendChild(document.createElement('div'));
});
const get = (selector: string) => container.querySelector<HTMLElement>(selector)!;
const names = (elements: Element[]) => elements.map((element) => element.id || element.localName);

/**
 * Creates an element whose shadow root has a button around its slot. One child is in the slot,
 * another one is in no slot.
 */
function hostWithSlot() {
  render(
    html`<section id="host"><b id="slotted"></b><b id="stray" slot="nowhere"></b></section>`,
    container,
  );
  const shadow = get('#host').attachShadow({ mode: 'open' });
  render(
    html`<button id="inner"><slot></slot></button><i id="twin" class="in-shadow"></i>`,
    shadow,
  );
  return shadow;
}

test('The ancestors of an element include slots and shadow hosts', () => {
  const shadow = hostWithSlot();
  const inner = shadow.querySelector('button')!;
  expect(names(ancestors(get('#slotted')))).toEqual([
    'slotted',
    'slot',
    'inner',
    'host',
    'div',
    'body',
    'html',
  ]);
  expect(parentOf(get('#slotted'))).toBe(get('#host'));
  expect(parentOf(get('#slotted'), true)).toBe(shadow.querySelector('slot'));
  expect(parentOf(inner)).toBe(get('#host'));
  expect(closest(inner, 'section')).toBe(get('#host'));
  expect(closestInteractive(get('#slotted'))).toBe(inner);
});

test('An element for a slot that doesn’t exist has no parent and isn’t visible', () => {
  hostWithSlot();
  const stray = get('#stray');
  expect(parentOf(stray)).toBe(null);
  expect(isDOMLocated(stray)).toBe(false);
  expect(visible(stray)).toBe(false);
});

test('An id is searched first in the element’s own shadow tree, then outside it', () => {
  const shadow = hostWithSlot();
  container.append(
    Object.assign(document.createElement('i'), { id: 'twin' }),
    Object.assign(document.createElement('i'), { id: 'outer' }),
  );
  const inner = shadow.querySelector('button')!;
  expect(shadowQuerySelector(inner, '#twin')?.className).toBe('in-shadow');
  expect(shadowQuerySelector(inner, '#outer')).toBe(get('#outer'));
  expect(shadowQuerySelector(document.createElement('i'), '#outer')).toBeNull();
});

test('A search below an element includes the content of its slots', () => {
  const shadow = hostWithSlot();
  expect(names(inclusiveQuerySelectorAll(shadow, 'b, i'))).toEqual(['twin', 'slotted']);
  expect(names(inclusiveQuerySelectorAll(shadow, 'slot'))).toEqual(['slot', 'slotted']);
  expect(names(inclusiveQuerySelectorAll(get('#slotted'), 'b'))).toEqual(['slotted']);
});

test('The trigger is the control in the trigger slot, even if it is wrapped', () => {
  render(
    html`<button></button><span slot="trigger"><zrt-button id="wrapped"></zrt-button></span>`,
    container,
  );
  expect(getTriggerElement(container)?.id).toBe('wrapped');
  render(
    html`<p><button id="plain" slot="trigger"></button></p>`,
    container.appendChild(document.createElement('div')),
  );
  get('#wrapped').remove();
  expect(getTriggerElement(container)?.id).toBe('plain');
});

test('A path leads back to its element, or to the closest ancestor that is still there', async () => {
  render(html`<i></i><ul><li></li><li id="row">a<i></i><a id="leaf">b</a></li></ul>`, container);
  expect(toPath(get('#leaf'), container)).toBe('1.1.1');
  expect(toPath(document.createElement('i'), container)).toBe('');
  expect(deepestDOMLocatedFromPath('1.1.1', container)).toEqual([get('#leaf'), 1]);
  await Promise.resolve();
  get('#row').hidden = true;
  expect(deepestDOMLocatedFromPath('1.1.1', container)).toEqual([get('ul'), 1]);
  expect(deepestDOMLocatedFromPath('', container)).toEqual([null, 0]);
});
