import { draw } from '@vandrel/framework/fixtures';
import { inject } from '@vandrel/framework/injector';
import { addManifests, lazyScreen } from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { ListPanelManager } from '@vandrel/framework/panels';
import { expect, test, vi } from 'vitest';
import { QelHeaderIcons } from './header-icons';

addManifests({
  listPanels: {
    PEOPLE: lazyScreen(async () => () => null),
    OTHERS: lazyScreen(async () => () => null),
  },
});

test('The header shows each configured icon once, and each icon follows its own panel', async () => {
  fillRegistry({
    headerIcons: [
      { id: 'people', panelId: 'PEOPLE', name: 'Employees' },
      { id: 'people', panelId: 'OTHERS', name: 'Twin' },
      { id: 'others', panelId: 'OTHERS', name: 'Others' },
      { id: 'gone', panelId: 'GONE' },
      { id: 'unknownPiece' },
    ] as never,
  });
  const root = draw(<QelHeaderIcons globalFrame={{} as never} />);
  const buttons = () => [...document.querySelectorAll('button')];
  const pressed = () => buttons().map((button) => [button.textContent, button.ariaPressed]);
  await expect.poll(buttons).toHaveLength(2);

  const panels = inject(ListPanelManager);
  const opening = vi.spyOn(panels, 'toggleListPanel').mockReturnValue(new Promise(() => undefined));
  buttons()[0]!.click();
  expect(opening).toHaveBeenCalledWith('PEOPLE');
  // The button changes before the panel has loaded.
  await expect
    .poll(() => pressed())
    .toEqual([
      ['Employees', 'true'],
      ['Others', 'false'],
    ]);
  void panels.openListPanel('OTHERS').catch(() => undefined);
  await expect
    .poll(() => pressed())
    .toEqual([
      ['Employees', 'true'],
      ['Others', 'true'],
    ]);
  void panels.openListPanel('PEOPLE').catch(() => undefined);
  await expect
    .poll(() => pressed())
    .toEqual([
      ['Employees', 'true'],
      ['Others', 'false'],
    ]);
  await panels.closeListPanel();
  await expect
    .poll(() => pressed())
    .toEqual([
      ['Employees', 'false'],
      ['Others', 'false'],
    ]);
  root.unmount();
});
