import { expect, test } from 'vitest';
import { openPhone } from './phone';
import { button, expectAccessible, signIn, waitForText } from './walk';

/** Opens the app with a link to this application, and signs the user in. */
async function at(
  app: string,
  username: string,
  system: 'ios' | 'android',
  setup?: Parameters<typeof openPhone>[1],
) {
  const one = await openPhone(system, {
    biometrics: 'NONE',
    link: `https://portal.tovlik.example/#?app=${app}`,
    ...setup,
  });
  const press = (name: string | RegExp) => button(one.portal, name).first().click();
  const opened = () => one.read('opened').then((all) => all.at(-1));
  await press('OK');
  await signIn(one.portal, username);
  return { one, press, opened };
}

async function atReports(system: 'ios' | 'android', setup?: Parameters<typeof openPhone>[1]) {
  const all = await at('PAYROLL_HTML&clients=A10071', 'admin', system, setup);
  for (const name of [/^Start payroll/, 'Enter pay', 'Review and submit', 'Create reports'])
    await all.press(name);
  return all;
}

test('On a phone, a report opens in another app under its own name, and a failed download shows the reason', async () => {
  const { one, press, opened } = await atReports('ios');
  await press('Payroll Journal, PDF');
  await expect
    .poll(opened)
    .toMatchObject({ by: 'file', name: 'Payroll Journal.pdf', type: 'application/pdf' });
  await one.press('Done');
  await one.addServiceCondition({ address: 'preprocreports', status: 503 });
  await press('Payroll Journal, PDF');
  await one.portal.getByText('Check your connection, and try again.').waitFor();
  expect(await one.portal.getByText(/browser/).count()).toBe(0);
  await expectAccessible(one.portal);
});

test('On a phone without a PDF reader, a report opens inside the portal', async () => {
  const { one, press } = await atReports('android', { hasNoReader: true });
  const page = one.portal.getByRole('group', { name: 'Payroll Journal.pdf, page 1 of 1' });
  await press('Payroll Journal, PDF');
  await page.getByText('Eriksen, Tove').waitFor({ state: 'attached' });
  await one.question.getByText(/install a PDF reader/).waitFor();
  await one.press('OK');
  await expectAccessible(one.portal);
  await button(one.portal, 'Close').click();
  await page.waitFor({ state: 'detached' });
  await press('Payroll Journal, PDF');
  await page.waitFor();
});

test('A file created by the page opens on a phone, or the user learns that no app can open it', async () => {
  const withoutApp = { missing: ['fileOpener'] };
  for (const setup of [{}, withoutApp]) {
    const { one, press, opened } = await at(
      'COMPANY_HTML&clients=A10140',
      'group',
      'android',
      setup,
    );
    await one.portal.getByRole('tab', { name: 'Jobs' }).click();
    await press('Import jobs');
    await press('Download template');
    if (setup === withoutApp)
      await one.portal.getByText(/^Your phone has no app for files of this kind/).waitFor();
    else
      await expect
        .poll(opened)
        .toMatchObject({ by: 'file', name: 'Template_for_Company_Job_Costing_Import.xlsx' });
  }
});

test.each(['ios', 'android'] as const)(
  'a photo on the phone (%s) is chosen and sent',
  async (system) => {
    const { one, press } = await at('MY_DOCS', 'employee', system);
    await press(/^Upload .*picture/);
    const photo = {
      name: 'IMG_0412.jpg',
      mimeType: 'image/jpeg',
      buffer: Buffer.from('Marisol, smiling'),
    };
    await one.portal.getByLabel('Files to add').setInputFiles(photo);
    await press('Upload');
    await waitForText(one.portal, '1 document is sent.');
  },
);
