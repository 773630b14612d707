import { SETUP_PROGRESS_CHANGED } from '@vandrel/company/setup-tasks';
import { tellChange } from '@vandrel/framework/eventing';
import { ClientSelectionItem } from '@vandrel/framework/global-state';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { delay } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page } from 'vitest/browser';
import type { Task } from '../frame/task';
import { manifest } from '../manifest';
import { setupAreas } from '../setups';
import { signingService } from './signing-service';
import { SubmissionController } from './submit-step';

const continueButton = button('Continue');
/** The user chooses to sign, as the person who bought the firm's services. */
async function userSignsAsOwner() {
  await page.getByText('Signs here, in the portal').click();
  await page.getByLabelText('Title').selectOptions('Owner');
}

/** Opens the signing area of a company. No other activity has to be completed first. */
async function openSigning() {
  const { world, conditions, alter } = await openApplication(
    manifest,
    'CsoDocumentSigningApp',
    'owner',
    { caid: 'A10170' },
  );
  const book = world.book('onboarding', 'A10170');
  for (const activity of book.activitiesOf(setupAreas.CsoDocumentSigningApp.templateName).flat())
    activity.waitsForActivities = [];
  tellChange(SETUP_PROGRESS_CHANGED);
  return { signing: book.signing, conditions, alter };
}

test('A colleague’s choice of signatory and documents isn’t overwritten without a warning', async () => {
  const { signing } = await openSigning();
  await button(/Sign documents/).click();
  await userSignsAsOwner();
  const ana = {
    firstName: 'Ana',
    lastName: 'Rye',
    emailAddress: 'ana@example.com',
    title: 'Partner',
  };
  // Meanwhile, a colleague chooses Ana.
  signing.chooseSignatory({ caid: 'A10170', authorizedSignatory: true, ...ana });
  await continueButton.click();
  await expect
    .element(page.getByText('Someone else changed this while you were editing'))
    .toBeVisible();
  expect(signing.signatories.current).toMatchObject(ana);
  await continueButton.click();
  await expect.element(page.getByText('What do you want to sign now?')).toBeVisible();
  expect(signing.signatories.current).toMatchObject({ purchasingAuthority: true, title: 'Owner' });

  // The colleague deselects tax payments, and the user deselects paper checks.
  const [agreement, , paperChecks, unemployment] = signing.documents;
  signing.select([paperChecks!.id, unemployment!.id]);
  await page.getByLabelText(paperChecks!.name).click();
  await continueButton.click();
  // The text says that this is only possible until the set-up is submitted.
  await expect
    .element(page.getByText(/until you submit the setup.*you pay your taxes yourself/))
    .toBeVisible();
  await button('Complete later').click();
  await expect
    .poll(() => signing.documents.filter((document) => document.isSelected))
    .toEqual([agreement, unemployment]);
});

test('A document of an unknown kind can be selected for signing', async () => {
  const { alter } = await openSigning();
  alter('/document-tasks', ({ content = [] }) => {
    for (const task of content) task.type = task.type.replace('TAX_PAYMENT', 'POWER_OF_ATTORNEY');
  });
  await button(/Sign documents/).click();
  await userSignsAsOwner();
  await continueButton.click();
  await expect
    .element(page.getByRole('group', { name: 'Other documents' }).getByRole('checkbox'))
    .toBeChecked();
});

test('The service agreement continues even if the service reports completed steps late', async () => {
  const { alter } = await openApplication(manifest, 'CsoMsaApp', 'owner', { caid: 'A10172' });
  alter('/user-registration-groups/', ({ content }) => {
    for (const name of ['touAck', 'legalInformationComplete', 'signatorySelectionComplete'])
      delete content?.[name];
  });
  await button('Accept and continue').click();
  await expect.element(page.getByLabelText('Legal name')).toBeVisible();
  await continueButton.click();
  await userSignsAsOwner();
  await continueButton.click();
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
});

test('The previous signatory can be chosen again after a change whose response was lost', async () => {
  const { signing, conditions } = await openSigning();
  // The service sends the phone number as a number instead of a text.
  conditions.add({ address: '/signatory', inOtherForms: true });
  const ana = {
    firstName: 'Ana',
    lastName: 'Rye',
    emailAddress: 'ana@example.com',
    phoneNumber: '6145550100',
    title: 'Partner',
  };
  signing.chooseSignatory({ caid: 'A10170', authorizedSignatory: true, ...ana });
  await button(/Sign documents/).click();
  await userSignsAsOwner();
  // The new signatory is saved, but the response is lost.
  conditions.add({ address: '/signatory', method: 'POST', status: 504, isDone: true, times: 1 });
  await continueButton.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(signing.signatories.current).toMatchObject({ purchasingAuthority: true });
  await page.getByText('Someone else', { exact: true }).click();
  await continueButton.click();
  await expect.element(page.getByText('What do you want to sign now?')).toBeVisible();
  expect(signing.signatories.current).toMatchObject(ana);
});

test('The signatory can type a title if the list of titles doesn’t load', async () => {
  const { signing, conditions } = await openSigning();
  conditions.add({ address: '/signatory-titles', status: 500 });
  await button(/Sign documents/).click();
  await page.getByText('Signs here, in the portal').click();
  await page.getByLabelText('Title').fill('Managing partner');
  await continueButton.click();
  await expect.element(page.getByText('What do you want to sign now?')).toBeVisible();
  expect(signing.signatories.current).toMatchObject({ title: 'Managing partner' });
});

test.each([
  ['the submission', '/progress'],
  ['the progress', '/submission/'],
])(
  'A setup that a colleague has submitted isn’t submitted again, even if only %s shows it',
  async (_, silentAddress) => {
    const { world, bodiesSentTo, conditions } = signInToSandbox('owner');
    const { caid, displayId: cltAcctNbr } = world.company('A10172')!;
    const submission = new SubmissionController({
      company: { caid, cltAcctNbr, isInternalUser: false },
    } as Task);
    world.book('onboarding', caid).submission.submit({ hasPriorWages: false });
    conditions.add({ address: silentAddress, body: {} });
    await submission.submitting.run();
    expect(bodiesSentTo('/submission/')).toEqual([]);
  },
);

test.each<[string, object[] | undefined, string]>([
  ['IN_REVIEW', undefined, 'PENDING'],
  ['REJECTED', [{ errorCode: 'SETUP341' }], 'FAILED'],
])(
  'A submission with the status %s and the errors %j shows as %s',
  (overallStatus, errors, status) => {
    const submission = new SubmissionController({} as Task);
    submission.refreshingSubmission.load.value = { overallStatus, errors } as never;
    expect(submission.statusWith(undefined)).toBe(status);
  },
);

/** Creates a set-up that the client has submitted and that has failed. */
function failedSubmission() {
  const { world, conditions } = signInToSandbox('staff');
  const { caid, displayId: cltAcctNbr } = world.company('A10172')!;
  const { submission: storedSubmission } = world.book('onboarding', caid);
  storedSubmission.submit({ hasPriorWages: false });
  world.setClock(new Date(Date.now() + 60_000));
  return {
    storedSubmission,
    conditions,
    task: {
      company: { caid, cltAcctNbr, isInternalUser: true },
      completeAndStay: async () => {},
    } as Task,
  };
}
/** Staff submit the set-up again, and leave the page before it has succeeded. */
async function staffSubmitAgain() {
  const { storedSubmission, conditions, task } = failedSubmission();
  const submission = new SubmissionController(task);
  const leave = submission.connect();
  const { submit } = signingService;
  vi.spyOn(signingService, 'submit').mockImplementationOnce((...sent) => {
    // The service accepts the setup, but then keeps reporting it as pending.
    conditions.add({ address: '/submission/', body: { overallStatus: 'PENDING' }, isDone: true });
    return submit(...sent);
  });
  await submission.submitting.run();
  for (const end of leave) end();
  return { storedSubmission, conditions };
}

test('A setup that staff submit again is completed even if they leave the page', async () => {
  const { storedSubmission, conditions } = await staffSubmitAgain();
  conditions.clear();
  await expect.poll(() => storedSubmission.isDone, { timeout: 10_000 }).toBe(true);
});

test('A resubmitted setup that staff have completed already isn’t completed a second time', async () => {
  const { storedSubmission, conditions } = await staffSubmitAgain();
  storedSubmission.complete();
  const completed = vi.spyOn(storedSubmission, 'complete');
  const asked = vi.spyOn(signingService, 'submission');
  conditions.clear();
  await expect.poll(() => asked.mock.calls.length, { timeout: 10_000 }).toBe(1);
  await delay(300);
  expect(completed).not.toHaveBeenCalled();
});

test('If staff close the page after submitting a setup again, the next staff member completes it', async () => {
  const { storedSubmission, task } = failedSubmission();
  storedSubmission.repeat();
  const statusShownTo = async (user: 'client' | 'staff') => {
    const submission = new SubmissionController({
      ...task,
      company: { ...task.company, isInternalUser: user === 'staff' },
    });
    const leave = submission.connect();
    await expect
      .poll(() => submission.refreshingSubmission.load.value?.overallStatus)
      .toBe('SUCCESS');
    for (const end of leave) end();
    return submission.statusWith(undefined);
  };
  expect(await statusShownTo('client')).toBe('FAILED');
  expect(storedSubmission.isDone).toBe(false);
  expect(await statusShownTo('staff')).toBe('SUCCESS');
  expect(storedSubmission.isDone).toBe(true);
});

test('A user who may not sign isn’t sent to the service agreement or asked to sign documents', async () => {
  const groupOf = ClientSelectionItem.prototype.getClientPlatformGroup;
  vi.spyOn(ClientSelectionItem.prototype, 'getClientPlatformGroup').mockImplementation(function (
    this: ClientSelectionItem,
  ) {
    return { ...groupOf.call(this), securityRoles: [{ securityRoleID: 'HR_ADMIN' }] };
  });
  await openApplication(manifest, 'CsoDashHomeApp', 'partner', { caid: 'A10172' });
  await expect.element(page.getByText('That’s all for now')).toBeVisible();
  await expect.element(page.getByText('Your service agreement is ready')).not.toBeInTheDocument();
  await expect
    .element(page.getByText('Sign the remaining documents and submit'))
    .not.toBeInTheDocument();
});
