import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  expectFitsWidth,
  menuitem,
  phoneSize,
  row,
  signedInPage,
  type VisitOptions,
  waitForTile,
} from './walk';

/** Opens a person in the list, and then their notes or goals. */
async function openRecord(username: string, name: RegExp, section: string, options?: VisitOptions) {
  const page = await signedInPage(username, {
    path: '/#?app=COMPANY_DIR_ADM&clients=A10071',
    ...options,
  });
  await page.getByRole('searchbox').first().fill('alvarez');
  await row(page, name)
    .or(page.getByRole('listitem').filter({ hasText: name }))
    .getByRole('button')
    .first()
    .click();
  await button(page, section).click();
  return page;
}
const note = (page: Page, title: string) =>
  page.getByRole('article').filter({ has: page.getByRole('heading', { name: title }) });
const chooseOption = async (page: Page, title: string, option: string) => {
  await button(page, `Options for “${title}”`).click();
  await menuitem(page, option).click();
};
const file = { name: 'plan.txt', mimeType: 'text/plain', buffer: Buffer.from('Rye on Monday.') };
const tile = (page: Page, name: string) => waitForTile(page.getByRole('region', { name }));

test('A supervisor shares a 1:1 note, and only that employee can read and answer it', async () => {
  const page = await openRecord('supervisor', /Alvarez/, '1:1 notes');
  await note(page, 'Early shifts').waitFor();
  await expectAccessible(page);
  await button(page, 'Add note').click();
  await page.getByLabel('Title').fill('Rye and spelt');
  await page.getByLabel('What you talked about').fill('She bakes both alone from Monday on.');
  await page.getByRole('checkbox', { name: 'Training' }).check();
  await page.getByRole('checkbox', { name: 'Share with Marisol' }).check();
  await button(page, 'Add file').click();
  await page.locator('input[type=file]').setInputFiles(file);
  await expectAccessible(page);
  await button(page, 'Add').click();
  await page.getByText('plan.txt').waitFor();

  // After an upload, the typed text is still there. The page asks before the user discards it.
  await expect.poll(() => page.getByLabel('Title').inputValue()).toBe('Rye and spelt');
  await button(page, 'Cancel').click();
  await button(page, 'Stay').click();
  await expectAccessible(page);
  await addServiceCondition(page, { address: '/hrlog-rem', refusal: 'Not today.', times: 1 });
  await button(page, 'Save').click();
  await page.getByText('Not today.').waitFor();
  await button(page, 'Save').click();
  await note(page, 'Rye and spelt').getByText('Shared with Marisol').waitFor();

  const employee = await signedInPage('employee', { sameSandboxAs: page });
  const notesTile = await tile(employee, 'My 1:1 notes');
  await notesTile.getByRole('button', { name: /^Rye and spelt/ }).click();
  const saved = employee.waitForEvent('download');
  await button(employee, 'plan.txt').click();
  expect((await saved).suggestedFilename()).toBe('plan.txt');
  await employee.getByLabel('Your reply').fill('Gladly!');
  await expectAccessible(employee);
  await button(employee, 'Send').click();
  await employee.getByRole('region', { name: 'Replies' }).getByText('Gladly!').waitFor();

  const colleague = await signedInPage('colleague', { sameSandboxAs: page });
  const notesOfColleague = await tile(colleague, 'My 1:1 notes');
  await notesOfColleague.getByRole('button', { name: 'All notes' }).click();
  await note(colleague, 'A hundred days at the counter').waitFor();
  expect(await note(colleague, 'Rye and spelt').count()).toBe(0);

  await button(page, 'Filter').click();
  await page.getByRole('dialog').getByRole('checkbox', { name: 'Training' }).last().check();
  await button(page, 'Apply').click();
  await page.getByText('2 notes').waitFor();
  await note(page, 'Rye and spelt')
    .getByRole('button', { name: /^View reply/ })
    .waitFor();
  await chooseOption(page, 'Rye and spelt', 'Delete');
  await button(page, 'Delete').last().click();
  await page.getByText('One note').waitFor();
}, 60_000);

test('1:1 notes of three employees can be printed together', async () => {
  const page = await openRecord('admin', /Alvarez/, '1:1 notes');
  await button(page, 'Print notes for several people').click();
  for (const name of ['Haas', 'Bennett']) {
    await page.getByRole('dialog').getByRole('searchbox').last().fill(name);
    await page.getByRole('checkbox', { name: new RegExp(name) }).check();
  }
  await expectAccessible(page);
  const opening = page.context().waitForEvent('page');
  await button(page, 'Print').click();
  const printout = await opening;
  for (const name of ['Marisol Alvarez', 'Luca Haas', 'Cole Bennett'])
    await printout.getByRole('heading', { name }).waitFor();
});

test('On a phone, a supervisor sets a goal, and the employee discusses and completes it', async () => {
  const page = await openRecord('supervisor', /Alvarez/, 'Goals', phoneSize);
  await button(page, 'Add goal').click();
  await page.getByLabel('Title').fill('Bake brioche');
  await page.getByLabel('Ends').fill('2020-01-01');
  await button(page, 'Save').click();
  await page.getByText('A goal can’t end before it begins.').waitFor();
  await page.getByLabel('Ends').fill('');
  await expectAccessible(page);
  await button(page, 'Save').click();
  await note(page, 'Bake brioche').waitFor();
  await expectAccessible(page);
  await expectFitsWidth(page);

  const employee = await signedInPage('employee', {
    sameSandboxAs: page,
    path: '/?lang=es',
    ...phoneSize,
  });
  const goalsTile = await tile(employee, 'Mis objetivos');
  await goalsTile.getByRole('button', { name: 'Todos los objetivos' }).click();
  await note(employee, 'Bake brioche')
    .getByRole('button', { name: /^Agregar un comentario/ })
    .click();
  await employee.getByLabel('Su comentario').fill('Con mantequilla.');
  await button(employee, 'Enviar').click();
  await employee
    .getByRole('region', { name: 'Comentarios' })
    .getByText('Con mantequilla.')
    .waitFor();
  await expectAccessible(employee);
  await button(employee, 'Cerrar').last().click();
  await button(employee, 'Opciones de “Bake brioche”').click();
  await menuitem(employee, 'Marcar como cumplido').click();
  await note(employee, 'Bake brioche')
    .getByText(/^Cumplido el/)
    .waitFor();

  await button(page, 'Back').last().click();
  await button(page, 'Goals').click();
  await note(page, 'Bake brioche')
    .getByText(/^Completed /)
    .waitFor();
  await chooseOption(page, 'Bake brioche', 'Reopen');
  await note(page, 'Bake brioche')
    .getByText(/^From /)
    .waitFor();
}, 60_000);
