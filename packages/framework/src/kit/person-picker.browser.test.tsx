import { range } from 'es-toolkit';
import { useState } from 'react';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { draw } from '../fixtures/fixtures';
import type { ClientSelectionItem } from '../global-state/types';
import { PlaceContext } from '../place/place';
import { PersonPicker, type PickedPerson } from './person-picker';

const people: PickedPerson[] = range(30).map((at) => ({
  id: `${at}`,
  name: `Ana Ruiz ${at}`,
  detail: at % 2 ? 'Shop' : 'Bakery',
}));
const load = async () => people;

function show(View: () => React.ReactNode) {
  draw(
    <PlaceContext value={{ id: 'TIME', company: { caid: 'A' } as ClientSelectionItem }}>
      <View />
    </PlaceContext>,
  );
}
const person = (name: string) => page.getByRole('button', { name });

test('The search finds people by the text below their name, and a click chooses one', async () => {
  const onChange = vi.fn();
  show(() => <PersonPicker load={load} value={{ id: '3' }} onChange={onChange} />);
  await page.getByRole('searchbox').fill('shop');
  await expect.element(person('Ana Ruiz 2 Bakery')).not.toBeInTheDocument();
  // The attribute has to be on the button itself, because screen readers ignore attributes inside a
  // button.
  await expect.element(person('Ana Ruiz 3 Shop')).toHaveAttribute('aria-current', 'true');
  await person('Ana Ruiz 5 Shop').click();
  expect(onChange.mock.calls).toEqual([[people[5]]]);
});

test('Several people stay selected across searches, and the page can remove one', async () => {
  let chosen: readonly PickedPerson[] = [];
  let setChosen!: (people: readonly PickedPerson[]) => void;
  show(() => {
    [chosen, setChosen] = useState<readonly PickedPerson[]>([people[1]!]);
    return <PersonPicker multiple load={load} value={chosen} onChange={setChosen} />;
  });
  const ids = () => chosen.map(({ id }) => id);
  await page.getByRole('searchbox').fill('Ruiz 29');
  await person('Ana Ruiz 29').click();
  await expect.poll(ids).toEqual(['1', '29']);
  await page.getByRole('searchbox').fill('');
  await expect.element(page.getByRole('checkbox', { name: 'Ana Ruiz 1' }).first()).toBeChecked();
  setChosen([people[29]!]);
  await expect.element(page.getByText('1 selected')).toBeVisible();
  expect(ids()).toEqual(['29']);
});
