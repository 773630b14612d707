import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';

const stage = (number: number) => page.getByLabelText(`Stage ${number}`, { exact: true });
const name = page.getByLabelText('Name', { exact: true });
const save = () => button('Save').click();
const saved = () => expect.element(page.getByText('The hiring process is saved.')).toBeVisible();

async function openHiring() {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const book = visitor.world.book('postings', 'A10071');
  const templateOf = (wanted: string) => book.templates.filter((one) => one.name === wanted);
  /** Returns the label and the given dimensions of each record with this action. */
  const told = (action: string, ...keys: string[]) =>
    visitor
      .analyticsOf(action)
      .map((record) => [record['label'], ...keys.map((key) => record[`dimension${key}`])]);
  return { ...visitor, book, templateOf, told };
}
async function openTemplates() {
  const visitor = await openHiring();
  await button('Preferences').click();
  await button(/^Hiring processes/).click();
  await expect.element(page.getByText('Shops and bakery')).toBeVisible();
  return visitor;
}

test('The stages of a hiring process can be reordered with buttons and the keyboard', async () => {
  const { templateOf, told } = await openTemplates();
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
  await saved();
  expect(templateOf('Nights')[0]!.stages.map((one) => one.name)).toEqual([
    'New',
    'Night shift',
    'Interview',
    'Hired',
    'Not selected',
  ]);
  expect(
    told('Add Hiring Pipeline Template: Selections', '34', '170', '192').filter(
      ([label]) => label === 'Edit Stage Order',
    ),
  ).toEqual([
    ['Edit Stage Order', 'Button', 'Move Up', '2 of 5'],
    ['Edit Stage Order', 'Button', 'Move Up', '1 of 5'],
    ['Edit Stage Order', 'Drag Control', 'Move Down', '2 of 5'],
  ]);
});

test('An incomplete stage action shows what is missing, and a duplicate process name is refused', async () => {
  const { book, templateOf } = await openTemplates();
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
  await saved();
  const [, interview] = templateOf('Nights')[0]!.stages;
  expect(interview!.actions).toMatchObject([{ type: 'REQUEST_FEEDBACK', recipients: [ueid] }]);
});

test('Deleting a stage, resetting the stages and leaving each need one confirmation', async () => {
  const { templateOf } = await openTemplates();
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
  expect(templateOf('Shops and bakery')[0]!.stages[1]!.name).toBe('Phone call');

  await button('Options for Office & management').click();
  await menuitem('Delete').click();
  await expect.element(page.getByText(/Jobs that already use it keep their stages/)).toBeVisible();
  await button('Delete').last().click();
  await expect
    .element(page.getByText('Office & management', { exact: true }))
    .not.toBeInTheDocument();
  expect(templateOf('Office & management')).toEqual([]);
});

test('The last hiring process can’t be deleted, even if a colleague has just deleted the others', async () => {
  const { book } = await openTemplates();
  await button('Options for Shops and bakery').click();
  await menuitem('Delete').click();
  book.templates.splice(
    0,
    book.templates.length,
    ...book.templates.filter(({ name: called }) => called === 'Shops and bakery'),
  );
  await button('Delete').last().click();
  await expect
    .element(page.getByText('Office & management', { exact: true }))
    .not.toBeInTheDocument();
  expect(book.templates).toHaveLength(1);
});

test('Saving a hiring process keeps a colleague’s changes to other stages', async () => {
  const { templateOf } = await openTemplates();
  await page.getByText('Shops and bakery').click();
  await stage(2).fill('Call');
  const [template] = templateOf('Shops and bakery');
  template!.stages = template!.stages.map((one) =>
    one.name === 'Trial shift' ? { ...one, name: 'Trial week' } : one,
  );
  await save();
  await saved();
  const names = templateOf('Shops and bakery')[0]!.stages.map((one) => one.name);
  expect(names).toEqual(expect.arrayContaining(['Call', 'Trial week']));
});

test('A hiring process created in the job wizard is selected there', async () => {
  const { book, told } = await openHiring();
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
  const chosen = page.getByLabelText('Process to follow');
  await expect
    .poll(() => (chosen.element() as HTMLSelectElement).selectedOptions[0]!.text)
    .toBe('Nights');
  await button('Continue').click();
  await expect.element(page.getByRole('heading', { name: 'Job status' })).toBeVisible();
  const posting = book.postings.find(({ details }) => details.title === 'Bookkeeper')!;
  expect(posting.stages[0]!.actions).toMatchObject([
    { type: 'SEND_MESSAGE', text: expect.stringContaining('Thank you') },
  ]);
  const step = 'Hiring: Dashboard: Add Job Posting: Workflow and Managers';
  expect(told('Add Hiring Pipeline Template: Initiate', '05', '32')).toEqual([
    ['From Job Posting Wizard', 'HIR:2033:20211227', step],
  ]);
  expect(told('Add Hiring Pipeline Template: Selections', '05', '32', '92').slice(-1)).toEqual([
    ['Add Actions: Apply', 'HRC:2110:20220408', `${step}: Add Action`, step],
  ]);
});

test('Editing a job’s own process leaves its template unchanged and keeps stages with candidates', async () => {
  const { book, templateOf, told } = await openHiring();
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
  await saved();
  expect(posting.stages[1]!.name).toBe('Call');
  expect(templateOf('Shops and bakery')[0]!.stages[1]!.name).toBe('Phone call');
  expect(told('Edit Hiring Process Template: Initiate', '93', '107', '127')).toEqual([
    ['Edit Hiring Process', 'Not Applicable', 'Job Details', 'Shops and bakery'],
  ]);
});
