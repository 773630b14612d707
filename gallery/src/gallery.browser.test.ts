import axe from 'axe-core';
import { afterEach, describe, expect, test, vi } from 'vitest';
import { showGallery } from './gallery';
import { isComponent, tags } from './page';

afterEach(() => {
  Object.assign(document.documentElement, { lang: 'en', dir: '' });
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
    if (isComponent(tag)) expect(container.querySelector('gallery-component > *')).not.toBeNull();
    else expect(container.querySelector(`.gallery-stage ${tag}`)).toBeInstanceOf(customElements.get(tag));
    await document.fonts.ready;
    const { violations } = await axe.run(document, { resultTypes: ['violations'] });
    expect(violations.flatMap(({ id, nodes }) => nodes.map((node) => `${id}: ${node.html} ${node.failureSummary}`))).toEqual([]);
  });
});
