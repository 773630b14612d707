import axe from 'axe-core';
import { afterEach, describe, expect, test } from 'vitest';
import { showGallery } from './gallery';
import { tags } from './page';

/**
 * Adds the tests for the pages that match. They are split into several files, because the slowest
 * file decides how long all tests take.
 */
export function checkPages(pattern: RegExp) {
  afterEach(() => {
    Object.assign(document.documentElement, { lang: 'en', dir: '' });
  });

  describe.each(tags.filter((tag) => pattern.test(tag)))('%s', (tag) => {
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
      const problems = violations.flatMap(({ id, nodes }) =>
        nodes.map((node) => `${id}: ${node.html} ${node.failureSummary}`),
      );
      expect(problems).toEqual([]);
    });
  });
}
