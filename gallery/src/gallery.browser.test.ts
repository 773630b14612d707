import axe from 'axe-core';
import { afterEach, describe, expect, test } from 'vitest';
import { showGallery } from './gallery';
import { isComponent, tags } from './page';

afterEach(() => {
  Object.assign(document.documentElement, { lang: 'en', dir: '' });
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
