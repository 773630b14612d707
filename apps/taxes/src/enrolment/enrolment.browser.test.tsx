import { UserCancellationError } from '@vandrel/framework/errors';
import { askBeforeLeaving } from '@vandrel/framework/open-outside';
import { askAs } from '@vandrel/sandbox/for-tests';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { expect, test } from 'vitest';
import { page } from 'vitest/browser';
import { manifest } from '../manifest';
import { taxApps } from '../shared/codes';

const radio = (name: string | RegExp) => page.getByRole('radio', { name });
const ohioAgency = /^Ohio Department of Job and Family Services/;
const open = (username = 'admin') =>
  openApplication(manifest, taxApps.payments, username, { caid: 'A10071' });

const cole = { ueid: 'guid-cbennett-bennett' };
const ohioAddress = '/companytaxes-rem/company/A10071/agencies/OH-UI';
const colleagueChoosesSigner = (visitor: Awaited<ReturnType<typeof open>>, signatory: object) =>
  askAs(visitor, 'cbennett', `PUT ${ohioAddress}/envelopes`, { signatory });

async function nameSignatory(name: RegExp) {
  const visitor = await open();
  await button(ohioAgency).click();
  await radio('Fiskon pays it').click();
  await button('Continue').dblClick();
  await radio(name).click();
  await button('Continue').dblClick();
  return visitor;
}

test('An enrollment resumes where the user left it, and each step is saved once', async () => {
  const { bodiesSentTo, conditions } = await nameSignatory(/^Nora Okafor/);
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
  await expect.element(page.getByText('Ready since today')).toBeVisible();
  expect(bodiesSentTo('/fiskon')).toEqual([
    { currentStep: 'FISKON_CHOOSE_SIGNATORY_STEP' },
    { currentStep: 'FISKON_DOCUMENT_STATUS_STEP' },
  ]);
  await button('Back').click();
  await expect.element(page.getByText('nora.okafor@example.com')).toBeVisible();
  await button('Finish later').click();
  await button(ohioAgency).click();
  await expect.element(page.getByText('nora.okafor@example.com')).toBeVisible();
  await button('Continue').click();

  askBeforeLeaving(() => Promise.reject(new UserCancellationError('This page stays.')));
  const sign = button(/^Sign /);
  conditions.add({ address: 'signingUrls', status: 500, times: 1 });
  await sign.click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await sign.dblClick();
  await expect.element(page.getByText('Something went wrong')).not.toBeInTheDocument();
  expect(bodiesSentTo('signingUrls')).toHaveLength(2);

  // The service may leave out the recipient.
  const content = [
    { envelopeId: 'E1', documentNames: ['Here'] },
    { envelopeId: 'E2', documentNames: ['On paper'], signingMethod: 'EMAIL' },
  ];
  conditions.add({ address: '/envelopes', body: { content } });
  await button('Back').click();
  await button('Continue').click();
  await expect.element(button('Sign Here')).toBeVisible();
  expect(button('Sign On paper').elements()).toEqual([]);
});

test('An enrollment resumes where the user left it, even if the service doesn’t remember the step', async () => {
  const { alter } = await nameSignatory(/^Nora Okafor/);
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
  alter('/agencies/OH-UI', (one) => delete one.fiskonEnablementWorkflow);
  await button('Finish later').click();
  await button(ohioAgency).click();
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
});

test('Only the named signer can sign, and a user who leaves is told that a signature is missing', async () => {
  await nameSignatory(/^Cole Bennett/);
  await expect.element(page.getByText('Cole Bennett has to sign.')).toBeVisible();
  expect(button(/^Sign /).elements()).toEqual([]);
  await button('Back to all agencies').click();
  await button('Cancel').click();
  await expect.element(page.getByText('Waiting for signatures')).toBeVisible();
  await button('Back to all agencies').click();
  await button('Leave').click();
  await expect
    .element(button(/^Ohio Department of Job and Family Services.*Action needed/))
    .toBeVisible();
});

test('Replacing a signer whom a colleague has named needs confirmation', async () => {
  const visitor = await open();
  await button(ohioAgency).click();
  await radio('Fiskon pays it').click();
  await button('Continue').click();
  await radio(/^Nora Okafor/).click();
  await colleagueChoosesSigner(visitor, cole);
  await button('Continue').click();
  await expect.element(page.getByText('Change the signer?')).toBeVisible();
  expect(visitor.bodiesSentTo('/envelopes')).toEqual([{ signatory: cole }]);
  await button('Yes, change').click();
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
});

test('Missing documents are created for the signer whom a colleague has chosen in the meantime', async () => {
  const visitor = await nameSignatory(/^Nora Okafor/);
  await expect.element(page.getByText('Your signature is needed')).toBeVisible();
  visitor.conditions.add({ address: '/envelopes', method: 'GET', body: { content: [] } });
  await button('Back').click();
  await button('Continue').click();
  await expect.element(button('Create documents')).toBeVisible();
  await colleagueChoosesSigner(visitor, cole);
  const sentBefore = visitor.bodiesSentTo('/envelopes').length;
  visitor.conditions.add({ address: '/agencies/OH-UI', method: 'GET', status: 503 });
  await button('Create documents').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  expect(visitor.bodiesSentTo('/envelopes')).toHaveLength(sentBefore);

  visitor.conditions.clear();
  visitor.conditions.add({ address: '/envelopes', method: 'GET', body: { content: [] } });
  await button('Create documents').click();
  await expect.poll(() => visitor.bodiesSentTo('/envelopes').length).toBe(sentBefore + 1);
  expect(visitor.bodiesSentTo('/envelopes').at(-1)).toMatchObject({ signatory: cole });
});

test('Declining an agency needs confirmation, and a failure changes nothing', async () => {
  const { bodiesSentTo, conditions } = await open();
  await button(ohioAgency).click();
  await button('Finish later').click();
  await button(ohioAgency).click();
  expect(bodiesSentTo('/fiskon')).toEqual([]);
  await button('Continue').click();
  await expect.element(page.getByText('Choose one of them.')).toBeVisible();
  await radio('Our company pays it').click();
  await button('Continue').click();
  await button('Cancel').click();
  // A colleague has got all signatures in the meantime.
  conditions.add({
    address: '/agencies/OH-UI',
    body: { fiskon: { status: 'VANDREL_APPROVAL_NEEDED' } },
    times: 1,
  });
  await button('Continue').click();
  await expect.element(page.getByText('Everything has been signed')).toBeVisible();
  expect(bodiesSentTo('/decline')).toEqual([]);
  conditions.add({ address: '/decline', refusal: 'Not today.', times: 1 });
  await button('Continue').click();
  await button('Pay it ourselves').click();
  await expect.element(page.getByText('Not today.')).toBeVisible();
  await button('Continue').click();
  await button('Pay it ourselves').click();
  await expect
    .element(button(/^Ohio Department of Job and Family Services.*Declined/))
    .toBeVisible();
});

test('An enrollment can’t be changed any more once everything is signed', async () => {
  const { bodiesSentTo, conditions } = await nameSignatory(/^Nora Okafor/);
  await button('Back').click();
  await expect.element(page.getByText('nora.okafor@example.com')).toBeVisible();
  const savedBefore = bodiesSentTo('/fiskon').length;
  conditions.add({
    address: '/agencies/OH-UI',
    body: { fiskon: { status: 'VANDREL_APPROVAL_NEEDED' } },
  });
  await button('Continue').click();
  await expect.element(page.getByText('Your signature is needed')).not.toBeInTheDocument();
  expect(bodiesSentTo('/fiskon')).toHaveLength(savedBefore);
});

test('An enrollment that a colleague has declined continues only if the user decides so again', async () => {
  const visitor = await nameSignatory(/^Nora Okafor/);
  await button('Back').click();
  await expect.element(page.getByText('nora.okafor@example.com')).toBeVisible();
  await askAs(visitor, 'cbennett', `POST ${ohioAddress}/fiskon/decline`, { envelopeIds: [] });
  await button('Finish later').click();
  await button(/^Ohio Department of Job and Family Services.*Declined/).click();
  await expect.element(radio('Fiskon pays it')).not.toBeChecked();
});

test('An agency whose tax ID is being replaced asks for the new one', async () => {
  const visitor = await open();
  await askAs(
    visitor,
    'cbennett',
    'DELETE /companytaxes-rem/company/A10071/agencies/OH-TAX/taxpayerId',
  );
  await button(ohioAgency).click();
  await button('Finish later').click();
  await button(/^Ohio Department of Taxation.*Action needed/).click();
  await expect
    .element(page.getByText('We’ll start paying this agency again once you enter it.'))
    .toBeVisible();
  expect(page.getByText('There is nothing to do').elements()).toEqual([]);
});

test('Users with read-only access see each enrollment step locked', async () => {
  const { bodiesSentTo } = await open('bookkeeper');
  await button(ohioAgency).click();
  for (const step of ['Who pays this agency from now on?', 'Who signs for your company?']) {
    await expect
      .element(page.getByRole('region', { name: step }).getByText('You can’t change this'))
      .toBeVisible();
    await button('Continue').click();
  }
  await expect.element(page.getByText('No documents yet')).toBeVisible();
  expect(button(/Finish later|Sign|Make/).elements()).toEqual([]);
  expect(bodiesSentTo('companytaxes')).toEqual([]);
});

test('A signer’s phone number is taken from the contacts, and a corrected one is saved', async () => {
  const visitor = await open();
  const edith = { contactId: '10071-C3', name: 'Edith Finch', email: 'edith.finch@example.com' };
  await colleagueChoosesSigner(visitor, edith);
  await askAs(visitor, 'cbennett', `PATCH ${ohioAddress}/fiskon`, {
    currentStep: 'FISKON_CHOOSE_SIGNATORY_STEP',
  });
  await button(ohioAgency).click();
  await expect.element(page.getByText('(614) 555-0119')).toBeVisible();
  expect(page.getByText('has no phone number').elements()).toEqual([]);

  await button('Change').click();
  await button('Yes, change').click();
  await page.getByLabelText('Phone').fill('614 555 0100');
  // The correction stays while the user looks at another person.
  for (const name of [/Bennett/, /^Edith/]) await radio(name).click();
  visitor.conditions.add({ address: '/envelopes', method: 'PUT', status: 500, times: 1 });
  await button('Continue').click();
  await expect.element(page.getByText('Something went wrong')).toBeVisible();
  await button('Continue').click();
  await expect.element(page.getByText('Edith Finch has to sign.')).toBeVisible();
  await button('Back').click();
  await expect.element(page.getByText('(614) 555-0100')).toBeVisible();
});

test('A signer can have a phone number in another country', async () => {
  const { alter, bodiesSentTo } = await open();
  const phone = '442079460018';
  const communication = {
    telecom: [{ subscriber: phone }],
    email: [{ emailAddress: 'ian@example.com' }],
  };
  alter('/contacts', ({ content }) =>
    Object.assign(content.at(-1), { firstName: 'Ian', communication }),
  );
  await button(ohioAgency).click();
  await radio('Fiskon pays it').click();
  await button('Continue').click();
  await radio(/^Ian /).click();
  await button('Continue').click();
  await expect.element(page.getByText('has to sign.')).toBeVisible();
  expect(bodiesSentTo('/envelopes')).toMatchObject([{ signatory: { phone } }]);
});
