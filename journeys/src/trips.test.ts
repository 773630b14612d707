import { expect, test } from 'vitest';
import { enabledButton, expectAccessible, phoneSize, signIn, visitorPage } from './walk';

const bakery = { latitude: 39.957, longitude: -82.999 };
const mill = { latitude: 40.099, longitude: -83.114 };

test('A trip is measured by phone despite a reload and a lost connection, and appears on the time card', async () => {
  const page = await visitorPage({
    ...phoneSize,
    userAgent:
      'Mozilla/5.0 (Linux; Android 15) AppleWebKit/537.36 (KHTML, like Gecko) Chrome/140.0 Mobile Safari/537.36',
    hasTouch: true,
    geolocation: bakery,
  });
  const phone = page.context();
  const tap = (name: string) => enabledButton(page, name).tap();
  const drawer = page.getByRole('dialog');
  await signIn(page, 'employee');

  await tap('Start trip');
  await page.getByText('Location is off').waitFor();
  await expectAccessible(page);
  await phone.grantPermissions(['geolocation']);
  await tap('Start trip');
  await enabledButton(page, 'Add stop').waitFor();
  await page.reload();

  await enabledButton(page, 'Add stop').waitFor();
  await phone.setGeolocation(mill);
  await phone.setOffline(true);
  await tap('Add stop');
  await page.getByText('This place isn’t saved yet').waitFor();
  await phone.setGeolocation(bakery);
  await phone.setOffline(false);
  await page.getByText('15.01').waitFor();
  await expectAccessible(page);

  await tap('End trip');
  await drawer.getByText('30.02 miles').waitFor();
  await expectAccessible(page);
  await tap('Edit');
  await page.getByRole('textbox', { name: 'Stop 1' }).fill('miller');
  await page.getByRole('option', { name: '9 Miller’s Court' }).tap();
  await expectAccessible(page);
  await tap('Save');
  await drawer.getByText('31.84 miles').waitFor();
  await page.getByLabel('Note').fill('Flour');
  // A second tap at the same place would count as a double tap on "Save", so Enter is used.
  await enabledButton(page, 'Submit').press('Enter');
  await enabledButton(page, 'Start new trip').waitFor();

  await page.goto('/#?app=TAHTML_EMP');
  const card = page.getByRole('region', { name: 'Time card' });
  await card.getByText('$23.08').waitFor();
  expect(await card.getByText('Pay adjustments').count()).toBeGreaterThan(0);
});
