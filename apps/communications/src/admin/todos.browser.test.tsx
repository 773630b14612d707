import { addDays, today } from '@vandrel/core/day';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { asChange } from '@vandrel/framework/hosted-component';
import { inject } from '@vandrel/framework/injector';
import { dates } from '@vandrel/framework/kit/dates';
import { type ComponentLifecycle, lazyScreen as pageOf } from '@vandrel/framework/manifests';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { useEffect, useState } from 'react';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';
import { InAppCommAdminViewAllTodosApp } from './person-todos';

const id = 'InAppCommAdminViewAllTodosApp';
/** Renders the application inside the same host as the portal does. */
function open(weid: string) {
  function Hosted() {
    useSubappRegistration();
    const [lifecycle] = useState<ComponentLifecycle>({});
    useEffect(
      () => void lifecycle.load?.(asChange(inject(GlobalStateService).getState()), { weid }),
      [lifecycle],
    );
    return <InAppCommAdminViewAllTodosApp lifecycle={lifecycle} />;
  }
  return openApplication(
    { ...manifest, applications: { [id]: pageOf(async () => Hosted) } },
    id,
    'admin',
    { caid: 'A10071' },
  );
}
const quicker = page.getByText('Someone else has already completed this to-do.');
const table = page.getByRole('table', { name: 'To-dos' });
const todo = (name: string) => table.getByRole('button', { name, exact: true });
const turnTo = async (number: string) => {
  await page.getByLabelText('current page').fill(number);
  await userEvent.keyboard('{Enter}');
};

test('Ten pages of to-dos load at once, and completing the last one on a page opens the previous page', async () => {
  const { requestsTo } = await open('W1007');
  const readsOf = (done: boolean) => requestsTo(`done=${done}&`);
  await expect.element(page.getByRole('heading', { name: 'To-dos (61)' })).toBeVisible();
  const rows = table.getByRole('row');
  await turnTo('10');
  await expect.poll(() => rows.elements()).toHaveLength(7);
  expect(readsOf(false)).toHaveLength(1);
  await turnTo('11');
  await expect.poll(() => rows.elements()).toHaveLength(2);
  expect(readsOf(false).at(-1)).toMatch(/offset=60&limit=60/);
  await todo('Count the till, round 13').click();
  await button('Mark as done').click();
  await expect.element(page.getByText('“Count the till, round 13” is done.')).toBeVisible();
  await expect.element(page.getByRole('heading', { name: 'To-dos (60)' })).toBeVisible();
  await expect.poll(() => rows.elements()).toHaveLength(7);
});

test('A to-do can be completed while another one is still being saved', async () => {
  const { holdNextAnswer } = await open('W1007');
  const letGo = holdNextAnswer('/done?');
  for (const name of ['Count the till, round 1', 'Clean the display, round 1']) {
    await button(`Options for ${name}`).click();
    await menuitem('Mark as done').click();
  }
  await expect.element(page.getByText('“Clean the display, round 1” is done.')).toBeVisible();
  letGo();
  await expect.element(page.getByText('“Count the till, round 1” is done.')).toBeVisible();
});

test('A double click or a lost response doesn’t claim that a colleague completed the to-do first', async () => {
  const { conditions, loseNextAnswer, holdNextAnswer } = await open('W1007');
  const letGo = holdNextAnswer('/done?');
  await todo('Count the till, round 1').click();
  await button('Mark as done').dblClick();
  letGo();
  await expect.element(page.getByText('“Count the till, round 1” is done.')).toBeVisible();

  loseNextAnswer('/done?');
  await todo('Clean the display, round 1').click();
  await button('Mark as done').click();
  await expect.element(page.getByText('“Clean the display, round 1” is done.')).toBeVisible();
  await expect.element(quicker).not.toBeInTheDocument();

  // The page then can't check whether the to-do was saved either.
  conditions.add({ address: '/todos', status: 503 });
  loseNextAnswer('/done?');
  await todo('Count the till, round 2').click();
  await button('Mark as done').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await button('Mark as done').click();
  await expect.element(page.getByText('“Count the till, round 2” is done.')).toBeVisible();
  await expect.element(quicker).not.toBeInTheDocument();

  await todo('Defrost the small freezer, round 1').click();
  await button('Mark as done').click();
  await expect.element(quicker).toBeVisible();
  await expect.element(button('Mark as done')).not.toBeInTheDocument();
  await button('OK').click();
  await expect.element(todo('Defrost the small freezer, round 1')).not.toBeInTheDocument();
});

test('Deleting a to-do that the service can’t find shows an error and keeps the to-do', async () => {
  const { conditions } = await open('W1007');
  conditions.add({ address: '/delete', status: 404 });
  await button('Options for Clean the display, round 1').click();
  await menuitem('Delete').click();
  await button('Delete').click();
  await expect.element(page.getByText('This can’t be done here')).toBeVisible();
  await button('Cancel').click();
  await expect.element(todo('Clean the display, round 1')).toBeVisible();
});

test.each([
  ['Save', 'so you can’t change it'],
  ['Delete', 'so you can’t delete it'],
])(
  'An open form can’t change a to-do completed in the meantime: %s shows “%s”',
  async (press, reason) => {
    await open('W1007');
    await button('Options for Defrost the small freezer, round 1').click();
    await menuitem('Edit').click();
    await page.getByLabelText('Description').fill('Slowly.');
    await button(press).click();
    if (press === 'Delete') await button('Delete').click();
    await expect.element(page.getByText(reason)).toBeVisible();
    await expect.element(page.getByLabelText('Description')).not.toBeInTheDocument();
  },
);

test('A new to-do is created only once after a lost response, and keeps its due date and later changes', async () => {
  const { loseNextAnswer, bodiesSentTo, world } = await open('W1002');
  const due = addDays(today(), 3);
  await button('Assign to-do').click();
  await page.getByLabelText('To-do', { exact: true }).fill('Order sugar');
  await page.getByLabelText('Due').fill(due);
  await page.getByLabelText('Email me when it’s done').click();
  loseNextAnswer('/communications/todo');
  await button('Assign').click();
  await expect.element(page.getByText('The to-do is assigned.')).toBeVisible();
  expect(bodiesSentTo('/communications/todo')[0]).toMatchObject({
    commContent: { dueDate: `${due}T17:00:00.000Z` },
    notifyOnCompletion: true,
  });
  await expect
    .element(page.getByRole('row', { name: /Order sugar/ }))
    .toHaveTextContent(dates.day(due));
  expect(todo('Order sugar').elements()).toHaveLength(1);

  const book = world.book('communications', 'A10071');
  const storedTodo = () =>
    book.todosOf('W1002').find(({ commContent }) => commContent.title === 'Order sugar');
  await button('Options for Order sugar').click();
  await menuitem('Edit').click();
  storedTodo()!.commContent.description = 'The brown one.';
  // In January, people often type last year by mistake.
  await page.getByLabelText('Due').fill(addDays(due, -360));
  await button('Save').click();
  await expect.element(page.getByLabelText('Due')).toBeInvalid();
  await page.getByLabelText('Due').fill(addDays(due, 1));
  await button('Save').click();
  await expect.element(page.getByText('The to-do is saved.')).toBeVisible();
  expect(storedTodo()).toMatchObject({
    commContent: { description: 'The brown one.', dueDate: `${addDays(due, 1)}T17:00:00.000Z` },
    notifyOnCompletion: true,
  });
});

test('A new to-do is shown right away, even if its due date puts it on another page', async () => {
  await open('W1007');
  await button('Assign to-do').click();
  await page.getByLabelText('To-do', { exact: true }).fill('Order sugar');
  await page.getByLabelText('Due').fill(addDays(today(), 900));
  await button('Assign').click();
  await expect.element(todo('Order sugar')).toBeVisible();
});
