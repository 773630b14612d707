import { flushSync } from 'react-dom';
import { createRoot } from 'react-dom/client';
import { expect, test } from 'vitest';
import { followTranslators } from './translated-texts';

/** As browsers do: each text goes, and an element with its translation stays in its place. */
async function translate(element: Element) {
  const walker = document.createTreeWalker(element, NodeFilter.SHOW_TEXT);
  const texts: Text[] = [];
  while (walker.nextNode()) texts.push(walker.currentNode as Text);
  for (const text of texts) {
    const font = Object.assign(document.createElement('font'), { textContent: text.data.toUpperCase() });
    text.before(font);
    text.remove();
  }
  await undefined;
}

test('what is shown follows its view after a translator has been there, and so do the order and the end of it', async () => {
  followTranslators();
  const page = document.body.appendChild(document.createElement('p'));
  const root = createRoot(page);
  const show = async (...words: string[]) => {
    const drawn = words.map((word) => (word.startsWith('$') ? word : <b key={word}>{word}</b>));
    flushSync(() => root.render(drawn));
    await undefined;
    return page.textContent;
  };
  await show('Total ', '$0.00');
  await translate(page);
  expect(await show('Total ', '$1,960.00')).toBe('TOTAL $1,960.00');
  await translate(page);
  expect(await show('Total ', 'about ', '$1,960.00')).toBe('TOTAL about $1,960.00');
  await translate(page);
  expect(await show('$1,960.00', 'Total ')).toBe('$1,960.00TOTAL ');
});
