import { addDays, today } from '@vandrel/core/day';
import type { Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  button,
  expectAccessible,
  hoursField,
  menuitem,
  openPayEntry,
  payee,
  row,
  signedInPage,
  tab,
} from './walk';

const addressOf = (app: string, company = 'A10071') => `/#?app=${app}&clients=${company}`;

async function openBakeryPayroll(username: string, sameSandboxAs?: Page) {
  const page = await signedInPage(username, { path: addressOf('PAYROLL_HTML'), sameSandboxAs });
  await openPayEntry(page);
  await hoursField(page, 'Haas').waitFor();
  return page;
}
const saveHours = async (page: Page, name: string, hours: string) => {
  await hoursField(page, name).fill(hours);
  await button(page, 'Save').click();
};

test.each([
  ['a colleague', 'cbennett'],
  ['the same person at another screen', 'admin'],
])(
  'Hours saved by %s in the meantime aren’t overwritten without a warning',
  async (_, username) => {
    const nora = await openBakeryPayroll('admin');
    const other = await openBakeryPayroll(username, nora);
    await saveHours(nora, 'Haas', '70');
    await button(nora, 'Saved').waitFor();

    // The user who saves second keeps what they typed. Their changes for other payees are saved.
    await hoursField(other, 'Dubois').fill('40');
    await saveHours(other, 'Haas', '60');
    await payee(other, 'Haas')
      .getByText('Regular, Hours: someone else saved 70.00. You have 60.00.')
      .waitFor();
    await payee(other, 'Dubois').getByText('Ready').waitFor();
    await expect.poll(() => hoursField(other, 'Haas').inputValue()).toBe('60.00');
    await expectAccessible(other);
    await button(other, 'Keep theirs').click();
    await expect.poll(() => hoursField(other, 'Haas').inputValue()).toBe('70.00');
    await button(other, 'Saved').waitFor();

    await saveHours(other, 'Haas', '65');
    await button(other, 'Saved').waitFor();
    await saveHours(nora, 'Haas', '72');
    await payee(nora, 'Haas').getByText('someone else saved 65.00').waitFor();
    await button(nora, 'Use mine').click();
    await button(nora, 'Saved').waitFor();
    await other.reload();
    await expect.poll(() => hoursField(other, 'Haas').inputValue()).toBe('72.00');
    await expect.poll(() => hoursField(other, 'Dubois').inputValue()).toBe('40.00');
  },
);

interface SharedRecord {
  username: string;
  path: string;
  /** Opens the page with the record. */
  open(page: Page): Promise<void>;
  /** Opens the form of the record. The page is already open, also after a save. */
  edit(page: Page): Promise<void>;
  /** A field that only the first user changes. */
  firstChange: Change;
  /** A field that the second user changes, and later both of them. */
  secondChange: Change;
}
interface Change {
  label: string;
  value: string;
}

const sharedRecords: Record<string, SharedRecord> = {
  goal: {
    username: 'supervisor',
    path: addressOf('COMPANY_DIR_ADM'),
    async open(page) {
      await page.getByRole('searchbox').first().fill('alvarez');
      await row(page, 'Alvarez').getByRole('button').first().click();
      await button(page, 'Goals').click();
    },
    async edit(page) {
      await button(page, 'Options for “Bake the spring menu alone”').click();
      await menuitem(page, 'Edit goal').click();
    },
    firstChange: { label: 'Description', value: 'With Tove' },
    secondChange: { label: 'Ends', value: '2030-01-31' },
  },
  event: {
    username: 'admin',
    path: addressOf('HRO_ADM'),
    async open(page) {
      await button(page, 'Open the calendar').click();
      await page.locator(`[data-day="${addDays(today(), 2)}"]`).click();
    },
    edit: (page) =>
      button(page, /^New bread tasting/)
        .last()
        .click(),
    firstChange: { label: 'Location', value: 'Main Street' },
    secondChange: { label: 'Description', value: 'Rye and spelt' },
  },
  review: {
    username: 'admin',
    path: addressOf('HRO_ADM'),
    async open(page) {
      await button(page, 'View all reviews').click();
      await row(page, 'Plans for spring').getByRole('button').first().click();
    },
    edit: (page) => button(page, 'Manage review').click(),
    firstChange: { label: 'Description', value: 'What comes next' },
    secondChange: { label: 'Title', value: 'Plans for spring and summer' },
  },
  job: {
    username: 'group',
    path: addressOf('COMPANY_HTML', 'A10140'),
    open: (page) => tab(page, 'Jobs').click(),
    edit: (page) => row(page, 'Mill Creek 1, Framing').getByRole('button').first().click(),
    firstChange: { label: 'Starts', value: '2016-02-01' },
    secondChange: { label: 'Ends', value: '2030-01-31' },
  },
};

test.each(Object.entries(sharedRecords))(
  'Two users change the same %s: different fields are both saved, and for the same field, the second user is warned',
  async (_, record) => {
    const { username, path, firstChange, secondChange } = record;
    const openPage = async (sameSandboxAs?: Page) => {
      const page = await signedInPage(username, { path, sameSandboxAs });
      await record.open(page);
      return page;
    };
    const field = (page: Page, { label }: Change) => page.getByLabel(label, { exact: true });
    const openForm = async (page: Page) => {
      await record.edit(page);
      await field(page, secondChange).waitFor();
    };
    const saveButton = (page: Page) => button(page, /^Save( changes)?$/);
    const save = async (page: Page, change: Change) => {
      await field(page, change).fill(change.value);
      await saveButton(page).click();
    };
    const waitForSave = (page: Page) => field(page, secondChange).waitFor({ state: 'detached' });

    const first = await openPage();
    const second = await openPage(first);
    await openForm(first);
    await openForm(second);
    await save(first, firstChange);
    await waitForSave(first);
    await save(second, secondChange);
    await waitForSave(second);

    await openForm(first);
    await openForm(second);
    for (const change of [firstChange, secondChange])
      await expect.poll(() => field(second, change).inputValue()).toBe(change.value);

    // Both forms are open, and both users change the same field.
    const changeWithYear = (year: string): Change => ({
      label: secondChange.label,
      value: secondChange.value.replace(/2030|and .*/, year),
    });
    await save(second, changeWithYear('2031'));
    await waitForSave(second);
    await save(first, changeWithYear('2032'));
    await first.getByText('Someone else changed this while you were editing').waitFor();
    await saveButton(first).click();
    await waitForSave(first);
  },
);
