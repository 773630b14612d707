import { inject } from '@vandrel/framework/injector';
import { LocaleService } from '@vandrel/framework/locale';
import { readTexts, tilesOn } from '@vandrel/framework/manifests';
import { expect, test } from 'vitest';
import './manifests';

test('Every dashboard tile has a title before it is loaded', async () => {
  const tiles = [
    'DASHBOARD_ADM',
    'DASHBOARD_ADMINT',
    'DASHBOARD_EMP',
    'DASHBOARD_CPA',
    'TALENT_DASHBOARD_ADM',
    'TASKS',
  ].flatMap(tilesOn);
  expect(tiles.length).toBeGreaterThan(20);
  const ids = tiles.map(([id]) => id);
  await readTexts('tiles', ids);
  const locale = inject(LocaleService);
  for (const [id, { title }] of tiles) expect(locale.has(title), id).toBe(true);
});
