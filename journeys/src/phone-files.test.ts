import { expect, test } from 'vitest';
import { openPhone } from './phone';
import { button, expectAccessible, signIn, waitForText } from './walk';

type PhoneOptions = Parameters<typeof openPhone>[1];

/**
 * Opens the app with a link to this application, and signs the user in. `press` clicks a button of
 * the portal, and `lastOpened` returns what the phone has opened last.
 */
async function openApp(
  app: string,
  username: string,
  system: 'ios' | 'android',
  options?: PhoneOptions,
) {
  const phone = await openPhone(system, {
    biometrics: 'NONE',
    link: `https://portal.tovlik.example/#?app=${app}`,
    ...options,
  });
  const press = (name: string | RegExp) => button(phone.portal, name).first().click();
  const lastOpened = async () => {
    const opened = await phone.read('openedAddresses');
    return opened.at(-1);
  };
  await press('OK');
  await signIn(phone.portal, username);
  return { phone, press, lastOpened };
}

async function openReports(system: 'ios' | 'android', options?: PhoneOptions) {
  const app = await openApp('PAYROLL_HTML&clients=A10071', 'admin', system, options);
  for (const name of [/^Start payroll/, 'Enter pay', 'Review and submit', 'Create reports'])
    await app.press(name);
  return app;
}

test('On a phone, a report opens in another app under its own name, and a failed download shows the reason', async () => {
  const { phone, press, lastOpened } = await openReports('ios');
  await press('Payroll Journal, PDF');
  await expect
    .poll(lastOpened)
    .toMatchObject({ by: 'file', name: 'Payroll Journal.pdf', type: 'application/pdf' });
  await phone.press('Done');
  await phone.addServiceCondition({ address: 'preprocreports', status: 503 });
  await press('Payroll Journal, PDF');
  await phone.portal.getByText('Check your connection, and try again.').waitFor();
  expect(await phone.portal.getByText(/browser/).count()).toBe(0);
  await expectAccessible(phone.portal);
});

test('On a phone without a PDF reader, a report opens inside the portal', async () => {
  const { phone, press } = await openReports('android', { hasNoReader: true });
  const page = phone.portal.getByRole('group', { name: 'Payroll Journal.pdf, page 1 of 1' });
  await press('Payroll Journal, PDF');
  await page.getByText('Eriksen, Tove').waitFor({ state: 'attached' });
  await phone.question.getByText(/install a PDF reader/).waitFor();
  await phone.press('OK');
  await expectAccessible(phone.portal);
  await button(phone.portal, 'Close').click();
  await page.waitFor({ state: 'detached' });
  await press('Payroll Journal, PDF');
  await page.waitFor();
});

test('A file created by the page opens on a phone, or the user learns that no app can open it', async () => {
  for (const hasApp of [true, false]) {
    const { phone, press, lastOpened } = await openApp(
      'COMPANY_HTML&clients=A10140',
      'group',
      'android',
      { missing: hasApp ? [] : ['fileOpener'] },
    );
    await phone.portal.getByRole('tab', { name: 'Jobs' }).click();
    await press('Import jobs');
    await press('Download template');
    if (hasApp)
      await expect
        .poll(lastOpened)
        .toMatchObject({ by: 'file', name: 'Template_for_Company_Job_Costing_Import.xlsx' });
    else await phone.portal.getByText(/^Your phone has no app for files of this kind/).waitFor();
  }
});

test.each(['ios', 'android'] as const)(
  'On a phone with %s, an employee chooses a photo and uploads it',
  async (system) => {
    const { phone, press } = await openApp('MY_DOCS', 'employee', system);
    await press(/^Upload .*picture/);
    const photo = {
      name: 'IMG_0412.jpg',
      mimeType: 'image/jpeg',
      buffer: Buffer.from('Marisol, smiling'),
    };
    await phone.portal.getByLabel('Files to add').setInputFiles(photo);
    await press('Upload');
    await waitForText(phone.portal, '1 document is sent.');
  },
);
