import { Tracker } from '@vandrel/framework/tracking';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';
import { openCandidate } from '../open-candidate';

/** Opens an applicant who is in the first stage. `messages` are sent by the stages with these names. */
async function open(applicantId: string, messages: Record<string, string> = {}) {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const { world } = visitor;
  const book = world.book('candidates', 'A10071');
  const [application] = book.applicationsOf(applicantId);
  const { stages } = application!.posting;
  application!.stage = stages[0]!;
  for (const stage of stages) {
    const text = messages[stage.name];
    const action = { trigger: 'STAGE_REACHED', type: 'SEND_MESSAGE', recipients: [], text };
    stage.actions = text ? [action] : [];
  }
  await openCandidate({ qelCaid: 'A10071', applicantId, job: { id: 'P10071-1' }, source: 'Test' });
  return { ...visitor, book, application: application! };
}
async function chooseStage(stage: string) {
  await button(/^Stage: /).click();
  await page.getByRole('option', { name: stage }).click();
}
async function moveTo(stage: string) {
  await chooseStage(stage);
  await expect.element(button(`Stage: ${stage}`)).toBeInTheDocument();
}
const feedbackQuestion = page.getByText('Request feedback?');
const offerQuestion = page.getByText('Send an offer?');

test('In the last stage before the decision, the user can request feedback and then send one offer', async () => {
  const fireEvent = vi.spyOn(Tracker.events, 'fire');
  const { book, conditions, world } = await open('T10071-1');
  await moveTo('Trial shift');
  await button('Choose people').click();
  await button('Choose people').last().click();
  await userEvent.keyboard('tove');
  await page.getByText('Tove Eriksen', { exact: true }).last().click();
  await button('Apply').click();
  expect(offerQuestion.elements()).toEqual([]);
  await button('Send').click();
  await expect.element(offerQuestion).toBeVisible();
  await button('Continue').click();
  await page.getByLabelText('Pay ($)').fill('21.50');
  await page.getByLabelText('First day').fill('2027-03-01');
  // The offer is sent, but all responses are lost.
  conditions.add({ address: '/offer', status: 500, isDone: true });
  await button('Send').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await button('Send').click();
  await expect.element(page.getByText('Waiting for an answer')).toBeVisible();
  expect(book.offers).toMatchObject([
    { salary: { minimumPay: '21.50', payPeriod: 'HOUR' }, startDate: '2027-03-01' },
  ]);
  const offerEmails = world.outbox.filter(({ subject }) => subject.startsWith('An offer'));
  expect(offerEmails).toHaveLength(1);
  const feedbackEvents = fireEvent.mock.calls.filter(([action]) =>
    action.startsWith('Send Feedback Request'),
  );
  const definitionIds = feedbackEvents.map(([, record]: any) => record.dimension05);
  expect(definitionIds).toEqual(['HIR:0083:20220408', 'HIR:0086:20220408', 'HIR:0091:20220408']);

  await button('Withdraw').click();
  await button('Withdraw').last().click();
  await expect.element(page.getByText('Withdrawn')).toBeVisible();
  expect(book.offers).toMatchObject([{ state: 'WITHDRAWN' }]);
});

test('The user isn’t prompted to request feedback that the stage requests itself', async () => {
  const { application } = await open('T10071-2');
  application.posting.stages[1]!.actions = [
    { trigger: 'STAGE_REACHED', type: 'REQUEST_FEEDBACK', recipients: ['W1004'] },
  ];
  const expectNoQuestion = async () => {
    await delay(300);
    expect(feedbackQuestion.query()).toBeNull();
    expect(offerQuestion.query()).toBeNull();
  };
  await moveTo('Phone call');
  await expectNoQuestion();
  await moveTo('Trial shift');
  await expect.element(offerQuestion).toBeVisible();
  expect(feedbackQuestion.query()).toBeNull();
  await button('Skip').click();
  await moveTo('Not selected');
  await expectNoQuestion();
  // A move back to an earlier stage asks no questions.
  await moveTo('New');
  await expectNoQuestion();
  // Once the user has skipped the question for a job, it isn't asked again.
  await moveTo('Trial shift');
  await expectNoQuestion();
});

test('A stage that sends a message says so before the user moves a candidate there', async () => {
  const { application, world } = await open('T10071-1', { 'Phone call': 'We will call you.' });
  const emailsToApplicant = () =>
    world.outbox.filter(({ to }) => to === application.applicant.email).map(({ text }) => text);
  const emailsBefore = emailsToApplicant();
  await button('Stage: New').click();
  const phoneCall = page.getByRole('option', { name: 'Phone call' });
  const trialShift = page.getByRole('option', { name: 'Trial shift' });
  await expect.element(phoneCall).toHaveTextContent('Sends a message');
  await expect.element(trialShift).not.toHaveTextContent('Sends a message');
  expect(emailsToApplicant()).toEqual(emailsBefore);
  await phoneCall.click();
  await expect.element(page.getByText('Abel was told by email.')).toBeVisible();
  expect(emailsToApplicant()).toEqual([...emailsBefore, 'We will call you.']);
});

test('Rejecting a candidate withdraws their offer, even if the service leaves it open', async () => {
  const { application, book, holdNextAnswer, conditions } = await open('T10071-1');
  const draft = { text: 'Welcome', startDate: '2099-03-01', requestId: 'o1' };
  await fetch(`/canman-rem/account/A10071/application/${application.id}/offer`, {
    method: 'POST',
    body: JSON.stringify(draft),
  });
  // While the page can't check for open offers, the candidate stays in their stage.
  conditions.add({ address: '/offer', method: 'GET', status: 503 });
  await chooseStage('Not selected');
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  expect(application.stage.name).toBe('New');
  conditions.clear();

  const releaseAnswer = holdNextAnswer('/status');
  await chooseStage('Not selected');
  await expect.poll(() => book.offers[0]!.state).toBe('WITHDRAWN');
  await expect.element(button('Hire')).toHaveAttribute('aria-disabled', 'true');
  // The service leaves the offer open when it changes the status.
  book.offers[0]!.state = 'SENT';
  releaseAnswer();
  await expect.poll(() => book.offers[0]!.state).toBe('WITHDRAWN');
});

test('A candidate can be rejected if the hiring service has no offers', async () => {
  const { application, conditions } = await open('T10071-1');
  conditions.add({ address: '/offer', status: 404 });
  await moveTo('Not selected');
  expect(application.stage.name).toBe('Not selected');
});
