import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../manifest';

const upload = (name: string) =>
  userEvent.upload(page.getByLabelText('Choose the file'), new File(['1'], name));

test('A document with a virus is refused until it is replaced, and then shows as under review', async () => {
  const { loseNextAnswer, bodiesSentTo } = await openApplication(manifest, 'PcdcTestApp', 'owner');
  await button('Start').first().click();
  await upload('infected.pdf');
  for (let time = 1; time <= 2; time += 1) {
    await button('Send').click();
    await expect.poll(() => bodiesSentTo('/files')).toHaveLength(time);
    await expect.element(page.getByText(/virus/)).toBeVisible();
  }
  await upload('policy.pdf');
  await expect.element(page.getByText(/virus/)).not.toBeInTheDocument();
  loseNextAnswer('/files', 500);
  await button('Send').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Send').click();
  await expect.element(page.getByText('Under Vandrel review')).toBeVisible();
  await expect.element(page.getByText('Sent: policy.pdf', { exact: true })).toBeVisible();
  await button('Revisit').first().click();
  await upload('policy.pdf');
  await button('Send').click();
  await expect
    .element(page.getByText('Sent: policy.pdf, policy 2.pdf', { exact: true }))
    .toBeVisible();
});

test('The user can’t continue without an answer, and finds it again after going back', async () => {
  await openApplication(manifest, 'PcdcTestApp', 'owner');
  await expect.element(button('Continue')).toBeDisabled();
  await page.getByRole('radio', { name: 'No' }).click();
  await button('Continue').click();
  await expect
    .element(page.getByText('You don’t need anything from earlier payrolls.'))
    .toBeVisible();
  await button('Back').click();
  await expect.element(page.getByRole('radio', { name: 'No' })).toBeChecked();
  await expect.element(button('Continue')).toBeEnabled();
});
