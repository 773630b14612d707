import { timeAccount } from '@vandrel/time/account';
import { signIn } from '@vandrel/time/for-tests';
import { expect, test } from 'vitest';
import { newDraft } from './layout-draft';
import { Layouts } from './layouts';
import { standardLayoutId } from './pay-categories';

test('A new layout with a lost response is saved once, with the latest changes', async () => {
  const { company, conditions, loseNextAnswer } = signIn('admin');
  const layouts = new Layouts(timeAccount(company));
  await layouts.load();
  const countBefore = layouts.allLayouts.length;
  const newLayoutSave = layouts.newLayoutSave();
  loseNextAnswer('UPSERT_CUSTOM_LAYOUT', 504);
  conditions.add({ address: 'GET_CUSTOM_LAYOUTS', status: 504, times: 1 });
  await expect(layouts.add({ ...newDraft, name: 'Friday' }, newLayoutSave)).rejects.toThrow();
  await layouts.add({ ...newDraft, name: 'Fridays ' }, newLayoutSave);
  expect(layouts.allLayouts).toHaveLength(countBefore + 1);
  expect(layouts.allLayouts.find(({ id }) => id === layouts.currentId)?.name).toBe('Fridays');
});

test('A deleted layout is no longer in use, even if the response is lost', async () => {
  const { company, loseNextAnswer } = signIn('admin');
  const layouts = new Layouts(timeAccount(company));
  await layouts.load();
  await layouts.add({ ...newDraft, name: 'Friday' }, layouts.newLayoutSave());
  loseNextAnswer('DELETE_CUSTOM_LAYOUT', 504);
  await layouts.remove(layouts.currentId);
  expect(layouts.currentId).toBe(standardLayoutId);
});
