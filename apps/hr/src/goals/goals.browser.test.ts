import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';

const caid = 'A10071';

async function openGoals(username: string, weid?: string) {
  const visitor = await openApplication(manifest, 'HRO_ADM', username, { caid });
  const incomingDrawerContext = { ssoCaid: caid, weid };
  void inject(DrawerManager).pushDrawer(
    'vandrel.app.humanresources.drawers.gdGoalListDrawer',
    'appDrawer',
    { incomingDrawerContext },
  );
  return visitor;
}
const chooseOption = async (title: string, option: string) => {
  await button(`Options for “${title}”`).click();
  await menuitem(option).click();
};

test('Employees can add goals, but edit only those they created themselves', async () => {
  await openGoals('employee');
  await button('Options for “Show Elio the sourdough”').click();
  await expect.element(menuitem('Mark as completed')).toBeVisible();
  expect(menuitem('Edit goal').query()).toBeNull();
  await menuitem('Mark as completed').click();
  await button('Add goal').click();
  await page.getByLabelText('Title').fill('Bake babka');
  await page.getByLabelText('Description').fill('x'.repeat(5001));
  await button('Save').click();
  await expect.element(page.getByText(/5000 characters. It has 5001/)).toBeVisible();
  await page.getByLabelText('Description').fill('With chocolate');
  await button('Save').click();
  await chooseOption('Bake babka', 'Edit goal');
  await expect.element(page.getByLabelText('Description')).toHaveValue('With chocolate');
});

test('Goals and comments are saved even if the response is lost', async () => {
  const { conditions, loseNextAnswer } = await openGoals('supervisor', 'W1000');
  await button('Add goal').click();
  await page.getByLabelText('Title').fill('Bake babka');
  loseNextAnswer('/goals-rem', 504);
  await button('Save').click();
  await chooseOption('Bake babka', 'Edit goal');
  await page.getByLabelText('Title').fill('Bake two babkas');
  // The goal is loaded again before it is changed, so the response to the `PUT` is lost.
  conditions.add({ address: '/goals-rem', method: 'PUT', status: 504, isDone: true, times: 1 });
  await button('Save').click();
  await button('Options for “Bake two babkas”').click();
  loseNextAnswer('/goals-rem', 504);
  await menuitem('Mark as completed').click();
  await expect.element(page.getByText('The goal is completed.')).toBeVisible();
  await button(/^Add comment.*Bake two babkas/).click();
  await page.getByLabelText('Your comment').fill('With chocolate');
  loseNextAnswer('/goals-rem', 504);
  await button('Send').click();
  await expect.element(page.getByRole('listitem').getByText('With chocolate')).toBeVisible();
});

test('A goal that may have been saved appears in the list after the user leaves its form', async () => {
  const { loseConnection } = await openGoals('supervisor', 'W1000');
  await button('Add goal').click();
  await page.getByLabelText('Title').fill('Bake babka');
  const reconnect = loseConnection('/goals-rem');
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong').last()).toBeVisible();
  reconnect();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await expect.element(page.getByRole('heading', { name: 'Bake babka' })).toBeVisible();
});

test('Deleting a goal can be retried until it succeeds', async () => {
  const { conditions } = await openGoals('supervisor', 'W1000');
  await expect.element(page.getByRole('heading', { name: 'Learn to plan shifts' })).toBeVisible();
  // Only the deletion fails. The list still loads, and shows that the goal wasn't deleted.
  conditions.add({ address: '/goals/G', status: 500, times: 4 });
  await chooseOption('Learn to plan shifts', 'Delete');
  for (const words of [
    /will be permanently deleted/,
    /try again/,
    /try again/,
    /try again/,
    /come back later/,
  ]) {
    await expect.element(page.getByText(words)).toBeVisible();
    await button('Delete').last().click();
  }
  await expect.element(page.getByText('The goal is deleted.')).toBeVisible();
  await expect
    .element(page.getByRole('heading', { name: 'Learn to plan shifts' }))
    .not.toBeInTheDocument();
});

test.each([
  ['is gone if the response was lost', { status: 504, isDone: true }, 'The goal is deleted.'],
  [
    'may still be there if the response was empty',
    { body: {} },
    'It may still be there. Please try again.',
  ],
])('After deletion, a goal %s', async (_case, answer, words) => {
  const { conditions } = await openGoals('supervisor', 'W1000');
  await chooseOption('Learn to plan shifts', 'Delete');
  conditions.add({ address: '/goals/G', ...answer, times: 1 });
  await button('Delete').last().click();
  await expect.element(page.getByText(words)).toBeVisible();
});
