import { draw } from '@vandrel/framework/fixtures';
import type { ComponentLifecycle } from '@vandrel/framework/manifests';
import { openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { CronofyMeetingCard } from './standalones';

const context = {
  qelCaid: 'A10071',
  applicantId: 'T10071-1',
  applicantFirstName: 'Abel',
  applicantLastName: 'Claywell',
  applicantEmail: 'abel.claywell@example.com',
  companyName: 'Juniper & Finch Bakery',
  job: { details: { title: 'Baker' } },
};

test('The invitations card accepts its candidate as the first or the second argument', async () => {
  await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const lifecycle = {} as ComponentLifecycle & { load?(...args: unknown[]): Promise<unknown> };
  draw(<CronofyMeetingCard lifecycle={lifecycle} />);
  await expect.poll(() => lifecycle.load).toBeDefined();
  await lifecycle.load!(context);
  await expect.element(page.getByText('No invitations yet')).toBeVisible();
  const portalState = {};
  await lifecycle.load!(portalState, context);
  await expect.element(page.getByText('No invitations yet')).toBeVisible();
});
