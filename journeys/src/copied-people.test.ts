import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  heading,
  openFromNavigation,
  signedInPage,
} from './walk';

test('Ten people are copied to a sister company in the background, with a confirmation for those already there', async () => {
  const page = await signedInPage('group', { path: '/#?app=COMPANY_DIR_ADM&clients=A10120' });
  await button(page, 'Copy to another company').click();
  await expectAccessible(page);
  await button(page, 'Copy people').click();
  await page.getByLabel(/^Company/).selectOption('Larkspur Hazard (0128 3324)');
  await button(page, 'Choose people').click();
  await page.getByText('There are too many people to list').waitFor();
  const choose = async (sought: string, names: readonly string[]) => {
    await page.getByRole('searchbox').fill(sought);
    for (const name of names)
      await page.getByRole('checkbox', { name: `Select ${name}`, exact: true }).check();
  };
  const newcomers = ['bourne', 'by', 'combe', 'don', 'field', 'ford', 'ham', 'ley', 'man'].map(
    (end) => `Lang${end}, Keiko`,
  );
  // She already works in both companies.
  await choose('30101', ['Nguyen, Linh']);
  await choose('Keiko', newcomers);
  await expectAccessible(page);
  await button(page, 'Use these people').click();
  await heading(page, 'Copy people from Larkspur Markets').waitFor();
  await page.getByText('People (10)').waitFor();
  await expectAccessible(page);
  await button(page, 'Copy').click();
  await page.getByText('already work in the other company: Linh Nguyen.').waitFor();
  await button(page, 'Copy them, too').click();
  const progress = (name: string) => page.getByRole('listitem').filter({ hasText: name });
  await progress(newcomers.at(-1)!).getByText('Pending').waitFor();

  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await openFromNavigation(page, 'People');
  await button(page, 'Copy to another company').click();
  await button(page, /^Larkspur Markets to Larkspur Hazard.*In progress/).click();
  await progress(newcomers.at(-1)!).getByText('Pending').waitFor();
  await page.request.post('/sandbox/clock', {
    data: { now: new Date(Date.now() + 60_000).toISOString() },
  });
  // The page refreshes the progress itself.
  await progress(newcomers.at(-1)!).getByText('Done').waitFor({ timeout: 20_000 });
  await expectAccessible(page);
  await expect.poll(() => page.getByRole('listitem').filter({ hasText: 'Done' }).count()).toBe(10);

  await chooseCompany(page, 'Larkspur Hazard');
  await openFromNavigation(page, 'People');
  for (const name of newcomers) await button(page, name).waitFor();
});
