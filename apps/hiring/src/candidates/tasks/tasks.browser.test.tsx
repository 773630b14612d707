import { DrawerManager } from '@vandrel/framework/drawers';
import { tellChange } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { TileHost } from '@vandrel/framework/kit/tile-host';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { CANDIDATES } from '../client';

const allTasks = {
  ...manifest,
  applications: { ...manifest.applications, TASKS: screen(async () => TileHost) },
};
const asked = button(/alert/);

/** The supervisor has no hiring right. */
test.each(['TASKS', 'HIRING'])(
  'A colleague sees a request for feedback on a candidate in %s until she has answered it',
  async (application) => {
    const open = vi.spyOn(inject(DrawerManager), 'openDrawer').mockResolvedValue();
    const { world } = await openApplication(allTasks, application, 'supervisor', {
      caid: 'A10071',
    });
    await asked.click();
    const { feedbackRequests } = world.book('candidates', 'A10071');
    const { application: candidate } = feedbackRequests[0]!;
    expect(open).toHaveBeenCalledExactlyOnceWith(
      'vandrel.app.candidatemanagement.drawers.candidate',
      'appDrawer',
      {
        qelCaid: 'A10071',
        applicantId: candidate.applicant.id,
        job: { id: candidate.posting.id },
        source: 'Tasks',
        applicantName: expect.any(String),
      },
    );
    feedbackRequests.length = 0;
    tellChange(CANDIDATES);
    await expect.element(asked).not.toBeInTheDocument();
    await expect.element(page.getByText('No feedback requests')).toBeVisible();
  },
);
