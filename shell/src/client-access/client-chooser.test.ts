import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { expect, test } from 'vitest';
import { ClientChooserController } from './client-chooser-controller';

const [bakery, dentist, market] = ['bakery', 'dentist', 'market'].map((caid) => ({ caid }) as ClientSelectionItem) as [any, any, any];

test('companies picked earlier stay in sight while others are searched for, also once they are not picked anymore', async () => {
  const find = async (input: string) => [bakery, dentist, market].filter(({ caid }) => caid.startsWith(input));
  const chooser = new ClientChooserController({ find, several: true, present: [bakery, market] });
  await chooser.search();
  expect(chooser.alsoPicked).toEqual([]);

  chooser.input = 'dent';
  await chooser.search();
  chooser.pick(dentist);
  chooser.pick(market);
  expect([chooser.found, chooser.alsoPicked, chooser.picked]).toEqual([[dentist], [bakery, market], [bakery, dentist]]);
});
