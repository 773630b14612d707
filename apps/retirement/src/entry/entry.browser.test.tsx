import { IllegalArgumentError } from '@vandrel/framework/errors';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { retirementApps } from '../shared/codes';

test('After switching companies, a late response for the previous company is ignored', async () => {
  const { conditions } = await openApplication(manifest, retirementApps.dashboard);
  const banner = page.getByText('A plan change needs your approval');
  await expect.element(banner).toBeVisible();
  const late = { doesPlanHaveAmendment: true, amendmentApprovalDeadlineDate: '2027-01-15' };
  conditions.add({ address: '/elections', delay: 500, body: { content: late }, times: 1 });
  await button('Finch Street Catering').click();
  await expect.element(page.getByText('Finch Street Catering · Plan 411871')).toBeVisible();
  conditions.add({ address: '/elections', body: { content: {} } });
  await button('Finch Hollow Mill').click();
  await expect.element(page.getByText('Finch Hollow Mill · Plan 411871')).toBeVisible();
  await delay(700);
  await expect.element(banner).not.toBeInTheDocument();
});

test('A message says that a plan couldn’t be opened if the user lacks access to its first page', async () => {
  await openApplication(manifest, retirementApps.landing);
  // The portal rejects the call if the user doesn't have the application.
  const open = vi.spyOn(GlobalStateService.prototype, 'setState');
  open.mockRejectedValue(new IllegalArgumentError('This app is not available.'));
  await button('Finch Hollow Mill').click();
  await expect
    .poll(() => document.querySelector('zrt-toast')?.textContent)
    .toContain('This plan couldn’t be opened.');
});

test('The draft of a plan change can be reviewed only if its link is known', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  const { conditions } = await openApplication(manifest, retirementApps.dashboard);
  const review = button('Review draft');
  await expect.element(review).toBeVisible();
  const open = vi
    .spyOn(GlobalStateService.prototype, 'setState')
    .mockResolvedValue(undefined as never);
  await review.click();
  expect(open).toHaveBeenCalledWith(
    { app: 'AmendmentApprovalApp' },
    expect.objectContaining({
      companyId: expect.stringMatching(/^\d+$/),
      planAmendmentLink: expect.stringContaining('/elections/draft'),
    }),
  );
  open.mockRestore();
  const withoutLink = {
    doesPlanHaveAmendment: true,
    amendmentApprovalDeadlineDate: '2027-01-15',
    effectiveDate: '2027-02-01',
  };
  conditions.add({ address: '/elections', body: { content: withoutLink } });
  await button('Finch Hollow Mill').click();
  await expect.element(page.getByText('January 15, 2027')).toBeVisible();
  await expect.element(review).not.toBeInTheDocument();
});

test('The cards on the dashboard never overlap, whatever their content', async () => {
  vi.spyOn(GlobalStateService.prototype, 'isAppAvailable').mockReturnValue(true);
  await openApplication(manifest, retirementApps.dashboard);
  await expect.element(page.getByText('With missing data')).toBeVisible();
  await expect.element(page.getByText('Your retirement specialist')).toBeVisible();
  const overlappingCards = () => {
    const cards = [...document.querySelectorAll('.retirement-masonry section')];
    const boxes = cards.map((card) => card.getBoundingClientRect());
    return boxes.filter((box, index) => {
      const laterBoxes = boxes.slice(index + 1);
      return laterBoxes.some((later) => later.left === box.left && later.top < box.bottom);
    });
  };
  await expect.poll(overlappingCards).toEqual([]);
});
