import { tellChange } from '@vandrel/framework/eventing';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { CANDIDATES_CHANGED } from '../candidates/client';
import { openCandidate } from '../candidates/open-candidate';
import { POSTINGS_CHANGED } from '../client';
import { manifest } from '../manifest';
import { HIRING_PREFERENCES_CHANGED } from '../preferences/client';

const tab = (name: string) => page.getByRole('tab', { name });

/** With `withoutSandboxOnly`, the service leaves out what only the sandbox sends. */
async function openJob(title: string, { username = 'admin', withoutSandboxOnly = false } = {}) {
  const visitor = await openApplication(manifest, 'HIRING', username, { caid: 'A10071' });
  if (withoutSandboxOnly) visitor.conditions.add({ address: '/jobPosting', withoutSandboxOnly });
  await page.getByText(title, { exact: true }).click();
  await expect.element(page.getByRole('heading', { level: 1, name: title })).toBeVisible();
  const book = visitor.world.book('postings', 'A10071');
  const posting = book.postings.find(({ details }) => details.title === title)!;
  return { ...visitor, posting };
}

test('A job board changes only after confirmation, and a failed change can be retried', async () => {
  const { posting, conditions, analyticsOf } = await openJob('Baker, early mornings');
  await tab('Promote').click();
  const board = page.getByRole('switch', { name: 'ZipRecruiter' });
  await board.click();
  await button('Cancel').last().click();
  await expect.element(board).not.toBeChecked();
  conditions.add({ address: '/boards/', status: 500, times: 1 });
  await board.click();
  await button('Continue').last().click();
  await expect.element(page.getByText('The job board couldn’t be changed')).toBeVisible();
  await expect.element(board).not.toBeChecked();
  await button('Try again').click();
  await expect.element(board).toBeChecked();
  expect(posting.boards['ZIPRECRUITER']).toMatchObject({ selected: true, tries: 1 });
  const details = 'Hiring: Dashboard: Job Posting Details: Job Details';
  const initiated = {
    label: 'Post to ZipRecruiter: Initiate',
    dimension05: 'HRC:1937.3:20220318',
    dimension32: details,
  };
  const cancelled = {
    label: 'Post to ZipRecruiter: Cancel',
    dimension05: 'HRC:1937.4:20220318',
    dimension32: `${details}: Confirmation Prompt`,
  };
  const confirmed = {
    label: 'Post to ZipRecruiter: Confirm',
    dimension05: 'HRC:1937.5:20220318',
    dimension32: `${details}: Confirmation Prompt`,
  };
  expect(analyticsOf('Change Board Status')).toMatchObject([
    initiated,
    cancelled,
    initiated,
    confirmed,
  ]);
});

test('A job is closed even if the response is lost, and a later failure is shown after leaving the page', async () => {
  const { conditions, loseNextAnswer } = await openApplication(manifest, 'HIRING', 'admin', {
    caid: 'A10071',
  });
  const close = async (title: string) => {
    await button(`Options for ${title}`).click();
    await menuitem('Close job').click();
  };
  loseNextAnswer('/close', 502);
  await close('Driver');
  await expect.element(page.getByText('“Driver” is closed.')).toBeVisible();

  conditions.add({ address: '/close', status: 500, delay: 1000, times: 1 });
  await close('Baker, early mornings');
  await page.getByText('Driver', { exact: true }).click();
  await expect
    .element(page.getByRole('dialog', { name: /^Baker, early mornings: / }))
    .toBeVisible();
});

test('Deleting a former draft shows how many candidates have applied since', async () => {
  const { world } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  await expect.element(button('Options for Bookkeeper')).toBeVisible();
  // Someone applies for the draft after it was published.
  const { applications, postings } = world.book('postings', 'A10071');
  const [application] = applications;
  const { posting: originalPosting } = application!;
  application!.posting = postings.find(({ details }) => details.title === 'Bookkeeper')!;
  await button('Options for Bookkeeper').click();
  await menuitem('Delete').click();
  await expect
    .element(page.getByText('“Bookkeeper” will be deleted with all of its applications: 1.'))
    .toBeVisible();
  await button('Cancel').last().click();
  application!.posting = originalPosting;
});

test('A job isn’t shown as deleted if the service can’t delete jobs', async () => {
  const { fetch } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const answer = fetch.getMockImplementation()!;
  fetch.mockImplementation(async (address, init) =>
    init?.method === 'DELETE' ? new Response(null, { status: 404 }) : answer(address, init),
  );
  await button('Options for Driver').click();
  await menuitem('Delete').click();
  await expect.element(page.getByText(/applications: \d+\./)).toBeVisible();
  await button('Delete').last().click();
  await expect.element(page.getByText('This isn’t available')).toBeVisible();
  await expect.element(page.getByText('“Driver” is deleted.')).not.toBeInTheDocument();
});

test('The job portal and offers are hidden if their services are missing', async () => {
  const { conditions } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const portal = page.getByRole('heading', { name: 'Job portal', exact: true });
  const offers = page.getByRole('heading', { name: 'Offers', exact: true });
  await expect.element(portal).toBeVisible();
  await openCandidate({
    qelCaid: 'A10071',
    applicantId: 'T10071-1',
    job: { id: 'P10071-1' },
    source: 'Test',
  });
  await expect.element(offers).toBeVisible();
  conditions.add({ address: '/jobPortal', status: 404 });
  conditions.add({ address: '/offer', status: 404 });
  tellChange(HIRING_PREFERENCES_CHANGED);
  tellChange(CANDIDATES_CHANGED);
  await expect.element(portal).not.toBeInTheDocument();
  await expect.element(offers).not.toBeInTheDocument();
});

test('The refusal of a job board disappears once the job is sent there again', async () => {
  const { posting } = await openJob('Driver');
  await button('Send it again').click();
  await expect.element(page.getByText('ZipRecruiter has refused the job')).not.toBeInTheDocument();
  await expect.element(page.getByText('Publishing', { exact: true })).toBeVisible();
  expect(posting.boards['ZIPRECRUITER']!.tries).toBe(2);
});

test('If the service doesn’t say which job board failed, the job is published again to all of them', async () => {
  const { posting, conditions, analyticsOf, bodiesSentTo } = await openJob('Driver', {
    withoutSandboxOnly: true,
  });
  await expect.element(page.getByText('Not every job board shows the job')).toBeVisible();
  conditions.add({ address: '/publish', status: 500, times: 1 });
  await button('Publish again').click();
  await expect.element(page.getByText('The job couldn’t be published')).toBeVisible();
  expect(analyticsOf('Error Displayed')).toMatchObject([
    {
      label: 'The job couldn’t be published',
      dimension05: 'HIR:1987:20210728',
      dimension32: 'Hiring: Dashboard: Job Posting Details: Candidates',
    },
  ]);
  // A colleague removes the job from this board.
  posting.boards['INDEED']!.selected = false;
  await button('Try again').click();
  await expect.element(page.getByText('Not every job board shows the job')).not.toBeInTheDocument();
  expect(posting.boards['ZIPRECRUITER']!.tries).toBe(2);
  expect(bodiesSentTo('/publish').at(-1)).toEqual({ boards: ['ZIPRECRUITER'] });
});

test('A stage lists its candidates, and a user who may only edit can’t change job boards', async () => {
  const { analyticsOf } = await openJob('Baker, early mornings', { username: 'advisor' });
  await button(/Trial shift/).click();
  await expect.poll(() => page.getByRole('row').elements()).toHaveLength(5);
  await tab('Promote').click();
  await expect.element(page.getByRole('switch', { name: 'Indeed' })).toBeDisabled();
  await button(/^Options for/).click();
  await expect.element(page.getByRole('menuitem')).toHaveTextContent('Edit hiring process');
  await userEvent.keyboard('{Escape}');
  await button('More information').hover();
  await expect.poll(() => analyticsOf('Open Tooltip')).toHaveLength(1);
});

test('A selected stage still lists its candidates after a colleague renames it', async () => {
  const { posting } = await openJob('Baker, early mornings');
  await button(/Trial shift/).click();
  await expect.poll(() => page.getByRole('row').elements()).toHaveLength(5);
  const stage = posting.stages.find(({ name }) => name === 'Trial shift')!;
  stage.name = 'Trial day';
  tellChange(POSTINGS_CHANGED);
  tellChange(CANDIDATES_CHANGED);
  await expect.element(button(/Trial day/)).toBeVisible();
  await expect.element(page.getByText('Claywell, Abel')).toBeVisible();
});

test('A company without an advertising account opens one when it advertises its first job', async () => {
  const { posting } = await openJob('Baker, early mornings');
  await tab('Promote').click();
  await button('Advertise job').click();
  await button('Advertise anyway').click();
  await button('Open account').click();
  await expect.element(page.getByText('The job is advertised there.')).toBeVisible();
  await button('Look for people').click();
  await button('Only this job').click();
  await expect.element(page.getByText(/^Sent to Findem/)).toBeVisible();
  expect(posting).toMatchObject({
    jobTarget: { isEasyApply: true },
    findem: { url: expect.stringContaining('findem') },
  });
});
