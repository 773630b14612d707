import type { Locator, Page } from 'playwright-core';
import { expect, test } from 'vitest';
import {
  addServiceCondition,
  button,
  expectAccessible,
  hoursField,
  payee,
  signedInPage,
  startPayroll,
  type VisitOptions,
} from './walk';

const hoursFields = (page: Page) => page.getByLabel('Regular: Hours');

/** Opens the next payroll of a company. */
async function openNextPayroll(company: string, options: VisitOptions = {}) {
  const page = await signedInPage('admin', {
    path: `/#?app=PAYROLL_HTML&clients=${company}`,
    ...options,
  });
  await startPayroll(page);
  return page;
}

/** True if a click on the middle of the field reaches it, so that nothing covers it. */
const canBeClicked = (field: Locator) =>
  field.evaluate((element) => {
    const { left, top, width, height } = element.getBoundingClientRect();
    return document.elementFromPoint(left + width / 2, top + height / 2) === element;
  });

test('A notice that appears while the user types doesn’t interrupt the typing', async () => {
  const page = await openNextPayroll('A10088');
  await addServiceCondition(page, { address: 'onsiteprintflags', delay: 500 });
  await button(page, 'Enter pay').click();

  await hoursFields(page).first().click();
  const count = Math.min(6, await hoursFields(page).count());
  for (let index = 0; index < count; index += 1) await page.keyboard.type('40.25\n', { delay: 60 });
  const typed = await hoursFields(page).evaluateAll((fields) =>
    fields.map((field) => (field as HTMLInputElement).value),
  );
  expect(typed.slice(0, count)).toEqual(Array(count).fill('40.25'));

  await page.getByText(/^We’ll print the .* checks\. To print one yourself, /).waitFor();
  await button(page, 'Review and submit').click();
  await button(page, 'Save and continue').click();
  await button(page, 'Submit payroll').waitFor();
});

test.each([1440, 390])(
  'At %i pixels, typing into a bonus field after clicking or tapping it replaces the amount',
  async (width) => {
    const page = await openNextPayroll('A10071', {
      viewport: { width, height: 844 },
      hasTouch: width < 960,
    });
    await page.getByText('Enter everything myself').click();
    await button(page, 'Enter pay').click();
    const alvarez = payee(page, 'Alvarez');
    const isNarrow = width < 960;
    const openEarnings = isNarrow ? alvarez.getByRole('button') : button(page, 'All earnings');
    await openEarnings.first().click();
    const bonus = alvarez.getByLabel('Bonus: Amount');
    for (const figure of ['250', '300']) {
      // Clicks at the left end of the field. Its number is at the right end.
      const position = { x: 4, y: 10 };
      await (isNarrow ? bonus.tap({ position }) : bonus.click({ position }));
      await page.keyboard.type(figure);
      await page.keyboard.press('Tab');
      await expect.poll(() => bonus.inputValue()).toBe(`${figure}.00`);
    }
  },
);

test.each([1440, 390])(
  'At %i pixels, unsaved pay is saved before the review opens, and refused pay keeps the user on the page',
  async (width) => {
    const page = await openNextPayroll('A10071', {
      viewport: { width, height: 844 },
      hasTouch: width < 960,
    });
    await page.getByText('Enter everything myself').click();
    await button(page, 'Enter pay').click();
    const enter = async (name: string, hours: string) => {
      if (width < 960) await payee(page, name).getByRole('button').first().click();
      await hoursField(page, name).fill(hours);
    };
    const names = ['Alvarez', 'Chowdhury', 'Dubois', 'Grant', 'Haas'];
    for (const name of names) await enter(name, '400');
    await page.locator('#appContainer').evaluate((scroller) => scroller.scrollTo({ top: 0 }));
    const saves: string[] = [];
    page.on('request', (request) => request.url().includes('/save?') && saves.push(request.url()));
    await addServiceCondition(page, { address: '/save', delay: 400 });

    await button(page, 'Review and submit').dblclick();
    await page.getByText('Pay for 5 payees isn’t saved.').waitFor();
    await expectAccessible(page);
    await button(page, 'Save and continue').dblclick();
    await page.getByText('Pay for 5 payees wasn’t saved').waitFor();
    const wrongHours = hoursField(page, 'Alvarez');
    await expect
      .poll(() => wrongHours.evaluate((field) => field === document.activeElement))
      .toBe(true);
    await expect.poll(() => canBeClicked(wrongHours)).toBe(true);
    expect(saves.length).toBe(1);

    for (const name of names) {
      if (name === 'Alvarez') await wrongHours.fill('80');
      else await enter(name, '80');
    }
    await button(page, 'Review and submit').click();
    await button(page, 'Save and continue').click();
    await button(page, 'Submit payroll').waitFor();
    expect(saves.length).toBe(2);
  },
);
