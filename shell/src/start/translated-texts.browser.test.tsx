import type { ReactNode } from 'react';
import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { followTranslators } from './translated-texts';

followTranslators();

const textsIn = (element: Element) =>
  Array.from(element.childNodes).filter((node) => node instanceof Text);

/** Translates like Chrome: replaces each text by an element with the translation. */
function inChrome(element: Element) {
  for (const text of textsIn(element)) {
    const font = Object.assign(document.createElement('font'), {
      textContent: text.data.toUpperCase(),
    });
    text.before(font);
    text.remove();
  }
  for (const child of element.querySelectorAll(':scope > :not(font)')) inChrome(child);
}

/**
 * Translates like Firefox: removes everything and adds it again in the order of the translation.
 * Neighbouring texts are joined, and texts that are left over aren't added again.
 */
function inFirefox(element: Element) {
  const translation = element.cloneNode(true);
  translation.normalize();
  const texts = textsIn(element);
  const elements = Array.from(element.children);
  while (element.firstChild) element.firstChild.remove();
  for (const node of translation.childNodes) {
    if (node instanceof Text) {
      const text = texts.shift()!;
      text.data = node.data.toUpperCase();
      element.appendChild(text);
    } else {
      const child = elements.shift()!;
      inFirefox(child);
      element.appendChild(child);
    }
  }
}

/**
 * Translates like Safari: replaces texts by new ones. Here, the order changes too, as in another
 * language.
 */
function inSafari(element: Element) {
  const nodes = Array.from(element.childNodes);
  for (const node of nodes) node.remove();
  for (const node of nodes.reverse()) {
    if (node instanceof Element) inSafari(node);
    element.insertBefore(node instanceof Text ? new Text(node.data.toUpperCase()) : node, null);
  }
}

test.each([
  ['Chrome', inChrome],
  ['Firefox', inFirefox],
  ['Safari', inSafari],
])(
  'A page translated by %s still shows, moves and removes its texts as its view does',
  async (_, translate) => {
    for (const words of [
      ['total ', '$1,960.00', '*net*', ' due'],
      ['total ', '$1,960.00', '*net*', ' due today'],
      ['total ', '$0.00', '*about*', '*net*', ' due tomorrow'],
      ['$1,960.00', '*net*', 'total '],
      ['*net*', 'total '],
      ['total '],
      [],
    ]) {
      const page = document.body.appendChild(document.createElement('p'));
      const root = createRoot(page);
      const show = async (all: string[]) => {
        flushSync(() =>
          root.render(all.map((word) => (word.startsWith('*') ? <b key={word}>{word}</b> : word))),
        );
        await undefined;
      };
      await show(['total ', '$0.00', '*net*', ' due']);
      translate(page);
      await undefined;
      await show(words);
      expect(page.textContent.toLowerCase()).toBe(words.join(''));
    }
  },
);

test('An amount that Firefox dropped while translating the page reappears with its next change', async () => {
  const page = document.body.appendChild(document.createElement('p'));
  const root = createRoot(page);
  const show = async (drawn: ReactNode) => {
    flushSync(() => root.render(drawn));
    await undefined;
  };
  await show('$0.00');
  inFirefox(page);
  await undefined;
  await show([<b key="label">Amount </b>, '$196.00']);
  while (page.firstChild) page.firstChild.remove();
  await undefined;
  await show([<b key="label">Amount </b>, '$200.00']);
  expect(page.textContent).toBe('Amount $200.00');
  await show(null);
  expect(page.textContent).toBe('');
});
