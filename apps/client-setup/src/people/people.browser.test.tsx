import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { tellChange } from '@vandrel/framework/eventing';
import { addWorker } from '@vandrel/people/adding';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import type { SetupAppId } from '../open';
import { setupAreas } from '../setups';

/** Opens the activity list of an area in which every activity can be started. */
async function openArea(app: SetupAppId, caid: string) {
  const visitor = await openApplication(manifest, app, 'owner', { caid });
  const book = visitor.world.book('onboarding', caid);
  for (const activity of book.activitiesOf(setupAreas[app].templateName).flat())
    activity.waitsForActivities = [];
  tellChange(SETUP_PROGRESS_CHANGED);
  return visitor;
}

test('A new client can continue once a person is listed, even if a search finds nobody', async () => {
  const { alter } = await openArea('CsoPartyApp', 'A10170');
  let hasPeople = false;
  alter('/people/search', ({ content }) => {
    if (!hasPeople) content.partyList = [];
  });
  await button(/Your people/).click();
  await expect.element(page.getByText('People will appear here')).toBeVisible();
  await expect.element(button('Continue')).toBeDisabled();
  const cook = {
    workerType: 'EMPLOYEE',
    firstName: 'Søren',
    lastName: 'Quill',
    jobTitle: 'Cook',
    hireDate: '2027-01-04',
  } as const;
  hasPeople = true;
  await addWorker('A10170', { ...cook, requestId: '1' });
  await expect.element(page.getByText('Quill, Søren')).toBeVisible();
  await page.getByRole('searchbox').fill('nobody');
  await expect.element(page.getByText('Quill, Søren')).not.toBeInTheDocument();
  await button('Continue').click();
  await expect.element(button(/^Review Your people/)).toBeVisible();
});

test('A client with too many people to list can still continue', async () => {
  await openArea('CsoPayrollApp', 'A10171');
  await button(/Your people/).click();
  await expect.element(page.getByText('too many people to list')).toBeVisible();
  await button('Continue').click();
  await expect.element(button(/^Review Your people/)).toBeVisible();
});
