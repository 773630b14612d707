import { Tracker } from '@vandrel/framework/tracking';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { manifest } from '../../manifest';
import { openCandidate } from '../open-candidate';

/** Opens an applicant who is in the first stage. */
async function open(applicantId: string, letters: Record<string, string> = {}) {
  const visitor = await openApplication(manifest, 'HIRING', 'admin', { caid: 'A10071' });
  const { world } = visitor;
  const book = world.book('candidates', 'A10071');
  const [application] = book.applicationsOf(applicantId);
  const { stages } = application!.posting;
  application!.stage = stages[0]!;
  for (const stage of stages)
    stage.actions = letters[stage.name]
      ? [
          {
            trigger: 'STAGE_REACHED',
            type: 'SEND_MESSAGE',
            recipients: [],
            text: letters[stage.name],
          },
        ]
      : [];
  await openCandidate({ qelCaid: 'A10071', applicantId, job: { id: 'P10071-1' }, source: 'Test' });
  return { ...visitor, book, application: application! };
}
async function choose(stage: string) {
  await button(/^Stage: /).click();
  await page.getByRole('option', { name: stage }).click();
}
async function moveTo(stage: string) {
  await choose(stage);
  await expect.element(button(`Stage: ${stage}`)).toBeInTheDocument();
}
const feedback = page.getByText('Request feedback?');
const offer = page.getByText('Send an offer?');

test('In the last stage before the decision, the user can request feedback and then send one offer', async () => {
  const fired = vi.spyOn(Tracker.events, 'fire');
  const { book, conditions, world } = await open('T10071-1');
  await moveTo('Trial shift');
  await button('Choose people').click();
  await button('Choose people').last().click();
  await userEvent.keyboard('tove');
  await page.getByText('Tove Eriksen', { exact: true }).last().click();
  await button('Apply').click();
  expect(offer.elements()).toEqual([]);
  await button('Send').click();
  await expect.element(offer).toBeVisible();
  await button('Continue').click();
  await page.getByLabelText('Pay ($)').fill('21.50');
  await page.getByLabelText('First day').fill('2027-03-01');
  conditions.add({ address: '/offer', status: 500, isDone: true });
  await button('Send').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  conditions.clear();
  await button('Send').click();
  await expect.element(page.getByText('Waiting for an answer')).toBeVisible();
  expect(book.offers).toMatchObject([
    { salary: { minimumPay: '21.50', payPeriod: 'HOUR' }, startDate: '2027-03-01' },
  ]);
  expect(world.outbox.filter(({ subject }) => subject.startsWith('An offer'))).toHaveLength(1);
  const told = fired.mock.calls
    .filter(([name]) => name.startsWith('Send Feedback Request'))
    .map(([, { dimension05 }]: any) => dimension05);
  expect(told).toEqual(['HIR:0083:20220408', 'HIR:0086:20220408', 'HIR:0091:20220408']);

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
  const quiet = async () => {
    await delay(300);
    expect([...feedback.elements(), ...offer.elements()]).toEqual([]);
  };
  await moveTo('Phone call');
  await quiet();
  await moveTo('Trial shift');
  await expect.element(offer).toBeVisible();
  expect(feedback.elements()).toEqual([]);
  await button('Skip').click();
  await moveTo('Not selected');
  await quiet();
  // A move back to an earlier stage asks no questions.
  await moveTo('New');
  await quiet();
  // Once the user has skipped the question for a job, it isn't asked again.
  await moveTo('Trial shift');
  await quiet();
});

test('A stage that sends a message says so before the user moves a candidate there', async () => {
  const { application, world } = await open('T10071-1', { 'Phone call': 'We will call you.' });
  const letters = () =>
    world.outbox.filter(({ to }) => to === application.applicant.email).map(({ text }) => text);
  const before = letters();
  await button('Stage: New').click();
  const [writing, other] = ['Phone call', 'Trial shift'].map((name) =>
    page.getByRole('option', { name }),
  );
  await expect.element(writing!).toHaveTextContent('Sends a message');
  await expect.element(other!).not.toHaveTextContent('Sends a message');
  expect(letters()).toEqual(before);
  await writing!.click();
  await expect.element(page.getByText('Abel was told by email.')).toBeVisible();
  expect(letters()).toEqual([...before, 'We will call you.']);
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
  await choose('Not selected');
  await expect.element(page.getByText('Something went wrong').first()).toBeVisible();
  expect(application.stage.name).toBe('New');
  conditions.clear();

  const letGo = holdNextAnswer('/status');
  await choose('Not selected');
  await expect.poll(() => book.offers[0]!.state).toBe('WITHDRAWN');
  await expect.element(button('Hire')).toHaveAttribute('aria-disabled', 'true');
  book.offers[0]!.state = 'SENT';
  letGo();
  await expect.poll(() => book.offers[0]!.state).toBe('WITHDRAWN');
});
