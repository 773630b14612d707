import { recordOf } from '@vandrel/framework/answers';
import { openDrawer } from '@vandrel/framework/drawers';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { kebabCase } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';

async function open() {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  openDrawer('vandrel.app.candidatemanagement.drawers.jobPortal', { caid: 'A10071' });
  await expect.element(page.getByLabelText('Company name')).toBeVisible();
  return visitor;
}

async function drawLogo(): Promise<Blob> {
  const canvas = new OffscreenCanvas(300, 100);
  canvas.getContext('2d')!.fillRect(0, 0, 100, 100);
  return canvas.convertToBlob();
}

test('An image that is too large or of the wrong type isn’t uploaded, and a valid one appears at once', async () => {
  const { loseNextAnswer, requestsTo, analyticsOf } = await open();
  await button('Upload logo').click();
  const input = page.getByLabelText('Logo', { exact: true }).last();
  const logo = await drawLogo();
  await input.upload(
    new File([logo, new Uint8Array(6_000_000)], 'large.png', { type: 'image/png' }),
  );
  await expect.element(page.getByText('The file is larger than')).toBeVisible();
  await input.upload(new File(['GIF89a'], 'moving.gif', { type: 'image/gif' }));
  await expect.element(page.getByText('This type of file cannot be used here')).toBeVisible();
  await expect.element(button('Upload')).toBeDisabled();
  expect(requestsTo('/image/LOGO')).toEqual([]);
  expect(analyticsOf('Add Image: Error Displayed')).toHaveLength(2);

  await input.upload(new File([logo], 'logo.png', { type: 'image/png' }));
  // The image is saved, but the response is lost.
  loseNextAnswer('/image/LOGO', 500);
  await button('Upload').click();
  await expect.element(page.getByRole('img', { name: 'Logo' })).toBeVisible();
  expect(analyticsOf('Add Image: Upload')).toMatchObject([
    {
      dimension33: 'Success',
      dimension74: 'PNG',
      dimension121: `${Math.ceil(logo.size / 1024)} KB`,
    },
  ]);
  // The images are already saved, so the page must not ask about unsaved changes.
  await button('Cancel').click();
  await expect.element(page.getByRole('img', { name: 'Juniper & Finch Bakery' })).toBeVisible();
  expect(analyticsOf('Customize Job Portal: Cancel')).toMatchObject([
    { dimension198: 'Logo: Yes, Color: No, Picture: No' },
  ]);
});

test('A URL that another company uses is refused, and a colleague’s other changes are kept', async () => {
  const { analyticsOf, world } = await open();
  const address = page.getByLabelText('Address of the page');
  await address.fill(kebabCase(world.company('A10120')!.name));
  await button('Save').click();
  await expect
    .element(page.getByText('Another company uses this address. Choose a different one.'))
    .toBeVisible();
  await address.fill('juniper');
  await page.getByLabelText('Color', { exact: true }).fill('#0A7D5B');

  // A colleague changes the company's name in the meantime.
  const portalAddress = '/canman-rem/account/A10071/jobPortal';
  await fetch(portalAddress, {
    method: 'PUT',
    body: JSON.stringify({ companyName: 'Juniper', urlName: 'juniper-finch-bakery' }),
  });
  await button('Save').click();
  await expect.element(page.getByText('The job portal is saved.')).toBeVisible();
  const response = await fetch(portalAddress);
  expect(recordOf(await response.json())).toMatchObject({
    companyName: 'Juniper',
    urlName: 'juniper',
    color: '#0A7D5B',
  });
  expect(analyticsOf('Edit Job Posting Preferences: Save')).toMatchObject([
    { dimension33: 'Fail', dimension62: 'Url Name' },
    { dimension33: 'Success', dimension62: 'Url Name, Color' },
  ]);
});
