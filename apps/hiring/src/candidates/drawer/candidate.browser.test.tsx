import { DrawerManager } from '@vandrel/framework/drawers';
import { inject } from '@vandrel/framework/injector';
import { fillRegistry } from '@vandrel/framework/page';
import { button, menuitem, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, onTestFinished, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { schedulerScript as elementScript } from '../../../sandbox/scheduler-script';
import { manifest } from '../../manifest';
import { schedulerScriptKey, taskSource } from '../codes';
import { openCandidate } from '../open-candidate';

const tab = (name: string) => page.getByRole('tab', { name });
/** The IDs of three applicants for the same job. */
const firstApplicant = 'T10071-1';
const secondApplicant = 'T10071-2';
const thirdApplicant = 'T10071-3';

/** Opens a candidate by IDs alone, as other pages do. */
async function open(applicantId: string, username = 'admin', source = 'Test') {
  const visitor = await openApplication(manifest, 'HIRING', username, { caid: 'A10071' });
  await openCandidate({ qelCaid: 'A10071', applicantId, job: { id: 'P10071-1' }, source });
  await expect.element(tab('Rating')).toBeVisible();
  const book = visitor.world.book('candidates', 'A10071');
  return { ...visitor, book };
}

async function chooseColleague(name: string) {
  await button('Choose people').click();
  await userEvent.keyboard(name.split(' ')[0]!.toLowerCase());
  await page.getByText(name, { exact: true }).last().click();
  await button('Apply').click();
}

test('Retrying a note after a lost response saves it once, with the latest text', async () => {
  const { book, conditions, analyticsOf } = await open(firstApplicant);
  const countBefore = book.notes.length;
  await tab('Notes').click();
  await button('Add note').click();
  await page.getByRole('textbox', { name: /^Note/ }).fill('Friendly.');
  await chooseColleague('Tove Eriksen');
  await chooseColleague('Anika Chowdhury');
  // The note is stored, but all responses are lost.
  conditions.add({ address: '/note', status: 500, isDone: true });
  await button('Save').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await page.getByRole('textbox', { name: /^Note/ }).fill('Friendly, and early.');
  await button('Save').click();
  await expect
    .element(page.getByText('Also read by Tove Eriksen and Anika Chowdhury'))
    .toBeVisible();
  const addedNotes = book.notes.slice(countBefore);
  expect(addedNotes).toMatchObject([{ text: 'Friendly, and early.' }]);
  expect(addedNotes[0]!.visibleTo).toHaveLength(2);
  expect(analyticsOf('Add Note: Save')).toMatchObject([
    { dimension91: '20 Characters', dimension99: '2 Individuals', dimension167: firstApplicant },
  ]);
  expect(JSON.stringify(analyticsOf('Add Note: Save'))).not.toContain('Friendly');
});

test('A note without readers or replies can be edited and replied to if the service omits empty lists', async () => {
  const { book, conditions } = await open(firstApplicant, 'cbennett');
  const note = book.notes.find(({ title }) => title === 'Trial shift')!;
  Object.assign(note, { visibleTo: [], replies: [] });
  conditions.add({ inOtherForms: true });
  await tab('Notes').click();
  await button('Options for the note “Trial shift”').click();
  await menuitem('Edit').click();
  await page.getByRole('textbox', { name: 'Title' }).fill('First shift');
  await button('Save').click();
  await expect.poll(() => note.title).toBe('First shift');
  const noteCard = page.getByRole('article').filter({ hasText: 'First shift' });
  await noteCard.getByRole('button', { name: 'Reply' }).click();
  await page.getByRole('textbox', { name: 'Reply' }).fill('Let’s invite him.');
  await button('Send').click();
  await expect.poll(() => note.replies.length).toBe(1);
});

test('A colleague who was only asked for feedback can rate the candidate, but not change anything else', async () => {
  const { book } = await open(secondApplicant, 'supervisor', taskSource);
  const [application] = book.applicationsOf(secondApplicant);
  await expect.element(button('Rate')).toBeVisible();
  expect(tab('Tools').query()).toBeNull();
  expect(button('Hire').query()).toBeNull();
  expect(button(/^Stage: /).query()).toBeNull();
  expect(button('Request feedback').query()).toBeNull();
  await button('Rate').click();
  await expect.element(button('Save')).toBeDisabled();
  await page.getByRole('radio', { name: '4 of 5 stars' }).click({ force: true });
  await button('Save').click();
  await expect.element(button('Edit your rating')).toBeVisible();
  expect(application!.ratings).toMatchObject([{ stars: 4 }]);
  await tab('Notes').click();
  await expect.element(page.getByText('No notes yet')).toBeVisible();
  expect(button('Add note').elements()).toEqual([]);
  await tab('Profile').click();
  await expect.element(page.getByText('Baker, early mornings').first()).toBeVisible();
  expect(button('Add documents').elements()).toEqual([]);
});

test.each([
  { caid: 'A10071', offerCards: 1 },
  { caid: 'A10088', offerCards: 0 },
])(
  'An advisor sees an offer only if she may see pay at the hiring company: $caid',
  async ({ caid, offerCards }) => {
    const { world } = await openApplication(manifest, 'HIRING', 'advisor', { caid: 'A10071' });
    const [application] = world.book('candidates', 'A10071').applicationsOf(firstApplicant);
    application!.hired = { caid };
    await openCandidate({
      qelCaid: 'A10071',
      applicantId: firstApplicant,
      job: { id: 'P10071-1' },
      source: 'Test',
    });
    await expect
      .element(page.getByRole('heading', { name: 'Professional background' }))
      .toBeVisible();
    expect(page.getByRole('heading', { name: 'Offers' }).elements()).toHaveLength(offerCards);
  },
);

test('Colleagues are asked for feedback only once, even if the response is lost', async () => {
  const { book, conditions } = await open(firstApplicant);
  const requests = () =>
    book.feedbackRequests.filter(({ application }) => application.applicant.id === firstApplicant);
  await tab('Rating').click();
  await button('Request feedback').click();
  await chooseColleague('Tove Eriksen');
  // The request is stored, but its response is lost.
  conditions.add({
    address: '/feedbackRequest',
    method: 'POST',
    status: 500,
    isDone: true,
    times: 1,
  });
  await button('Send').click();
  await expect.element(page.getByText(/^Requested /)).toBeVisible();
  expect(requests()).toMatchObject([{ individual: { displayText: 'Tove Eriksen' } }]);
  await button('Request feedback').click();
  await expect.element(page.getByText('Already asked: Tove Eriksen')).toBeVisible();
  await button('Choose people').click();
  await expect.element(page.getByText('Anika Chowdhury')).toBeVisible();
  expect(page.getByText('Tove Eriksen', { exact: true }).elements()).toHaveLength(1);
});

test('Corrected candidate details are saved even if the response is lost', async () => {
  const { loseNextAnswer, analyticsOf } = await open(firstApplicant);
  await button('Edit').click();
  await page.getByLabelText('Last name').fill("O'Clay");
  loseNextAnswer('/personalInfo', 504);
  await button('Save').click();
  await expect.element(page.getByText('The changes are saved.')).toBeVisible();
  expect(analyticsOf('Edit Candidate: Save')).toMatchObject([
    { dimension33: 'Success', dimension172: 'lastName' },
  ]);
});

test('A candidate with only one name can be edited', async () => {
  const { alter, bodiesSentTo } = await open(firstApplicant);
  const phone = '614 555 0100';
  alter(
    `/applicant/${firstApplicant}`,
    ({ applicant }) =>
      applicant && Object.assign(applicant, { firstName: 'Bo', lastName: '', email: '', phone }),
  );
  await button('Edit').click();
  await page.getByLabelText('City').fill('Dayton');
  await button('Save').click();
  await expect
    .poll(() => bodiesSentTo('/personalInfo'))
    .toEqual([{ firstName: 'Bo', phone, address: expect.objectContaining({ city: 'Dayton' }) }]);
});

test('A resume that fails to load shows an error and can be loaded again', async () => {
  const { conditions } = await open(firstApplicant);
  conditions.add({ address: '/resume', status: 500 });
  await button('Resume').click();
  await expect.element(button('Try again')).toBeVisible();
  await button('Download').click();
  await expect.element(page.getByText('Your document wasn’t downloaded')).toBeVisible();
  conditions.clear();
  await button('Try again').click();
  await expect.element(page.getByRole('group', { name: /^Resume, page 1/ })).toBeVisible();
});

test('A refused file doesn’t stop the other uploads, and leaving it behind needs confirmation', async () => {
  const { book, loseNextAnswer } = await open(thirdApplicant);
  await button('Add documents').click();
  loseNextAnswer('/document', 504);
  const files = ['certificate.pdf', 'infected.pdf'].map(
    (name) => new File(['%PDF'], name, { type: 'application/pdf' }),
  );
  await page.getByLabelText('Files to add').upload(files);
  await button('Upload').click();
  await expect.element(page.getByText('This file wasn’t uploaded')).toBeVisible();
  await expect
    .element(page.getByText('We’re not sure whether this file was uploaded'))
    .toBeVisible();
  await button('Try again').click();
  await button('Back').click();
  await button('Stay').last().click();
  await button('Remove infected.pdf').click();
  await button('Back').click();
  await expect.element(button(/certificate\.pdf/)).toBeVisible();
  expect(book.documents.filter(({ applicant }) => applicant.id === thirdApplicant)).toHaveLength(1);
});

test('A file that can’t be uploaded stays listed with the reason after the others are uploaded', async () => {
  await open(thirdApplicant);
  await button('Add documents').click();
  const full = new File(['%PDF'], 'certificate.pdf');
  const empty = new File([], 'resume.pdf');
  await page.getByLabelText('Files to add').upload([full, empty]);
  await button('Upload').click();
  await expect.element(page.getByText('Uploaded', { exact: true })).toBeVisible();
  await expect.element(page.getByText('The file is empty')).toBeVisible();
});

test('A user who leaves during an upload is told if it fails', async () => {
  const { conditions } = await open(thirdApplicant);
  await button('Add documents').click();
  conditions.add({ address: '/document', status: 503, delay: 3000, times: 1 });
  await page
    .getByLabelText('Files to add')
    .upload(new File(['%PDF'], 'certificate.pdf', { type: 'application/pdf' }));
  await button('Upload').click();
  await button('Back').click();
  await button('Leave now').click();
  await expect.element(page.getByText(/^certificate\.pdf: /)).toBeVisible();
});

test('The user sees an error if the scheduler doesn’t load or an invitation can’t be saved', async () => {
  const { conditions, bodiesSentTo } = await open(firstApplicant);
  fillRegistry({ urlPrefix: { nonCdn: { [schedulerScriptKey]: '/scheduler.js' } } });
  onTestFinished(() => fillRegistry({}));
  // Defines the scheduler's element in advance, so that the page doesn't load its script.
  new Function(elementScript)();
  conditions.add({ address: '/scheduling/jwt', status: 500, times: 1 });
  await tab('Tools').click();
  await expect.element(page.getByText('The scheduler couldn’t be loaded')).toBeVisible();
  await button('Try again').click();
  const schedulerElement = () => document.querySelector('cronofy-scheduler-button');
  await expect.poll(schedulerElement).not.toBeNull();
  expect(bodiesSentTo('/scheduling/jwt').at(-1)).toEqual({
    tenantName: 'Juniper & Finch Bakery',
    expiryHours: 4,
  });
  const scheduler = schedulerElement()!;
  expect(scheduler.getAttribute('recipient-name')).toBe('Abel Claywell');
  expect(scheduler.getAttribute('event-duration-minutes')).toBe('45');
  expect(scheduler.getAttribute('correlation-id')).toBe(firstApplicant);
  /** The user sends an invitation in the scheduler's dialog. */
  const sendInvitation = (id: string) =>
    scheduler.dispatchEvent(
      new CustomEvent('cronofyschedulerrequestcreated', {
        bubbles: true,
        detail: {
          scheduling_request: {
            scheduling_request_id: id,
            summary: `Interview ${id}`,
            duration: { minutes: 45 },
          },
        },
      }),
    );
  conditions.add({ address: '/scheduling', status: 500 });
  sendInvitation('S1');
  await expect.element(page.getByText('There was a problem sending your invite')).toBeVisible();
  conditions.clear();
  sendInvitation('S2');
  await expect.element(page.getByText('Interview S2')).toBeVisible();
  expect(page.getByText('There was a problem sending your invite').elements()).toEqual([]);
});

test('A background screening is ordered only once, and its ticket isn’t sent to analytics', async () => {
  const { book, loseNextAnswer, analyticsOf } = await open(firstApplicant);
  const newWindow = { location: { replace: vi.fn() }, close: vi.fn() };
  vi.spyOn(window, 'open').mockReturnValue(newWindow as never);
  await tab('Tools').click();
  loseNextAnswer('/application/', 500);
  await button('Order screening').click();
  await button('Order screening').last().click();
  await expect.element(page.getByText('Waiting for candidate')).toBeVisible();
  expect(book.screeningOrders).toHaveLength(1);
  await button('Open the vendor’s site').click();
  await expect
    .poll(() => newWindow.location.replace)
    .toHaveBeenCalledWith(expect.stringContaining('?ticket='));
  await expect.poll(() => analyticsOf('Open HireRight Website')).toHaveLength(2);
  expect(JSON.stringify(analyticsOf('Open HireRight Website'))).not.toContain('ticket');
});

test('Screenings, offers, feedback requests and moves aren’t sent if a colleague was faster', async () => {
  const { book, bodiesSentTo, conditions } = await open(firstApplicant);
  const [application] = book.applicationsOf(firstApplicant);
  await tab('Tools').click();
  await expect.element(button('Order screening')).toBeVisible();
  // A colleague orders a screening.
  book.screeningOrders.unshift({ id: 'B1', application: application!, orderedAt: book.now() });
  await button('Order screening').click();
  await button('Order screening').last().click();
  await expect.element(page.getByText('Waiting for candidate')).toBeVisible();

  await tab('Profile').click();
  await button('Send offer').click();
  await page.getByLabelText('First day').fill('2027-03-01');
  // A colleague sends an offer.
  const offer = {
    id: 'O1',
    token: 'one',
    sender: '',
    text: '',
    startDate: '2027-03-01',
    state: 'SENT',
  } as const;
  book.offers.push({ ...offer, application: application!, sentAt: book.now() });
  conditions.add({ address: '/offer', method: 'GET', status: 500 });
  await button('Send').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await button('Send').click();
  await expect.element(page.getByText('This candidate already has an offer.')).toBeVisible();
  await button('Cancel').click();
  await button('Leave without saving').click();
  await button('Withdraw').click();
  // The applicant accepts it.
  Object.assign(book.offers[0]!, { state: 'ACCEPTED' });
  await button('Withdraw').last().click();
  await expect.element(page.getByText('Accepted')).toBeVisible();

  await tab('Rating').click();
  await button('Request feedback').click();
  await chooseColleague('Tove Eriksen');
  // A colleague asks the same person.
  const individual = {
    ueid: 'W1004',
    displayText: 'Tove Eriksen',
  } as (typeof book.feedbackRequests)[number]['individual'];
  book.feedbackRequests.push({
    id: 'F1',
    application: application!,
    individual,
    requestedBy: 'Cole Bennett',
    requestedAt: book.now(),
  });
  await button('Send').click();
  await expect.element(button('Send')).not.toBeInTheDocument();

  // A colleague hires the candidate.
  application!.stage = application!.posting.stages.find(({ isHired }) => isHired)!;
  await button('Stage: New').click();
  await page.getByRole('option', { name: 'Not selected' }).click();
  await expect
    .element(page.getByText('Someone else has already moved this candidate.'))
    .toBeVisible();
  await expect.element(button('Stage: Hired')).toBeVisible();
  expect(['/bgScreen', '/offer', '/feedbackRequest', '/status'].flatMap(bodiesSentTo)).toEqual([]);
});

test('A refused stage change leaves the candidate in their stage and shows the reason', async () => {
  const { conditions, analyticsOf } = await open(firstApplicant);
  conditions.add({ address: '/status', refusal: 'Not today.' });
  await button('Stage: New').click();
  await expect.element(page.getByText('Trial shift', { exact: true }).last()).toBeVisible();
  // The stage for hired candidates isn't an option, because only a hire leads there.
  expect(page.getByText('Hired', { exact: true }).elements()).toHaveLength(0);
  await page.getByText('Trial shift', { exact: true }).last().click();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await expect.element(button('Stage: New')).toBeVisible();
  conditions.clear();
  await button('Stage: New').click();
  await page.getByText('Trial shift', { exact: true }).last().click();
  for (const question of ['Request feedback?', 'Send an offer?']) {
    await expect.element(page.getByText(question)).toBeVisible();
    await button('Skip').click();
  }
  await expect.element(button('Stage: Trial shift')).toHaveFocus();
  expect(analyticsOf('Update Candidate Status: Save')).toMatchObject([
    { label: 'Trial shift', dimension33: 'Fail' },
    { label: 'Trial shift', dimension33: 'Success' },
  ]);
  await inject(DrawerManager).requestClose('appDrawer', 'closeButton');
  expect(analyticsOf('Close Candidate Details')).toMatchObject([
    { dimension34: 'X', dimension198: 'Resume: Yes, Cover Letter: No' },
  ]);
});
