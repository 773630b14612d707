import { recordsOf } from '@vandrel/framework/answers';
import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { addManifests, lazyScreen as screen } from '@vandrel/framework/manifests';
import { ADD_WORKER_DRAWER, type AddWorkerDrawerContext } from '@vandrel/people/adding';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../../manifest';
import { openCandidate } from '../open-candidate';

const AddWorkerDrawer = () => <p>The person’s record</p>;
/** Replaces the drawer of the people area, which adds the hired person. */
const addWorkerManifest = {
  drawers: { [ADD_WORKER_DRAWER]: screen(async () => AddWorkerDrawer) },
};

async function openMayaStanbourne() {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const response = await fetch(
    '/canman-rem/account/A10071/application/search?searchKeywords=Stanbourne',
  );
  const [{ applicantId, jobPostId }] = recordsOf<any>(await response.json(), 'applications');
  await openCandidate({
    qelCaid: 'A10071',
    applicantId,
    job: { id: jobPostId },
    source: 'CandidateSearch',
  });
  return visitor;
}
/** Presses "Hire" in the drawer and in the question. */
async function confirmHire() {
  await button('Hire').last().click();
  await expect.element(page.getByText('Hire this candidate?')).toBeVisible();
  await button('Hire').last().click();
}

test('A hire form that loads late doesn’t open over another drawer', async () => {
  const { holdNextAnswer } = await openMayaStanbourne();
  const releaseAnswer = holdNextAnswer('/hireOptions');
  await button('Hire').click();
  const drawers = inject(DrawerManager);
  await openCandidate({
    qelCaid: 'A10071',
    applicantId: 'T10071-1',
    job: { id: 'P10071-1' },
    source: 'Test',
  });
  releaseAnswer();
  await expect.element(page.getByRole('heading', { name: 'Abel Claywell' })).toBeVisible();
  await delay(100);
  expect(drawers.stacks.appDrawer).toHaveLength(1);
});

test('A candidate whom a colleague has moved meanwhile isn’t hired, and their new stage is shown', async () => {
  const visitor = await openMayaStanbourne();
  await button('Hire').click();
  await expect.element(page.getByLabelText('Company', { exact: true })).toBeVisible();
  const { applications } = visitor.world.book('postings', 'A10071');
  const application = applications.find(({ applicant }) => applicant.lastName === 'Stanbourne')!;
  const { stage: originalStage } = application;
  application.stage = application.posting.stages.at(-1)!;
  await confirmHire();
  await expect
    .element(page.getByText('Someone else has already moved this candidate.'))
    .toBeVisible();
  expect(visitor.bodiesSentTo('/hire')).toEqual([]);
  await inject(DrawerManager).popDrawer('appDrawer');
  await expect.element(button('Stage: Not selected')).toBeVisible();
  application.stage = originalStage;
});

// Must run before the next test, because the drawer that it adds stays in the page.
test('If a hired candidate can’t be added to People, their drawer says so and the hire can be undone', async () => {
  const visitor = await openMayaStanbourne();
  visitor.conditions.add({ address: '/hireActions', status: 500, times: 1 });
  await button('Hire').click();
  await page.getByText('Close the job').click();
  await confirmHire();
  await expect.element(page.getByText('Choose “Hire” again.')).toBeVisible();
  await confirmHire();
  await expect.element(page.getByText('Hired, but not in People yet')).toBeVisible();
  await button('Stage: Hired').click();
  await page.getByRole('option', { name: 'Phone call' }).click();
  await expect.element(button('Stage: Phone call')).toBeInTheDocument();
  expect(page.getByText('Hired, but not in People yet').elements()).toEqual([]);
});

test('A hire is confirmed once and continues with adding the employee, even if the response is lost', async () => {
  addManifests(addWorkerManifest);
  const visitor = await openMayaStanbourne();
  await button('Hire').click();
  await page.getByLabelText('Company', { exact: true }).selectOptions('A10088');
  await page.getByText('Individual contractor (1099)').click();
  await button('Hire').last().click();
  await expect
    .element(page.getByText(/^Maya Stanbourne will work for .+ as a contractor\./))
    .toBeVisible();
  visitor.loseNextAnswer('/hire');
  await button('Hire').last().click();

  await expect.element(page.getByText('The person’s record')).toBeVisible();
  const drawers = inject(DrawerManager);
  const context = (): AddWorkerDrawerContext => drawers.peek('appDrawer')!.context;
  expect(context()).toMatchObject({
    ssoCaid: 'A10088',
    addType: 'INDEPENDENT_CONTRACTOR',
    worker: { lastName: 'Stanbourne' },
  });
  expect(visitor.bodiesSentTo('/hire')).toHaveLength(1);
  expect(drawers.stacks.appDrawer).toHaveLength(2);
  // The candidate's drawer stays open below.
  expect(visitor.analyticsOf('Close Candidate Details')).toEqual([]);
  await drawers.popDrawer('appDrawer');

  await button('Add to People').click();
  await expect.poll(() => drawers.peek('appDrawer')!.id).toBe(ADD_WORKER_DRAWER);
  expect(context()).toMatchObject({ ssoCaid: 'A10088', addType: 'INDEPENDENT_CONTRACTOR' });
  const { applicationId, firstName, lastName } = context().worker!;
  const worker = {
    workerType: 'CONTRACTOR',
    firstName,
    lastName,
    jobTitle: 'Baker',
    applicationId,
  };
  await fetch('/party-rem/companies/A10088/workers', {
    method: 'POST',
    body: JSON.stringify(worker),
  });
  context().onAdded!({ weid: '' });
  await drawers.popDrawer('appDrawer');
  await expect.element(page.getByText('Hired and added to People.')).toBeVisible();
});

test('A hired candidate starts with the date, pay and location of the accepted offer', async () => {
  addManifests(addWorkerManifest);
  const { world } = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const [application] = world.book('candidates', 'A10071').applicationsOf('T10071-3');
  const offer = {
    text: 'Welcome',
    startDate: '2027-03-01',
    salary: { minimumPay: '52000.00', payPeriod: 'YEAR' },
    requestId: 'one',
  };
  await fetch(`/canman-rem/account/A10071/application/${application!.id}/offer`, {
    method: 'POST',
    body: JSON.stringify(offer),
  });
  await openCandidate({
    qelCaid: 'A10071',
    applicantId: 'T10071-3',
    job: { id: application!.posting.id },
    source: 'Test',
  });
  await button('Hire').click();
  await expect.element(page.getByLabelText('Company', { exact: true })).toBeVisible();
  await confirmHire();
  await expect.element(page.getByText('The person’s record')).toBeVisible();
  expect(inject(DrawerManager).peek('appDrawer')!.context.worker).toMatchObject({
    hireDate: '2027-03-01',
    pay: { amount: '52000.00', per: 'YEAR' },
    locationId: application!.posting.details.locationId,
  });
});

test('A user who may not see pay at the hiring company doesn’t see the pay of an offer', async () => {
  addManifests(addWorkerManifest);
  const { world, withdrawRights } = await openApplication(manifest, 'HIRING', 'admin', {
    caid: 'A10071',
  });
  const [application] = world.book('candidates', 'A10071').applicationsOf('T10071-3');
  const post = (path: string, body: object) =>
    fetch(`/canman-rem/account/A10071/application/${application!.id}/${path}`, {
      method: 'POST',
      body: JSON.stringify(body),
    });
  const salary = { minimumPay: '52000.00', payPeriod: 'YEAR' };
  await post('offer', { text: 'Welcome', startDate: '2027-03-01', salary, requestId: 'one' });
  await post('hire', { worker: { caid: 'A10088', hireType: 'EMPLOYEE' } });
  withdrawRights('V1_PAYRATE_SALARY_AMOUNTS');
  await openCandidate({
    qelCaid: 'A10071',
    applicantId: 'T10071-3',
    job: { id: application!.posting.id },
    source: 'Test',
  });
  await button('Add to People').click();
  await expect.element(page.getByText('The person’s record')).toBeVisible();
  expect(inject(DrawerManager).peek('appDrawer')!.context).toMatchObject({
    ssoCaid: 'A10088',
    worker: { hireDate: '2027-03-01', pay: undefined },
  });
});
