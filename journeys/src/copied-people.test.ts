import { expect, test } from 'vitest';
import {
  button,
  chooseCompany,
  expectAccessible,
  heading,
  openFromNavigation,
  setServiceTime,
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
  const choosePerson = (name: string) =>
    page.getByRole('checkbox', { name: `Select ${name}`, exact: true }).check();
  const nameEndings = ['bourne', 'by', 'combe', 'don', 'field', 'ford', 'ham', 'ley', 'man'];
  const newPeople = nameEndings.map((ending) => `Lang${ending}, Keiko`);
  // Linh already works in both companies.
  await page.getByRole('searchbox').fill('30101');
  await choosePerson('Nguyen, Linh');
  await page.getByRole('searchbox').fill('Keiko');
  for (const name of newPeople) await choosePerson(name);
  await expectAccessible(page);
  await button(page, 'Use these people').click();
  await heading(page, 'Copy people from Larkspur Markets').waitFor();
  await page.getByText('People (10)').waitFor();
  await expectAccessible(page);
  await button(page, 'Copy').click();
  await page.getByText('already work in the other company: Linh Nguyen.').waitFor();
  await button(page, 'Copy them, too').click();
  const progress = (name: string) => page.getByRole('listitem').filter({ hasText: name });
  await progress(newPeople.at(-1)!).getByText('Pending').waitFor();

  await openFromNavigation(page, 'Tasks');
  await heading(page, 'Tasks').waitFor();
  await openFromNavigation(page, 'People');
  await button(page, 'Copy to another company').click();
  await button(page, /^Larkspur Markets to Larkspur Hazard.*In progress/).click();
  await progress(newPeople.at(-1)!).getByText('Pending').waitFor();
  const oneMinuteLater = new Date(Date.now() + 60_000);
  await setServiceTime(page, oneMinuteLater);
  // The page refreshes the progress itself.
  await progress(newPeople.at(-1)!).getByText('Done').waitFor({ timeout: 20_000 });
  await expectAccessible(page);
  await expect.poll(() => page.getByRole('listitem').filter({ hasText: 'Done' }).count()).toBe(10);

  await chooseCompany(page, 'Larkspur Hazard');
  await openFromNavigation(page, 'People');
  for (const name of newPeople) await button(page, name).waitFor();
});
