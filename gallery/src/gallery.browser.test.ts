import axe from 'axe-core';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { showGallery } from './gallery';
import { tags } from './page';

afterEach(() => {
  Object.assign(document.documentElement, { lang: 'en', dir: '' });
});

test('every element has a page', () => {
  const wrappers = Object.keys(import.meta.glob(['../../packages/{zarnet,quon}/src/react/*.ts', '!**/*.test.ts']));
  const elements = wrappers.map((file) => file.replace(/.*\/(\w+)\/src\/react\/(.*)\.ts/, '$1-$2').replace('zarnet-', 'zrt-'));
  expect(elements.length).toBeGreaterThan(0);
  expect(elements.filter((tag) => !tags.includes(tag))).toEqual([]);
});

test('a state comes with the markup that a page writes for it', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  await showGallery(container, 'zrt-metric', { lang: 'en', dir: 'ltr' });
  container.querySelector('summary')!.click();
  await vi.waitFor(() =>
    expect(container.querySelector('details pre')!.textContent).toBe(
      ['<zrt-metric>', '  <span slot="caption">Gross pay</span>', '  $48,216.90', '</zrt-metric>'].join('\n'),
    ),
  );
});

describe.each(tags)('%s', (tag) => {
  test.each([
    { lang: 'en', dir: 'ltr' },
    { lang: 'es', dir: 'rtl' },
  ] as const)('can be read and operated by everybody in $lang, $dir', async (settings) => {
    const container = document.body.appendChild(document.createElement('div'));
    await showGallery(container, tag, settings);
    const element = customElements.get(tag);
    if (element) expect(container.querySelector(`.gallery-stage ${tag}`)).toBeInstanceOf(element);
    else expect(container.querySelector('gallery-component > *')).not.toBeNull();
    await document.fonts.ready;
    const { violations } = await axe.run(document, { resultTypes: ['violations'] });
    expect(violations.flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.html} ${node.failureSummary}`))).toEqual([]);
  });
});
