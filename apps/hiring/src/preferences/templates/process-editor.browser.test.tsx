import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';

const stage = (number: number) => page.getByLabelText(`Stage ${number}`, { exact: true });
const name = page.getByLabelText('Name', { exact: true });
const save = () => button('Save').click();
const expectSaved = () =>
  expect.element(page.getByText('The hiring process is saved.')).toBeVisible();

async function openHiring() {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const book = visitor.world.book('postings', 'A10071');
  const templateCalled = (templateName: string) =>
    book.templates.find((template) => template.name === templateName);
  return { ...visitor, book, templateCalled };
}
async function openTemplates() {
  const visitor = await openHiring();
  await button('Preferences').click();
  await button(/^Hiring processes/).click();
  await expect.element(page.getByText('Shops and bakery')).toBeVisible();
  return visitor;
}

test('The stages of a hiring process can be reordered with buttons and the keyboard', async () => {
  const { templateCalled, analyticsOf } = await openTemplates();
  await button('Add hiring process').click();
  await name.fill('Nights');
  await stage(2).click();
  await userEvent.keyboard('{Enter}');
  await expect.element(stage(3)).toHaveFocus();
  await userEvent.keyboard('Interview');
  await save();
  await expect
    .element(page.getByText('Another stage has this name. Choose a different one.'))
    .toBeVisible();
  await stage(3).fill('Night shift');
  await button('Move Night shift up').click();
  await button('Move Night shift up').click();
  await expect.element(stage(1)).toHaveValue('Night shift');
  await expect.element(button('Move Night shift up')).toHaveFocus();
  (document.querySelector('li[data-name="Night shift"]') as HTMLElement).focus();
  await userEvent.keyboard('{Enter}{ArrowDown}{Enter}');
  await expect.element(stage(2)).toHaveValue('Night shift');
  await save();
  await expectSaved();
  expect(templateCalled('Nights')!.stages.map((saved) => saved.name)).toEqual([
    'New',
    'Night shift',
    'Interview',
    'Hired',
    'Not selected',
  ]);
  const selections = analyticsOf('Add Hiring Pipeline Template: Selections');
  expect(selections.filter(({ label }) => label === 'Edit Stage Order')).toMatchObject([
    { dimension34: 'Button', dimension170: 'Move Up', dimension192: '2 of 5' },
    { dimension34: 'Button', dimension170: 'Move Up', dimension192: '1 of 5' },
    { dimension34: 'Drag Control', dimension170: 'Move Down', dimension192: '2 of 5' },
  ]);
});

test('An incomplete stage action shows what is missing, and a duplicate process name is refused', async () => {
  const { book, templateCalled } = await openTemplates();
  await button('Add hiring process').click();
  await name.fill('office & Management');
  await button('Choose actions').click();
  await button('Add action').click();
  await button('Request for feedback').click();
  await page.getByLabelText('When a candidate reaches').selectOptions('Interview');
  await button('Update').click();
  await expect
    .element(page.getByText('Choose who is asked when a candidate reaches “Interview”.'))
    .toBeVisible();
  await button('Choose colleagues').click();
  const { displayText, ueid } = book.managers[3]!;
  await page.getByRole('option', { name: displayText }).click();
  await button('Apply').click();
  await button('Update').click();

  await save();
  await expect
    .element(
      page.getByText(
        'Another hiring process is called “office & Management”. Choose a different name.',
      ),
    )
    .toBeVisible();
  await name.fill('Nights');
  await save();
  await expectSaved();
  const [, interview] = templateCalled('Nights')!.stages;
  expect(interview!.actions).toMatchObject([{ type: 'REQUEST_FEEDBACK', recipients: [ueid] }]);
});

test('Deleting a stage, resetting the stages and leaving each need one confirmation', async () => {
  const { templateCalled } = await openTemplates();
  await page.getByText('Shops and bakery').click();
  await button('Delete Phone call').click();
  await expect
    .element(
      page.getByText(
        '“Phone call” and its automated actions will be removed from this hiring process.',
      ),
    )
    .toBeVisible();
  await button('Cancel').last().click();
  // The focus stays where it was for users with a keyboard.
  await expect.element(button('Delete Phone call')).toHaveFocus();
  await button('Delete Phone call').click();
  await button('Delete').last().click();
  await expect.element(stage(2)).toHaveValue('Trial shift');
  await button('Reset stages').click();
  await expect
    .element(page.getByText(/go back to what they were when you opened this/))
    .toBeVisible();
  await button('Reset stages').last().click();
  await expect.element(stage(2)).toHaveValue('Phone call');
  await expect.element(page.getByText('1 automated action').first()).toBeVisible();

  await stage(2).fill('Call');
  await button('Cancel').click();
  await expect
    .element(page.getByText(/its stages and its automated actions will be lost/))
    .toBeVisible();
  await button('Leave without saving').click();
  await expect.element(page.getByText('Office & management')).toBeVisible();
  expect(templateCalled('Shops and bakery')!.stages[1]!.name).toBe('Phone call');

  await button('Options for Office & management').click();
  await menuitem('Delete').click();
  await expect.element(page.getByText(/Jobs that already use it keep their stages/)).toBeVisible();
  await button('Delete').last().click();
  await expect
    .element(page.getByText('Office & management', { exact: true }))
    .not.toBeInTheDocument();
  expect(templateCalled('Office & management')).toBeUndefined();
});

test('The last hiring process can’t be deleted, even if a colleague has just deleted the others', async () => {
  const { book } = await openTemplates();
  await button('Options for Shops and bakery').click();
  await menuitem('Delete').click();
  // A colleague deletes all others.
  const lastTemplate = book.templates.find((template) => template.name === 'Shops and bakery')!;
  book.templates.splice(0, book.templates.length, lastTemplate);
  await button('Delete').last().click();
  await expect
    .element(page.getByText('Office & management', { exact: true }))
    .not.toBeInTheDocument();
  expect(book.templates).toHaveLength(1);
});

test('Saving a hiring process keeps a colleague’s changes to other stages', async () => {
  const { templateCalled } = await openTemplates();
  await page.getByText('Shops and bakery').click();
  await stage(2).fill('Call');
  // A colleague renames another stage.
  const template = templateCalled('Shops and bakery')!;
  template.stages = template.stages.map((saved) =>
    saved.name === 'Trial shift' ? { ...saved, name: 'Trial week' } : saved,
  );
  await save();
  await expectSaved();
  const names = templateCalled('Shops and bakery')!.stages.map((saved) => saved.name);
  expect(names).toEqual(expect.arrayContaining(['Call', 'Trial week']));
});

test('A hiring process created in the job wizard is selected there', async () => {
  const { book, analyticsOf } = await openHiring();
  await page.getByText('Bookkeeper').first().click();
  await button('Continue').click();
  await button('Add hiring process').click();
  await name.fill('Nights');
  await button('Choose actions').click();
  await button('Add action').click();
  await button('Message to the applicant').click();
  await page.getByLabelText('When a candidate reaches').selectOptions('New');
  await button('Update').click();
  await save();
  const processField = page.getByLabelText('Process to follow');
  const selectedProcess = () =>
    (processField.element() as HTMLSelectElement).selectedOptions[0]!.text;
  await expect.poll(selectedProcess).toBe('Nights');
  await button('Continue').click();
  await expect.element(page.getByRole('heading', { name: 'Job status' })).toBeVisible();
  const posting = book.postings.find(({ details }) => details.title === 'Bookkeeper')!;
  expect(posting.stages[0]!.actions).toMatchObject([
    { type: 'SEND_MESSAGE', text: expect.stringContaining('Thank you') },
  ]);
  const wizardStep = 'Hiring: Dashboard: Add Job Posting: Workflow and Managers';
  expect(analyticsOf('Add Hiring Pipeline Template: Initiate')).toMatchObject([
    {
      label: 'From Job Posting Wizard',
      dimension05: 'HIR:2033:20211227',
      dimension32: wizardStep,
    },
  ]);
  const selections = analyticsOf('Add Hiring Pipeline Template: Selections');
  expect(selections.at(-1)).toMatchObject({
    label: 'Add Actions: Apply',
    dimension05: 'HRC:2110:20220408',
    dimension32: `${wizardStep}: Add Action`,
    dimension92: wizardStep,
  });
});

test('Editing a job’s own process leaves its template unchanged and keeps stages with candidates', async () => {
  const { book, templateCalled, analyticsOf } = await openHiring();
  const posting = book.postings.find(({ details }) => details.title === 'Baker, early mornings')!;
  await button('Options for Baker, early mornings').click();
  await menuitem('Edit hiring process').click();
  await expect.element(page.getByText(/copied its stages from “Shops and bakery”/)).toBeVisible();
  await button('Delete Phone call').click();
  await button('Delete').last().click();
  await save();
  await expect.element(page.getByText(/There are candidates in “Phone call”/)).toBeVisible();
  await button('Reset stages').click();
  await button('Reset stages').last().click();
  await stage(2).fill('Call');
  await save();
  await expectSaved();
  expect(posting.stages[1]!.name).toBe('Call');
  expect(templateCalled('Shops and bakery')!.stages[1]!.name).toBe('Phone call');
  expect(analyticsOf('Edit Hiring Process Template: Initiate')).toMatchObject([
    {
      label: 'Edit Hiring Process',
      dimension93: 'Not Applicable',
      dimension107: 'Job Details',
      dimension127: 'Shops and bakery',
    },
  ]);
});
