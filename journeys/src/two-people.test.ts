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

const at = (app: string, company = 'A10071') => `/#?app=${app}&clients=${company}`;

async function atBakery(username: string, beside?: Page) {
  const page = await signedInPage(username, { path: at('PAYROLL_HTML'), sameSandboxAs: beside });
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
    const nora = await atBakery('admin');
    const other = await atBakery(username, nora);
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

interface Shared {
  user: string;
  path: string;
  /** Opens the page with the record, also after a save. */
  reach?(page: Page): Promise<void>;
  edit(page: Page): Promise<void>;
  mine: Written;
  theirs: Written;
}
type Written = readonly [label: string, value: string];

const shared: Record<string, Shared> = {
  goal: {
    user: 'supervisor',
    path: at('COMPANY_DIR_ADM'),
    async reach(page) {
      await page.getByRole('searchbox').first().fill('alvarez');
      await row(page, 'Alvarez').getByRole('button').first().click();
      await button(page, 'Goals').click();
    },
    async edit(page) {
      await button(page, 'Options for “Bake the spring menu alone”').click();
      await menuitem(page, 'Edit goal').click();
    },
    mine: ['Ends', '2030-01-31'],
    theirs: ['Description', 'With Tove'],
  },
  event: {
    user: 'admin',
    path: at('HRO_ADM'),
    async reach(page) {
      await button(page, 'Open the calendar').click();
      await page.locator(`[data-day="${addDays(today(), 2)}"]`).click();
    },
    edit: (page) =>
      button(page, /^New bread tasting/)
        .last()
        .click(),
    mine: ['Description', 'Rye and spelt'],
    theirs: ['Location', 'Main Street'],
  },
  review: {
    user: 'admin',
    path: at('HRO_ADM'),
    async reach(page) {
      await button(page, 'View all reviews').click();
      await row(page, 'Plans for spring').getByRole('button').first().click();
    },
    edit: (page) => button(page, 'Manage review').click(),
    mine: ['Title', 'Plans for spring and summer'],
    theirs: ['Description', 'What comes next'],
  },
  job: {
    user: 'group',
    path: at('COMPANY_HTML', 'A10140'),
    reach: (page) => tab(page, 'Jobs').click(),
    edit: (page) => row(page, 'Mill Creek 1, Framing').getByRole('button').first().click(),
    mine: ['Ends', '2030-01-31'],
    theirs: ['Starts', '2016-02-01'],
  },
};

test.each(Object.entries(shared))(
  'of a %s that two people change, each keeps their part; where it is the same, the second is asked',
  async (_, record) => {
    const { user, path, reach, edit, mine, theirs } = record;
    const arrive = async (beside?: Page) => {
      const page = await signedInPage(user, { path, sameSandboxAs: beside });
      await reach?.(page);
      return page;
    };
    const field = (page: Page, [label]: Written) => page.getByLabel(label, { exact: true });
    const open = async (page: Page) => {
      await edit(page);
      await field(page, mine).waitFor();
    };
    const save = async (page: Page, written: Written) => {
      await field(page, written).fill(written[1]);
      await button(page, /^Save( changes)?$/).click();
    };
    const isSaved = (page: Page) => field(page, mine).waitFor({ state: 'detached' });

    const first = await arrive();
    const second = await arrive(first);
    await open(first);
    await open(second);
    await save(first, theirs);
    await isSaved(first);
    await save(second, mine);
    await isSaved(second);

    await open(first);
    await open(second);
    for (const written of [mine, theirs])
      await expect.poll(() => field(second, written).inputValue()).toBe(written[1]);
    // Another user changes the record while it is open here.
    const other = (year: string): Written => [mine[0], mine[1].replace(/2030|and .*/, year)];
    await save(second, other('2031'));
    await isSaved(second);
    await save(first, other('2032'));
    await first.getByText('Someone else changed this while you were editing').waitFor();
    await button(first, /^Save( changes)?$/).click();
    await isSaved(first);
  },
);
