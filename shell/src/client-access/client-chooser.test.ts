import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { expect, test } from 'vitest';
import { findAmong } from './choose-clients';
import { ClientChooserController } from './client-chooser-controller';

const [bakery, dentist, market] = ['bakery', 'dentist', 'market'].map(
  (caid) => ({ caid }) as ClientSelectionItem,
) as [any, any, any];

test('Selected companies stay visible while the user searches for others, even after being deselected', async () => {
  const find = async (input: string) =>
    [bakery, dentist, market].filter(({ caid }) => caid.startsWith(input));
  const chooser = new ClientChooserController({
    find,
    multiple: true,
    initialSelection: [bakery, market],
  });
  await chooser.search();
  expect(chooser.otherPickedClients).toEqual([]);

  chooser.input = 'dent';
  await chooser.search();
  expect(chooser.onlyMatch).toEqual(dentist);
  chooser.toggle(dentist);
  expect(chooser.onlyMatch).toBeUndefined();
  chooser.toggle(market);
  expect(chooser.foundClients).toEqual([dentist]);
  expect(chooser.otherPickedClients).toEqual([bakery, market]);
  expect(chooser.pickedClients).toEqual([bakery, dentist]);
});

test.each(['builders alder', '01405518', '0140-5518', '0140 55', 'Álder & Wren'])(
  '“%s” finds a company',
  async (input) => {
    const client = (name: string, id: string) =>
      ({ getName: () => name, getDisplayId: () => id }) as ClientSelectionItem;
    const builders = client('Alder & Wren Builders', '0140 5518');
    expect(await findAmong([client('Heron-Bay Dental', '0150 2240'), builders])(input)).toEqual([
      builders,
    ]);
  },
);
