import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';

/** Keeps only these fields of each record, because services may leave out all others. */
const keepOnly =
  (...names: string[]) =>
  ({ content }: { content: object }) => {
    for (const one of [content].flat() as Record<string, unknown>[])
      for (const name of Object.keys(one)) if (!names.includes(name)) delete one[name];
  };

test('A review with little data can be opened and shows its participants', async () => {
  const { alter } = await openApplication(manifest, 'HRO_PERF', 'admin', { caid: 'A10071' });
  alter('/reviews/', keepOnly('reviewId', 'title', 'weId', 'firstName', 'assessments'));
  alter('/reviewees/', keepOnly('assessmentId'));
  await button(/^Craft and care/).click();
  await expect.element(page.getByRole('heading', { name: 'Craft and care' })).toBeVisible();
  await button('Marisol').click();
  await expect
    .element(page.getByRole('dialog').getByRole('listitem').first())
    .toHaveTextContent('No one yet');
  expect(document.body.textContent).not.toContain('undefined');
});

test.each([
  ['hlAdminNoteListDrawer', '/logs', 'Early shifts'],
  ['gdGoalListDrawer', '/goals', 'Show Elio the sourdough'],
])('The drawer %s shows a record that has only a title', async (drawer, address, title) => {
  const { alter } = await openApplication(manifest, 'HRO_ADM', 'supervisor', { caid: 'A10071' });
  alter(address, keepOnly('id', 'title'));
  const incomingDrawerContext = { ssoCaid: 'A10071', weid: 'W1000' };
  void inject(DrawerManager).pushDrawer(
    `vandrel.app.humanresources.drawers.${drawer}`,
    'appDrawer',
    { incomingDrawerContext },
  );
  await expect.element(page.getByRole('heading', { name: title })).toBeVisible();
  expect(document.body.textContent).not.toMatch(/undefined|NaN|Invalid/);
});
