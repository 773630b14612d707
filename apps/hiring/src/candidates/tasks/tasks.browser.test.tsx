import { DrawerManager } from '@vandrel/framework/drawers';
import { tellChange } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { CANDIDATES_CHANGED } from '../client';

const manifestWithTasks = {
  ...manifest,
  applications: { ...manifest.applications, TASKS: screen(async () => DashboardTiles) },
};
const taskButton = button(/alert/);

/** The supervisor has no hiring right. */
test.each(['TASKS', 'HIRING'])(
  'A colleague sees a request for feedback on a candidate in %s until she has answered it',
  async (appId) => {
    const openDrawer = vi.spyOn(inject(DrawerManager), 'openDrawer').mockResolvedValue();
    const { world } = await openApplication(manifestWithTasks, appId, 'supervisor', {
      caid: 'A10071',
    });
    await taskButton.click();
    const { feedbackRequests } = world.book('candidates', 'A10071');
    const { application } = feedbackRequests[0]!;
    expect(openDrawer).toHaveBeenCalledExactlyOnceWith(
      'vandrel.app.candidatemanagement.drawers.candidate',
      'appDrawer',
      {
        qelCaid: 'A10071',
        applicantId: application.applicant.id,
        job: { id: application.posting.id },
        source: 'Tasks',
        applicantName: expect.any(String),
      },
    );
    feedbackRequests.length = 0;
    tellChange(CANDIDATES_CHANGED);
    await expect.element(taskButton).not.toBeInTheDocument();
    await expect.element(page.getByText('No feedback requests')).toBeVisible();
  },
);
