import { EventingService } from '@vandrel/framework/eventing';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { pageVariables } from '@vandrel/framework/page';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { AssessmentQuestions, CompletedAssessment } from '../data/assessments';
import { manifest } from '../manifest';

const caid = 'A10071';
const openAssignedReviews = () =>
  openApplication(manifest, 'HRO_PERF', 'supervisor', {
    caid,
    context: { viewId: 'prPerformanceView', viewContext: 'assigned' },
  });

test('A review can’t be edited while it is being saved, and is submitted once if the response is lost', async () => {
  const { bodiesSentTo, holdNextAnswer, loseNextAnswer } = await openAssignedReviews();
  await button(/^Marisol Alvarez Craft and care/).click();
  await expect.element(page.getByLabelText('Your answer')).toBeVisible();
  const fields = document.querySelector<HTMLElement>('.assessments-form')!.parentElement!;
  const releaseSave = holdNextAnswer('isFinal=false');
  await button('Save').click();
  expect(fields.inert).toBe(true);
  releaseSave();
  await expect.poll(() => fields.inert).toBe(false);

  loseNextAnswer('isFinal=true');
  await button('Submit').click();
  await button('Yes, submit').dblClick();
  await expect.element(page.getByText('To complete')).toBeVisible();
  expect(button(/^Marisol Alvarez Craft and care/).query()).toBe(null);
  expect(bodiesSentTo('isFinal=true')).toHaveLength(1);
});

test('Changes made after a lost response to a submission aren’t reported as submitted', async () => {
  const { conditions, bodiesSentTo, holdNextAnswer, loseNextAnswer } = await openAssignedReviews();
  await button(/^Marisol Alvarez Craft and care/).click();
  const answer = page.getByLabelText('Your answer');
  await expect.element(answer).toBeVisible();
  const submit = async () => {
    await button('Submit').click();
    await button('Yes, submit').click();
  };
  conditions.add({ address: '/assessments/', status: 403, times: 1 });
  await submit();
  await expect.element(page.getByText('Someone else changed this')).toBeVisible();
  const releaseSubmission = holdNextAnswer('isFinal=true');
  loseNextAnswer('isFinal=true');
  await submit();
  await expect.poll(() => bodiesSentTo('isFinal=true')).toHaveLength(1);
  conditions.add({ address: '/questions', status: 503, times: 4 });
  releaseSubmission();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await answer.fill('Something else.');
  await submit();
  await expect.element(page.getByText('as you first sent it')).toBeVisible();
  await expect.element(answer).toHaveValue('Something else.');
});

const managerAssessmentOfMarisol = ({ world }: Awaited<ReturnType<typeof openApplication>>) =>
  world
    .book('performance reviews', caid)
    .reviews.find(({ record }) => record.title === 'Craft and care')!
    .assessments.find(({ type, reviewee }) => type === 'manager' && reviewee.weid === 'W1000')!;

test('A review that was submitted meanwhile can’t be reassigned', async () => {
  const visitor = await openApplication(manifest, 'HRO_PERF', 'admin', { caid });
  await button(/^Craft and care/).click();
  await button('Marisol Alvarez').click();
  await button('Reassign').click();
  const luca = page.getByRole('option', { name: /Luca Haas/ });
  await expect.element(luca).toBeVisible();
  managerAssessmentOfMarisol(visitor).status = 'completed';
  await luca.click();
  await expect.element(page.getByText('Someone else changed this')).toBeVisible();
  expect(visitor.bodiesSentTo('/reviewer')).toEqual([]);
});

test('A review that was submitted on a phone can’t be overwritten from an older window', async () => {
  const visitor = await openAssignedReviews();
  await button(/^Marisol Alvarez Craft and care/).click();
  await page.getByLabelText('Your answer').fill('She trains others.');
  managerAssessmentOfMarisol(visitor).status = 'completed';
  await button('Save').click();
  await expect.element(page.getByText('Someone else changed this')).toBeVisible();
  expect(visitor.bodiesSentTo('isFinal=')).toEqual([]);
});

test.each([
  ['the page is hidden', () => document.dispatchEvent(new Event('visibilitychange'))],
  [
    'the user is idle',
    () =>
      void inject(EventingService).announce('test', 'VANDREL_IDLE_USER_EVENT', { type: 'warning' }),
  ],
])('A review in progress is saved automatically when %s', async (_when, trigger) => {
  const { bodiesSentTo } = await openAssignedReviews();
  await button(/^Marisol Alvarez Craft and care/).click();
  await expect.element(page.getByLabelText('Your answer')).toBeVisible();
  vi.spyOn(document, 'hidden', 'get').mockReturnValue(true);
  trigger();
  await page.getByLabelText('Your answer').fill('She has trained three people.');
  expect(bodiesSentTo('isFinal')).toEqual([]);
  trigger();
  await expect.poll(() => JSON.stringify(bodiesSentTo('isFinal=false'))).toContain('three people');
});

test('Saving a review keeps and shows the answer that the user has entered in another window', async () => {
  const { alter, bodiesSentTo } = await openAssignedReviews();
  await button(/^Marisol Alvarez Craft and care/).click();
  const answer = page.getByLabelText('Your answer');
  await expect.element(answer).toBeVisible();
  alter('/questions', ({ content }: { content: AssessmentQuestions }) => {
    for (const { questions } of content.sections)
      for (const question of questions)
        if (question.isWrittenResponseRequired) question.writtenResponse = 'From the phone.';
  });
  await button('Save').click();
  await expect.element(answer).toHaveValue('From the phone.');
  expect(JSON.stringify(bodiesSentTo('isFinal=false'))).toContain('From the phone.');
});

test('A review can’t be reassigned to its subject or current reviewer, and a refused change can be retried', async () => {
  const { conditions, loseNextAnswer } = await openApplication(manifest, 'HRO_PERF', 'admin', {
    caid,
  });
  await button(/^Craft and care/).click();
  await button('Marisol Alvarez').click();
  await button('Reassign').click();
  await expect.element(page.getByRole('option', { name: /Nora Okafor/ })).toBeVisible();
  const names = page
    .getByRole('option')
    .elements()
    .map(({ textContent }) => textContent);
  expect(names.filter((name) => /Marisol|Tove/.test(name))).toEqual([]);
  conditions.add({ address: '/reviewer', refusal: 'Not today.', times: 1 });
  await page.getByRole('option', { name: /Luca Haas/ }).click();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await button('Reassign').click();
  loseNextAnswer('/reviewer', 504);
  await page.getByRole('option', { name: /Luca Haas/ }).click();
  await expect.element(page.getByText('The review is reassigned.')).toBeVisible();
  await expect.element(page.getByRole('dialog').getByText('Luca Haas')).toBeVisible();
});

test('A review can’t be reassigned to an employee who has left', async () => {
  const { world } = await openApplication(manifest, 'HRO_PERF', 'admin', { caid });
  await expect.element(button(/^Craft and care/)).toBeVisible();
  const company = world.company(caid)!;
  const leavers = company.people.filter(({ weid }) => ['W1001', 'W1004'].includes(weid));
  for (const one of leavers) one.status = 'left';
  company.people = company.people.filter((one) => !leavers.includes(one));
  company.inactivePeople = [...company.inactivePeople, ...leavers];
  await button(/^Craft and care/).click();
  await button('Delia Jankowski').click();
  await button('Reassign').click();
  await expect.element(page.getByRole('option', { name: /Luca Haas/ })).toBeVisible();
  expect(page.getByRole('option', { name: /Cole Bennett|Tove Eriksen/ }).elements()).toEqual([]);
});

test('A closed review can’t be reassigned', async () => {
  await openApplication(manifest, 'HRO_PERF', 'admin', { caid });
  await button('Past reviews').click();
  await button(/^Monthly check-in/)
    .first()
    .click();
  await button('Omar Khalil').click();
  await expect.element(page.getByRole('dialog').getByText('Not started')).toBeVisible();
  expect(button('Reassign').elements()).toEqual([]);
});

test('A review is reopened even if the response is lost', async () => {
  const { loseNextAnswer } = await openApplication(manifest, 'HRO_PERF', 'admin', { caid });
  await button(/^Craft and care/).click();
  await button('Marisol Alvarez').click();
  await button('Read').first().click();
  loseNextAnswer('/reopen');
  await button('Reopen').click();
  await expect.element(page.getByText('The review is open again.')).toBeVisible();
});

test.each([true, false])(
  'Reviews to confirm are loaded and shown only if employees can confirm reviews (%s)',
  async (isOn) => {
    pageVariables.publish({
      vandrelDynamic: { landing: { featureSwitches: { HRC_SHOW_FINALIZED_REVIEWS_TOGGLE: isOn } } },
    });
    const { alter, fetch, bodiesSentTo } = await openApplication(manifest, 'HRO_EMP', 'employee', {
      caid,
      context: { viewId: 'prEmployeeView' },
    });
    await expect.element(page.getByText('No reviews to complete')).toBeVisible();
    const waiting = page.getByRole('region', { name: 'To read and confirm' });
    if (isOn) await expect.element(waiting).toBeVisible();
    const isRequested = fetch.mock.calls.some(([address]) =>
      `${address}`.includes('/reviewee/assessments'),
    );
    expect(isRequested).toBe(isOn);
    const hasOtherTasks = page.getByRole('region').elements().length > 1;
    expect(hasOtherTasks).toBe(isOn);
    if (!isOn) return;
    await waiting.getByRole('button').first().click();
    await expect.element(button('Confirm')).toBeVisible();
    // The reviewer has changed the assessment after it was reopened.
    alter('/assessments/', ({ content }: { content: CompletedAssessment }) => {
      for (const { questions } of content.sections ?? [])
        questions[0]!.writtenResponse = 'Late every day.';
    });
    await button('Confirm').click();
    await expect.element(page.getByText('This review has changed')).toBeVisible();
    await expect.element(page.getByText('Late every day.').first()).toBeVisible();
    expect(bodiesSentTo('/acknowledgment')).toEqual([]);
    await button('Confirm').click();
    await expect
      .element(page.getByText('Your supervisor can see that you’ve read it'))
      .toBeVisible();
  },
);

test('Confirming a review that was already confirmed in another window doesn’t overwrite the comment', async () => {
  pageVariables.publish({
    vandrelDynamic: { landing: { featureSwitches: { HRC_SHOW_FINALIZED_REVIEWS_TOGGLE: true } } },
  });
  const { alter, bodiesSentTo } = await openApplication(manifest, 'HRO_EMP', 'employee', {
    caid,
    context: {
      viewId: 'prEmployeeView',
    },
  });
  await page
    .getByRole('region', { name: 'To read and confirm' })
    .getByRole('button')
    .first()
    .click();
  await expect.element(button('Confirm')).toBeVisible();
  alter('/assessments/', ({ content }: { content: CompletedAssessment }) => {
    content.acknowledgmentDate = '2026-12-23T15:00:00Z';
  });
  await button('Confirm').click();
  await expect.element(page.getByText('You already confirmed this')).toBeVisible();
  expect(bodiesSentTo('/acknowledgment')).toEqual([]);
});

test('A reviewer can continue a review from its details, even if the service doesn’t name the reviewer', async () => {
  const { conditions } = await openApplication(manifest, 'HRO_PERF', 'supervisor', { caid });
  await inject(GlobalStateService).setState({ app: { id: 'HRO_PERF' } as never });
  conditions.add({ withoutSandboxOnly: true });
  await button(/^Craft and care/).click();
  await button('Marisol Alvarez').click();
  await button('Continue').click();
  await expect
    .element(page.getByRole('heading', { level: 1, name: 'Marisol Alvarez' }))
    .toBeVisible();
  await expect.element(page.getByLabelText('Your answer')).toBeVisible();
});

test('A score that no longer exists is saved with its text, but without its ID', async () => {
  const { alter, bodiesSentTo } = await openAssignedReviews();
  alter('/questions', ({ content }) => {
    content.sections[0].questions[0].score = { id: 77, value: 9, title: 'Beyond' };
  });
  await button(/^Marisol Alvarez Craft and care/).click();
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('isFinal=false')).toHaveLength(1);
  const [{ questions }] = bodiesSentTo('isFinal=false')[0];
  expect(questions[0].score).toEqual({ value: 9, description: '9, Beyond' });
});

test('Peers can be chosen for every employee in a review, even if the service doesn’t list them again', async () => {
  const { alter } = await openApplication(manifest, 'HRO_PERF', 'supervisor', { caid });
  alter('peer-assignments', ({ content }) => {
    for (const { review } of content) delete review.reviewees;
  });
  await page.getByRole('tab', { name: 'Assigned to me' }).click();
  await button(/^Working together/).click();
  await expect
    .element(page.getByRole('listitem').filter({ hasText: 'Anika Chowdhury' }))
    .toBeVisible();
});

test('A peer who starts their review before their removal is saved remains a reviewer', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'HRO_PERF', 'supervisor', {
    caid,
  });
  let isReviewStarted = false;
  alter('peer-assignments', ({ content }) => {
    // The service can send a status ID that the portal doesn't know.
    const reviewers = {
      WEIdsStatuses: ['W1000', 'W1003'].map((ReviewerWEId) => ({
        ReviewerWEId,
        AssessmentStatusId: 7,
      })),
    };
    for (const { review } of content) {
      review.isReviewStarted = isReviewStarted;
      review.definitions.peer.revieweeToReviewers = [{ revieweeWEId: 'W1002', reviewers }];
    }
  });
  await page.getByRole('tab', { name: 'Assigned to me' }).click();
  await button(/^Working together/).click();
  await button('Edit').click();
  await page.getByRole('option', { name: /Marisol Alvarez/ }).click();
  await button('Apply').click();
  isReviewStarted = true;
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/peers')).toHaveLength(1);
  expect(bodiesSentTo('/peers')[0][0].reviewers.WEIds).toEqual(['W1000', 'W1003']);
});

test('Adding a peer keeps those who have started and those whom the user can’t see', async () => {
  const { alter, bodiesSentTo } = await openApplication(manifest, 'HRO_PERF', 'supervisor', {
    caid,
  });
  const started = 'W1000';
  const unseen = 'W1007';
  const WEIdsStatuses = [
    { ReviewerWEId: started, AssessmentStatusId: 2 },
    { ReviewerWEId: unseen, AssessmentStatusId: 5 },
  ];
  alter('peer-assignments', ({ content }) => {
    for (const { review } of content) {
      review.isReviewStarted = true;
      review.definitions.peer.revieweeToReviewers = [
        { revieweeWEId: 'W1002', reviewers: { WEIdsStatuses } },
      ];
    }
  });
  await page.getByRole('tab', { name: 'Assigned to me' }).click();
  await button(/^Working together/).click();
  await expect.element(page.getByText('Marisol Alvarez, people you can’t see: 1')).toBeVisible();
  await button('Edit').click();
  await expect
    .element(page.getByRole('option', { name: /Marisol Alvarez.*Already started/ }))
    .toHaveAttribute('aria-disabled', 'true');
  await page.getByRole('option', { name: /Mathieu Dubois/ }).click();
  await button('Apply').click();
  await button('Save').click();
  await expect.poll(() => bodiesSentTo('/peers')).toHaveLength(1);
  expect(bodiesSentTo('/peers')[0][0].reviewers.WEIds).toEqual([started, unseen, 'W1003']);
});
