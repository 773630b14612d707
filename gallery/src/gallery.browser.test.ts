import { expect, test } from 'vitest';
import { showGallery } from './gallery';
import { tags } from './page';

test('Every custom element has a gallery page', () => {
  const wrappers = Object.keys(
    import.meta.glob(['../../packages/{zarnet,quon}/src/react/*.ts', '!**/*.test.ts']),
  );
  const elements = wrappers.map((file) =>
    file.replace(/.*\/(\w+)\/src\/react\/(.*)\.ts/, '$1-$2').replace('zarnet-', 'zrt-'),
  );
  expect(elements.length).toBeGreaterThan(0);
  expect(elements.filter((tag) => !tags.includes(tag))).toEqual([]);
});

test('Each example shows the markup that produces it', async () => {
  const container = document.body.appendChild(document.createElement('div'));
  await showGallery(container, 'zrt-metric', { lang: 'en', dir: 'ltr' });
  container.querySelector('summary')!.click();
  await expect
    .poll(() => container.querySelector('details pre')!.textContent)
    .toBe(
      [
        '<zrt-metric>',
        '  <span slot="caption">Gross pay</span>',
        '  $48,216.90',
        '</zrt-metric>',
      ].join('\n'),
    );
});
