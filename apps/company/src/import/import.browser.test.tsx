import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

const file = (name: string) => new File(['Shop,Address\r\nPier,1 Mill Lane'], name);

test('A failed upload is removed at once, an uploaded file only when the service has deleted it', async () => {
  const { conditions } = await openApplication(manifest, 'AddressImportStage', 'admin', {
    caid: 'A10071',
  });
  const picker = page.getByLabelText('Files with addresses').last();
  const remove = (name: string) => button(`Remove: ${name}`);
  conditions.add({ address: '/documents', status: 500, times: 1 });
  await userEvent.upload(picker, file('shops.csv'));
  await expect.element(page.getByText('The file couldn’t be uploaded')).toBeVisible();
  // The corrected file has the same name as the failed one.
  await userEvent.upload(picker, file('shops.csv'));
  await expect.element(button('Start import')).toBeVisible();
  await remove('shops.csv').first().click();
  await expect.element(page.getByText('The file couldn’t be uploaded')).not.toBeInTheDocument();
  conditions.add({ address: '/documents', status: 500 });
  await userEvent.upload(picker, file('others.csv'));
  await expect.element(page.getByText('The file couldn’t be uploaded')).toBeVisible();
  await remove('others.csv').click();
  await expect.element(remove('others.csv')).not.toBeInTheDocument();

  await remove('shops.csv').click();
  await button('Remove').last().click();
  await expect.element(page.getByText('Your last change wasn’t saved')).toBeVisible();
  await expect.element(remove('shops.csv')).toBeInTheDocument();
});

test('An import whose response is lost shows as running, and doesn’t ask for a retry', async () => {
  const { loseNextAnswer } = await openApplication(manifest, 'AddressImportStage', 'admin', {
    caid: 'A10071',
  });
  await userEvent.upload(page.getByLabelText('Files with addresses').last(), file('shops.csv'));
  await button('Start import').click();
  const columns = {
    Name: 'Shop',
    Street: 'Address',
    City: 'Shop',
    State: 'Shop',
    'ZIP code': 'Shop',
  };
  for (const [field, column] of Object.entries(columns))
    await page.getByLabelText(field, { exact: true }).selectOptions(column);
  loseNextAnswer('/mapping', 504);
  await button('Import').click();
  await expect.element(page.getByText('Importing …')).toBeVisible();
});

test.each([
  ['admin', 'Import history'],
  ['bookkeeper', 'Import addresses'],
])(
  'As %s, a link to the import history opens it only if the menu contains it',
  async (username, title) => {
    history.replaceState(
      null,
      '',
      '#?app=AddressImportStage&clients=A10071&route=addressImport:history',
    );
    onTestFinished(() => history.replaceState(null, '', '#'));
    await openApplication(manifest, 'AddressImportStage', username, { caid: 'A10071' });
    await expect.element(page.getByRole('heading', { name: title, level: 1 })).toBeVisible();
  },
);
