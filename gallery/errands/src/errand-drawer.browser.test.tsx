import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from './manifest';

const title = page.getByLabelText('Errand', { exact: true });
const save = button('Save');
const savedMessage = page.getByText('The errand is saved.');

test('A refused save shows the reason, keeps the typed text and can be corrected', async () => {
  await openApplication(manifest, 'ERRANDS');
  await button('Confirm year-end bonuses').click();
  await expect.element(title).toHaveFocus();
  await title.fill('Check new hire forms');
  await save.click();
  await expect
    .element(page.getByText('There’s already an errand named “Check new hire forms”.'))
    .toBeVisible();
  await expect.element(title).toHaveValue('Check new hire forms');
  await title.fill('Order sugar');
  await save.click();
  await expect.element(savedMessage).toBeVisible();
  await expect.element(button('Order sugar')).toBeVisible();
  expect(inject(DrawerManager).isOpen).toBe(false);
});

test('A save that ends after its drawer has closed is confirmed and leaves the next errand untouched', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'ERRANDS');
  await button('Confirm year-end bonuses').click();
  const releaseAnswer = holdNextAnswer('/errands/');
  await save.click();

  await inject(DrawerManager).openDrawer('vandrel.app.errands.drawer.errand', 'appDrawer', {});
  await title.fill('Pay the baker today');
  releaseAnswer();
  await expect.element(savedMessage).toBeVisible();
  await expect.element(title).toHaveValue('Pay the baker today');
});

test('A new errand is created only once when the response to its save is lost', async () => {
  const { conditions } = await openApplication(manifest, 'ERRANDS');
  await button('Add errand').click();
  await title.fill('Order sugar');
  await page.getByLabelText('Due date').fill('2099-01-31');
  const nextCreation = { address: '/errands', method: 'POST', times: 1 };
  conditions.add({ ...nextCreation, body: {} });
  await save.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();

  // This time, the service creates the errand, but its response is lost.
  conditions.add({ ...nextCreation, status: 504, isDone: true });
  await save.click();
  await expect.element(savedMessage).toBeVisible();
  await expect.element(button('Order sugar')).toBeVisible();
  expect(button('Order sugar').elements()).toHaveLength(1);
});

test('Saving keeps a colleague’s change to another field, and warns if both changed the same field', async () => {
  const { world, user } = await openApplication(manifest, 'ERRANDS');
  const [storedErrand] = world.book('errands', user.clients[0]!.caid);
  const colleagueChangesNote = (note: string) => {
    storedErrand!.note = note;
  };
  await button('Confirm year-end bonuses').click();
  colleagueChangesNote('By mail');
  await title.fill('Confirm bonuses');
  await save.click();
  await expect.element(button('Confirm bonuses')).toBeVisible();
  expect(storedErrand).toMatchObject({ title: 'Confirm bonuses', note: 'By mail' });

  await button('Confirm bonuses').click();
  colleagueChangesNote('By phone');
  await page.getByLabelText('Note').fill('In person');
  await save.click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing'))
    .toBeVisible();
  expect(storedErrand!.note).toBe('By phone');
  // The note also shows the colleague's value while the user continues to type.
  await page.getByLabelText('Note').fill('In person or');
  await expect.element(page.getByText('Someone else changed this to: By phone')).toBeVisible();
  await page.getByLabelText('Note').fill('In person');
  await save.click();
  await expect.poll(() => storedErrand!.note).toBe('In person');
});

test('Saving an errand that a colleague has deleted shows a message and doesn’t recreate it', async () => {
  const { world, user } = await openApplication(manifest, 'ERRANDS');
  const storedErrands = world.book('errands', user.clients[0]!.caid);
  await button('Confirm year-end bonuses').click();
  const deletedErrand = storedErrands.shift()!;
  await title.fill('Confirm bonuses');
  await save.click();
  await expect.element(page.getByText('Someone else has deleted this errand.')).toBeVisible();
  expect(storedErrands.map(({ id }) => id)).not.toContain(deletedErrand.id);
});

test('An errand can’t be deleted while it is being saved', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'ERRANDS');
  await button('Confirm year-end bonuses').click();
  const releaseAnswer = holdNextAnswer('/errands/');
  await save.click();
  await button('Delete').click();
  await expect.element(page.getByText('Delete this errand?')).not.toBeInTheDocument();
  releaseAnswer();
  await expect.element(savedMessage).toBeVisible();
});
