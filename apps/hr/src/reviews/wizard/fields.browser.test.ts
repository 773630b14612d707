import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';
import { maxDescriptionLength } from '../model/plain-text';

test('Pasted text is inserted into the description at the cursor', async () => {
  await openApplication(manifest, 'HRO_ADM', 'admin', {
    context: {
      viewId: 'prCreateNewReviewView',
    },
  });
  await button('Continue').click();
  const description = page.getByLabelText('Description');
  await description.fill('Rye bread');
  const field = description.element() as HTMLTextAreaElement;
  const paste = (pasted: string) => {
    const clipboardData = new DataTransfer();
    clipboardData.setData('text', pasted);
    field.dispatchEvent(
      new ClipboardEvent('paste', { clipboardData, bubbles: true, cancelable: true }),
    );
  };
  field.setSelectionRange(3, 3);
  paste(' {and} spelt 😀');
  await userEvent.keyboard('too');
  await expect.element(description).toHaveValue('Rye and spelt too bread');

  paste('!'.repeat(maxDescriptionLength));
  await expect.element(page.getByText(/part of what you pasted was left out/)).toBeVisible();
  expect(field.value).toMatch(/^Rye and spelt too!+ bread$/);
  expect(field.value).toHaveLength(maxDescriptionLength);
});

test('Managers’ answers can’t be shown from a day in the past', async () => {
  await openApplication(manifest, 'HRO_ADM', 'admin', { context: { viewId: 'prPerformanceView' } });
  await button(/^Plans for spring/).click();
  await button('Manage review').click();
  await page.getByLabelText('Managers’ answers are shown').selectOptions('From a day you choose');
  await page.getByLabelText('Shown from').fill('2026-03-01');
  await button('Continue').click();
  await expect.element(page.getByLabelText('Shown from')).toBeInvalid();
});

test('A review can’t be edited while it is being saved', async () => {
  const { holdNextAnswer } = await openApplication(manifest, 'HRO_ADM', 'admin', {
    context: {
      viewId: 'prPerformanceView',
    },
  });
  await button(/^Plans for spring/).click();
  await button('Manage review').click();
  const title = page.getByLabelText('Title');
  await title.fill('Plans for summer');
  const release = holdNextAnswer('/reviews/');
  await button('Save changes').click();
  await expect.poll(() => title.element().closest('[inert]')).not.toBeNull();
  release();
  await expect.element(page.getByRole('heading', { name: 'Plans for summer' })).toBeVisible();
});
