import { button, draw } from '@vandrel/framework/fixtures';
import { DrawerArea } from '@vandrel/framework/kit/drawer-area';
import { addManifests } from '@vandrel/framework/manifests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { catering } from '../../companies-for-tests';
import { manifest } from '../../manifest';
import { openReview, Review } from '../review-for-tests';

test('Reports are chosen in a drawer that stays available when none is selected, and the choice is kept', async () => {
  addManifests(manifest);
  const { conditions } = await openReview(catering);
  conditions.add({ address: '/preprocreports/customReports', status: 503 });
  const root = draw(null);
  const openReviewPage = () =>
    root.render(
      <>
        <Review />
        <DrawerArea />
      </>,
    );
  const leaveReviewPage = () => root.render(<DrawerArea />);
  openReviewPage();
  const box = (report: string, format: string) =>
    page.getByRole('group', { name: report }).getByRole('checkbox', { name: format });
  await button('Choose reports').click();
  await box('Payroll Journal', 'PDF').click();
  await box('Cash Requirements', 'PDF').click();
  await button('Apply').click();
  await expect.element(page.getByText('You haven’t chosen any reports.')).toBeVisible();

  await button('Choose reports').click();
  await expect.element(box('Payroll Journal', 'PDF')).not.toBeChecked();
  await box('Payroll Journal', 'CSV').click();
  conditions.clear();
  await button('Try again').click();
  await page.getByRole('checkbox', { name: 'Hours by person' }).click();
  await button('Apply').click();
  const customReport = page.getByRole('listitem').filter({ hasText: 'Hours by person' });
  await expect.element(customReport).toBeVisible();
  await expect.element(page.getByText('Cash Requirements')).not.toBeInTheDocument();

  leaveReviewPage();
  await expect.element(customReport).not.toBeInTheDocument();
  openReviewPage();
  await expect.element(customReport).toBeVisible();
});
