import { openDrawer } from '@vandrel/framework/drawers';
import { type ApplicationInfo, GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { DashboardTiles } from '@vandrel/framework/kit/dashboard-tiles';
import { BackLink, QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { lazyScreen as screen } from '@vandrel/framework/manifests';
import { fillRegistry } from '@vandrel/framework/page';
import { placeOf } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { trailTo } from '@vandrel/framework/way-back';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { useState } from 'react';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import { CompensationBenchmarkBannerStandalone } from '../benchmarks/benchmark-banner';
import { manifest } from '../manifest';
import type { HostedViewProps } from './hosted';
import { JobBoardCard } from './job-board';
import { CandidatesView, PostedJobsView } from './views';

const views = {
  dashboard: Dashboard,
  pjPostedJobsView: PostedJobsView,
  pjCandidateJobsView: CandidatesView,
};
type View = keyof typeof views;

function Dashboard({ open }: Pick<HostedViewProps, 'open'>) {
  return (
    <>
      <CompensationBenchmarkBannerStandalone />
      <JobBoardCard open={open} />
    </>
  );
}

/** Shows one view at a time, as the HR Center does. */
function HrCenter({ firstView }: { firstView: View }) {
  const [history, setHistory] = useState<{ view: View; of?: string }[]>([{ view: firstView }]);
  const { view, of } = history.at(-1)!;
  const Header: HostedViewProps['Header'] = ({ onBack, ...props }) => {
    const goBack = () => {
      onBack?.();
      setHistory(history.slice(0, -1));
    };
    return (
      <QelUnifiedHeader {...props} breadcrumb={<BackLink text="Go back" onClick={goBack} />} />
    );
  };
  const open = (nextView: string, nextOf?: string) =>
    setHistory([...history, { view: nextView as View, of: nextOf }]);
  const CurrentView = views[view];
  return <CurrentView key={view} Header={Header} of={of} open={open} />;
}

interface OpenOptions {
  firstView?: View;
  username?: string;
}
function openHrCenter(caid: string, options: OpenOptions = {}) {
  const { firstView = 'dashboard', username = 'group' } = options;
  const hrCenter = screen(async () => () => <HrCenter firstView={firstView} />);
  const withHrCenter = { ...manifest, applications: { HRO_ADM: hrCenter } };
  return openApplication(withHrCenter, 'HRO_ADM', username, { caid });
}
const openPostedJobs = (caid: string, username?: string) =>
  openHrCenter(caid, { firstView: 'pjPostedJobsView', username });

async function writeJob(title: string) {
  await button('Post a job').last().click();
  await page.getByLabelText('Job title').fill(title);
  await page.getByLabelText('Location').fill('Columbus, OH');
  await page.getByLabelText('Description').fill('Bakes.');
  await page.getByLabelText('Email address').fill('jobs@larkspur.example');
}

test.each([false, true])(
  'A job whose response is lost is posted once (by a service that ignores the request ID: %s)',
  async (withoutSandboxOnly) => {
    const { conditions, loseNextAnswer, bodiesSentTo } = await openPostedJobs('A10124');
    if (withoutSandboxOnly) conditions.add({ withoutSandboxOnly });
    await writeJob('Night baker');
    loseNextAnswer('/rest_hiring/jobs/account/A10124');
    await button('Post job').dblClick();
    await expect.element(page.getByText('“Night baker” is posted')).toBeVisible();
    expect(bodiesSentTo('/rest_hiring/jobs')).toHaveLength(1);
  },
);

test('A job whose response is lost is posted once, and shows the day that the job board returns', async () => {
  const { conditions, alter, loseNextAnswer, bodiesSentTo } = await openPostedJobs('A10124');
  conditions.add({ withoutSandboxOnly: true });
  alter('/rest_hiring/jobs/account/A10124', ({ jobs = [] }) => {
    for (const job of jobs) job.dateTicks = Date.parse('2026-12-24');
  });
  await writeJob('Night baker');
  loseNextAnswer('/rest_hiring/jobs/account/A10124');
  await button('Post job').click();
  await button('Done').click();
  await expect.element(page.getByRole('row', { name: /Night baker Dec 24, 2026/ })).toBeVisible();
  expect(bodiesSentTo('/rest_hiring/jobs')).toHaveLength(1);
});

test('A job that failed to post isn’t mistaken for another one with the same title', async () => {
  const { conditions } = await openPostedJobs('A10124');
  conditions.add({ withoutSandboxOnly: true });
  await writeJob('Night baker');
  await button('Post job').click();
  await button('Done').click();
  await writeJob('Night baker');
  conditions.add({ address: '/rest_hiring/jobs/account', method: 'POST', status: 500, times: 1 });
  await button('Post job').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Post job').click();
  await expect.element(page.getByText('“Night baker” is posted')).toBeVisible();
});

test('A job is posted after the company renews its expired connection to the job board', async () => {
  fillRegistry({
    urlPrefix: { nonCdn: { 'tovlik.hiring.remote.partner.indeed.connect.url': '/connect' } },
  });
  onTestFinished(() => fillRegistry({}));
  const { world } = await openPostedJobs('A10124');
  const account = world.book('jobs', world.company('A10124')!);
  await writeJob('Night baker');
  account.isConnectionExpired = true;
  vi.spyOn(window, 'open').mockImplementation(() => {
    account.isConnectionExpired = false;
    return { focus: () => undefined } as Window;
  });
  await button('Post job').click();
  await button('Accept and continue').click();
  await expect.element(page.getByText('“Night baker” is posted')).toBeVisible();
});

test('A posted job shows a warning if it is unclear whether it is sponsored', async () => {
  const { conditions } = await openPostedJobs('A10124');
  await writeJob('Night baker');
  await button('Set an amount').click();
  await page.getByRole('textbox', { name: 'Amount' }).fill('50');
  await button('Save').click();
  // The job is sponsored, but the response is lost, and the list can't be loaded to check it.
  conditions.add({ address: '/budget/', status: 504, isDone: true });
  conditions.add({ address: '/rest_hiring/jobs/account/A10124', method: 'GET', status: 503 });
  await button('Post job').click();
  await expect
    .element(page.getByText('“Night baker” is posted, but we’re not sure whether it is sponsored'))
    .toBeVisible();
});

test('A job that may have been posted appears in the list after its drawer is closed', async () => {
  const { conditions, loseNextAnswer } = await openPostedJobs('A10124');
  await writeJob('Night baker');
  loseNextAnswer('/rest_hiring/jobs/account/A10124');
  conditions.add({ address: '/rest_hiring/jobs/account/A10124', method: 'GET', status: 503 });
  await button('Post job').click();
  await expect.element(page.getByText('Something went wrong').last()).toBeVisible();
  conditions.clear();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await button('Try again').click();
  await expect.element(button('Night baker')).toBeVisible();
});

test('A user who may not see the jobs can’t post one', async () => {
  await openPostedJobs('A10071', 'supervisor');
  await expect.element(page.getByText('Your role doesn’t include this')).toBeVisible();
  expect(button('Post a job').query()).toBe(null);
});

test('The job form doesn’t open if the user has moved on before the connection was checked', async () => {
  const { holdNextAnswer, requestsTo } = await openHrCenter('A10124');
  await expect.element(button('Post a job')).toBeVisible();
  const checksBefore = requestsTo('/token').length;
  const releaseAnswer = holdNextAnswer('/token');
  await button('Post a job').click();
  await button('Posted jobs').click();
  await expect.element(page.getByRole('heading', { name: 'Posted jobs' })).toBeVisible();
  expect(requestsTo('/token')).toHaveLength(checksBefore + 1);
  releaseAnswer();
  await delay(200);
  expect(page.getByLabelText('Job title').query()).toBe(null);
});

test('Returning from the candidates shows the same job search without loading the jobs again', async () => {
  const { requestsTo } = await openPostedJobs('A10120');
  await page.getByRole('searchbox').fill('shop manager');
  await button('Shop manager').click();
  await expect.element(page.getByRole('heading', { name: 'Shop manager' })).toBeVisible();
  await page.getByText('Go back').click();
  await expect.element(page.getByRole('searchbox')).toHaveValue('shop manager');
  await expect.element(button('Shop manager')).toBeVisible();
  expect(requestsTo('/rest_hiring/jobs/account/A10120')).toHaveLength(1);
});

test('A newly posted job appears in the drawer with all jobs', async () => {
  await openHrCenter('A10120');
  openDrawer('vandrel.app.humanresources.drawers.pjPostedJobsDrawer', undefined);
  await button('Shop manager').first().click();
  await expect.element(page.getByRole('heading', { name: 'Shop manager' })).toBeVisible();
  await button('Back').click();
  await writeJob('Night baker');
  await button('Post job').click();
  await button('Done').click();
  await expect.element(button('Night baker')).toBeVisible();
});

test('A job search is reported to analytics once the user stops typing, and when it is cleared', async () => {
  const fireEvent = vi.spyOn(Tracker.events, 'fire');
  const reports = () => {
    const actions = fireEvent.mock.calls.map(([action]) => action);
    return actions.filter((action) => /Search|Filter|Sort/.test(action));
  };
  await openPostedJobs('A10120');
  await page.getByRole('searchbox').fill('shop');
  await page.getByRole('searchbox').fill('shop manager');
  await expect.poll(reports, { timeout: 3000 }).toEqual(['Search Job Postings List']);
  await page.getByRole('searchbox').fill('');
  await button('Status').first().click();
  await page.getByText('Paused').first().click();
  await button('Apply').click();
  // Opening a row reports the search at once, without the usual pause.
  await page.getByRole('row').nth(1).getByRole('button').click();
  await expect.element(page.getByRole('heading', { name: 'Posted jobs' })).not.toBeInTheDocument();
  // On a slow machine, the pause may already be over, so the order can differ.
  expect(reports().toSorted()).toEqual([
    'Clear Job Postings List Search',
    'Filter Job Postings: Apply',
    'Filter Job Postings: Initiate',
    'Filter Job Postings: Selections',
    'Search Job Postings List',
  ]);
});

test('If the benchmark service doesn’t load, its window shows a message and the remaining credits', async () => {
  vi.stubGlobal('vandrelDynamic', {
    landing: { featureSwitches: { COMPENSATION_BENCHMARKING_PPU_TOGGLE: true } },
  });
  const { bodiesSentTo } = await openHrCenter('A10150');
  await button('Compare pay').click();
  await page.getByRole('checkbox').click();
  await button('Accept').click();
  await expect.element(page.getByText('The pay figures didn’t load')).toBeVisible();
  await expect.element(page.getByText('3 credits left')).toBeVisible();
  await expect.poll(() => document.getElementById('/jobs/assets/sdk.js')).toBeNull();
  expect(bodiesSentTo('/purchase')).toEqual([]);
});

test('Without a URL for connecting the company, the main administrator sees that it isn’t possible yet', async () => {
  await openHrCenter('A10150');
  await expect
    .element(page.getByText('can’t be connected to the job board from here yet'))
    .toBeVisible();
});

test('The page of the hiring partner has a link back to the dashboard', async () => {
  const state = inject(GlobalStateService);
  const available = ['HRO_ADM', 'INDEED_HIRING'].map((id) => ({ id }) as ApplicationInfo);
  vi.spyOn(state, 'getAvailable').mockReturnValue(available as never);
  const dashboard = {
    ...manifest,
    applications: { ...manifest.applications, DASHBOARD_ADM: screen(async () => DashboardTiles) },
  };
  await openApplication(dashboard, 'DASHBOARD_ADM', 'group', { caid: 'A10123' });
  const backLinks: (string | undefined)[] = [];
  vi.spyOn(state, 'setState').mockImplementation(async () => {
    backLinks.push(trailTo(placeOf('INDEED_HIRING'))?.title);
    return state.getState();
  });
  await button('Open the hiring partner').click();
  expect(backLinks).toEqual(['Dashboard']);
});
