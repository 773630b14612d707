import { tellChange } from '@vandrel/framework/eventing';
import { placeOf } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { button, openApplication } from '@vandrel/sandbox/screen-for-tests';
import { mapKeys } from 'es-toolkit';
import { expect, test, vi } from 'vitest';
import { page, userEvent } from 'vitest/browser';
import { sandboxClientFor } from '../../../sandbox/for-tests';
import { planPage } from '../../../sandbox/form5500/pages/plan';
import { questionsByKey } from '../../../sandbox/form5500/questionnaire';
import { manifest } from '../../manifest';
import { retirementApps } from '../../shared/codes';
import { chooseCompany, loadCurrentSelection } from '../../shared/current-selection';
import {
  type Filing,
  type FilingAnswers,
  type FilingRecord,
  type Finding,
  filingRels,
  filingsRel,
} from '../records';
import { FILINGS_CHANGED } from './filings';

const open = (app: string, username?: string, caid?: string) =>
  openApplication(manifest, app, username, { caid });
const press = (name: string | RegExp) => button(name).first().click();
const shows = (text: string | RegExp) => expect.element(page.getByText(text).first()).toBeVisible();

/**
 * Opens the last step of the bakery's return. There are no findings, and the plan year has ended.
 */
async function openSigning() {
  const now = new Date('2027-01-04T10:00:00-05:00');
  vi.useFakeTimers({ toFake: ['Date'], now });
  const visitor = await open(retirementApps.form5500);
  visitor.world.setClock(now);
  const { findCompany, follow, read } = sandboxClientFor('admin', visitor);
  const [filing] = await read<Filing[]>(await findCompany(), filingsRel);
  /** Saves answers as a colleague would. */
  const colleagueSaves = (answers: Record<string, string>) => {
    const standardUpdates = mapKeys(
      answers,
      (_, answerKey) => questionsByKey[answerKey]!.question.questionId,
    );
    return follow(filing!, filingRels.save, '/answers', {
      standardUpdates,
      multRowUpdates: {},
      multRowDeletes: {},
    });
  };
  await colleagueSaves({ BUSINESS_CODE: '311811', COVERS_ALL: 'Y', CORRECTIONS_PAID: '180' });
  await follow(filing!, filingRels.save, '/attachments/missing', { reason: 2 });
  await press(/^Attachments/);
  await press('Review');
  await continueToSigning();
  return { ...visitor, colleagueSaves };
}
async function continueToSigning() {
  await expect.element(button('Continue')).toBeVisible();
  // The step doesn't change while the return is being checked.
  await expect.poll(() => button('Continue').element().ariaBusy, { timeout: 5000 }).toBe(null);
  await press('Continue');
}
async function sign(pin: string) {
  await page.getByLabelText('Plan administrator’s name').fill('Nora Okafor');
  await page.getByLabelText('Signer ID').fill('NOKAFOR1');
  await page.getByLabelText('PIN').fill(pin);
}

test('A return is signed once despite a lost response, and the PIN isn’t kept anywhere', async () => {
  const { bodiesSentTo, loseNextAnswer } = await openSigning();
  const logged = vi.spyOn(Tracker.errors, 'log');
  await sign('9999');
  await userEvent.keyboard('{Enter}');
  await shows(/We can’t find a signer with/);
  await expect.element(page.getByLabelText('PIN')).toHaveValue('');
  await expect.element(page.getByLabelText('PIN')).toHaveFocus();
  await userEvent.keyboard('4417');
  await expect.element(page.getByText(/We can’t find a signer with/)).not.toBeInTheDocument();
  loseNextAnswer('/submission');
  await button('Sign and file').dblClick();
  await shows(/^Your return for \d+ was filed on/);
  expect(bodiesSentTo('/submission').map(({ admin }) => admin.pin)).toEqual(['9999', '4417']);
  expect(document.documentElement.outerHTML + JSON.stringify(logged.mock.calls)).not.toMatch(
    /9999|4417/,
  );
  await press('Review');
  await press(/^Plan information/);
  await shows('Plan sponsor');
  await expect.element(button('Edit Plan sponsor')).not.toBeInTheDocument();
});

test('If a colleague has changed a return since the review, it has to be reviewed again before filing', async () => {
  const { colleagueSaves, bodiesSentTo } = await openSigning();
  await colleagueSaves({ SPONSOR_TRADE_NAME: 'Finch & Daughters' });
  await sign('4417');
  await press('Sign and file');
  await shows(/Someone has changed answers since you reviewed this return/);
  expect(bodiesSentTo('/submission')).toEqual([]);
  await press(/^Plan information/);
  await shows('Finch & Daughters');
  await press('Review');
  await continueToSigning();
  await sign('4417');
  await press('Sign and file');
  await shows(/^Your return for \d+ was filed on/);
});

test('A return that a colleague has already filed isn’t filed again', async () => {
  const { alter, bodiesSentTo } = await openSigning();
  alter('/filings', ({ content }) => {
    if (Array.isArray(content))
      Object.assign(content[0], { status: 'FILED', submissionDate: '2027-01-04' });
  });
  await sign('4417');
  await press('Sign and file');
  await shows(/^Your return for \d+ was filed on/);
  expect(bodiesSentTo('/submission')).toEqual([]);
});

test('A return isn’t filed while it can’t be checked for changes, but the next attempt works', async () => {
  const { conditions, bodiesSentTo } = await openSigning();
  await sign('4417');
  conditions.add({ address: '/filings', status: 500, times: 1 });
  await press('Sign and file');
  await shows('The return isn’t filed');
  expect(bodiesSentTo('/submission')).toEqual([]);
  await press('Sign and file');
  await shows(/^Your return for \d+ was filed on/);
});

test('A return can’t be signed before its plan year has ended, even without findings', async () => {
  const { alter } = await open(retirementApps.form5500);
  for (const address of ['/validation', '/answers'])
    alter(address, ({ content }: { content: FilingAnswers }) =>
      Object.assign(content, { findings: [] }),
    );
  await continueToSigning();
  await shows('The plan year hasn’t ended yet. You can sign this return from Jan 1, 2027.');
  await expect.element(button('Sign and file')).toBeDisabled();
});

test('The second signer’s name is cleared when the user answers that there is no second signer', async () => {
  await openSigning();
  await page.getByLabelText('Yes').click();
  await page.getByLabelText('Plan sponsor’s name').fill('Cole Bennett');
  await page.getByLabelText('No').click();
  await page.getByLabelText('Yes').click();
  await expect.element(page.getByLabelText('Plan sponsor’s name')).toHaveValue('');
});

test('Findings are sorted by severity, and lead to where they can be corrected', async () => {
  const { pageId, sections } = planPage;
  const sponsorSection = sections.find(({ displayName }) => displayName === 'Plan sponsor')!;
  const unknownSectionId = 999;
  const findingAboutSponsor = (severity: string, message: string): Finding => ({
    errorCode: message,
    message,
    severity,
    sectionIds: [sponsorSection.sectionId, unknownSectionId],
    pageIds: [pageId],
    answerKeys: [],
  });
  const { alter, bodiesSentTo } = await open(retirementApps.form5500);
  const findings = [
    findingAboutSponsor('warning', 'Look twice'),
    findingAboutSponsor('stop', 'See https://a.example/b now'),
    findingAboutSponsor('error', 'Wrong'),
  ];
  for (const address of ['/validation', '/answers'])
    alter(address, ({ content }: { content: FilingAnswers }) =>
      Object.assign(content, { findings }),
    );
  await press(/^Plan information/);
  await shows('Wrong');
  await press('next page');
  await expect.element(page.getByRole('link', { name: 'https://a.example/b' })).toBeVisible();
  await expect.element(button('Dismiss')).not.toBeInTheDocument();
  await press('next page');
  await press('Dismiss');
  await expect.element(page.getByText('Look twice')).not.toBeInTheDocument();
  expect(bodiesSentTo('/warnings')).toEqual([{ errorCodes: ['Look twice'] }]);
  await page.getByRole('link', { name: 'Plan sponsor' }).click();
  await expect.element(page.getByLabelText('Business code')).toBeVisible();
});

test('A file is attached once despite a lost response, and a reason can replace the auditor’s report', async () => {
  const { loseNextAnswer, alter, bodiesSentTo } = await open(retirementApps.form5500);
  alter('/attachments', ({ content }) => content.attachmentTypes.reverse());
  await press(/^Attachments/);
  await press('Say why');
  await expect.element(button('Continue without it')).toBeDisabled();
  await page.getByLabelText('It was filed with an earlier return.').click();
  await press('Continue without it');
  await shows(/It was filed with an earlier return/);
  expect(bodiesSentTo('/missing')).toEqual([{ reason: 1 }]);

  await press('Choose document type');
  const offered = [
    ...document.querySelectorAll<HTMLInputElement>('[name="attachmentTypeCodes"]'),
  ].map(({ value }) => value);
  expect(offered).toEqual(['AO', 'OT', 'AE', 'LC']);
  await page.getByLabelText('Report of the independent auditor').click();
  await press('Continue');
  loseNextAnswer('/attachments');
  await page
    .getByLabelText('The PDF to attach')
    .upload(new File(['%PDF-1.7'], 'audit.pdf', { type: 'application/pdf' }));
  await shows('audit.pdf');
  await expect.element(page.getByText('The auditor’s report is missing.')).not.toBeInTheDocument();
  await press('Remove audit.pdf');
  await button('Remove').last().click();
  await shows('Nothing is attached.');
});

test('The first questions about a return are already answered, and changed answers need confirmation', async () => {
  const { bodiesSentTo } = await open(retirementApps.form5500, 'admin', 'A10088');
  const insurance = page.getByRole('group', { name: /insurance carriers/ });
  await expect.element(insurance.getByLabelText('Yes')).toBeChecked();
  await insurance.getByLabelText('No').click();
  await press('Continue');
  await press('Check my answers');
  expect(bodiesSentTo('/prerequisites')).toEqual([]);
  await press('Continue');
  await press('Continue anyway');
  await shows(/pages complete/);
  expect(bodiesSentTo('/prerequisites')[0]).toMatchObject({ hasInsurance: 'No' });
});

test('If a colleague has answered the first questions in the meantime, their form is continued', async () => {
  const visitor = await open(retirementApps.form5500, 'admin', 'A10088');
  const insurance = page.getByRole('group', { name: /insurance carriers/ });
  await expect.element(insurance.getByLabelText('Yes')).toBeChecked();
  const { findCompany, follow, read } = sandboxClientFor('admin', visitor);
  const [filing] = await read<Filing[]>(await findCompany('Finch Street Catering'), filingsRel);
  const { inputConfig = [] } = await read<FilingRecord>(filing!, filingRels.form);
  const answers = Object.fromEntries(inputConfig.map(({ name }) => [name, 'No']));
  await follow(filing!, filingRels.save, '/prerequisites', answers);
  await press('Continue');
  await shows(/pages complete/);
  expect(visitor.bodiesSentTo('/prerequisites')).toEqual([answers]);
});

test('Form 8955-SSA asks only for fields that apply, and sends only what was changed about a person', async () => {
  const { bodiesSentTo } = await open(retirementApps.form8955);
  await page
    .getByRole('radiogroup', { name: 'Does the sponsor administer' })
    .getByLabelText('No')
    .click();
  await press('Save');
  await expect.element(page.getByLabelText('Name', { exact: true }).last()).toHaveFocus();
  expect(bodiesSentTo('/form8955')).toEqual([]);
  await userEvent.keyboard('Ada Holt');
  await page.getByLabelText('Phone').first().fill('2165550123');
  await press('Save');
  await shows('The form is saved');
  const [{ fields }] = bodiesSentTo('/form8955');
  expect(fields).toMatchObject({
    isAdministratorSponsor: '',
    administratorName: 'Ada Holt',
    sponsorPhone: '2165550123',
    specialExtension: '',
  });

  await page.getByText('Pavel Novák').click();
  const number = page.getByLabelText('Social Security number').last();
  await number.fill('123-45-678');
  await button('Save').last().click();
  await shows('Enter all nine digits.');
  await number.fill('');
  await page.getByLabelText('Vested amount').fill('$1,250');
  await button('Save').last().click();
  await shows('$1,250.00');
  const [person] = bodiesSentTo('/form8955').at(-1).people;
  expect(person).toEqual({ id: expect.anything(), vestedAmount: 1250 });
  await page.getByText('Pavel Novák').click();
  await page.getByLabelText('Vested amount').fill('');
  await button('Save').last().click();
  await expect.element(page.getByText('$1,250.00')).not.toBeInTheDocument();
});

test('Form 8955-SSA keeps values from another system while other fields are changed', async () => {
  const { alter, bodiesSentTo } = await open(retirementApps.form8955);
  const oddFields = {
    planNumber: 1,
    sponsorZip: 44107,
    sponsorState: 'Ohio',
    sponsorPhone: '5550110',
  };
  alter('/form8955', ({ content }) => {
    Object.assign(content.fields, oddFields);
    for (const person of content.people) Object.assign(person, { ssn: undefined, entryCode: 'E' });
  });
  // After switching to another company and back, everything is loaded again.
  const place = placeOf(retirementApps.form8955);
  const { plan, company } = (await loadCurrentSelection(place))!;
  chooseCompany(place, plan, plan.companies[1]!);
  await shows(plan.companies[1]!.companyName!);
  chooseCompany(place, plan, company);
  await page.getByLabelText('City').fill('Lakewood');
  await press('Save');
  await expect
    .poll(() => bodiesSentTo('/form8955'))
    .toMatchObject([
      { fields: { ...oddFields, planNumber: '1', sponsorZip: '44107', sponsorCity: 'Lakewood' } },
    ]);
  await page.getByText('Pavel Novák').click();
  await page.getByLabelText('Vested amount').fill('$1,250');
  await button('Save').last().click();
  await shows('$1,250.00');
  expect(bodiesSentTo('/form8955').at(-1).people).toEqual([
    { id: expect.anything(), vestedAmount: 1250 },
  ]);
});

test('A person whose response was lost is listed on Form 8955-SSA after the dialog is closed', async () => {
  const { conditions } = await open(retirementApps.form8955);
  await press('Add person');
  await page.getByLabelText('Name', { exact: true }).last().fill('Ada Holt');
  await page.getByLabelText('Social Security number').last().fill('123-45-6789');
  await page.getByLabelText('What is reported').last().selectOptions('A');
  conditions.add({ address: '/form8955', method: 'PATCH', status: 504, isDone: true, times: 1 });
  await button('Save').last().click();
  await shows('Something went wrong');
  await button('Cancel').last().click();
  await button('Leave without saving').click();
  await shows('Ada Holt');
});

test('Users with read-only access can’t change Form 8955-SSA', async () => {
  await open(retirementApps.form8955, 'advisor');
  await shows('You can view this form, but not change it.');
  await expect.element(button(/Save|Add a person/)).not.toBeInTheDocument();
  expect(document.querySelectorAll('.ssa input:not([type="search"])').length).toBe(0);
});

test('A failed report download shows an error until a download succeeds', async () => {
  const { conditions } = await open(retirementApps.compliance);
  conditions.add({ address: '/report', status: 500, times: 1 });
  await press(/^Download/);
  await shows('The report couldn’t be downloaded');
  await press(/^Download/);
  await expect.element(page.getByText('The report couldn’t be downloaded')).not.toBeInTheDocument();
});

test('A rejected return is shown before the return for the next year', async () => {
  const { alter } = await open(retirementApps.compliance);
  await shows('Form 5500 for 2026');
  alter('/filings', ({ content: [next, last] }: { content: Filing[] }) =>
    Object.assign(last!, { status: 'REJECTED', links: next!.links }),
  );
  tellChange(FILINGS_CHANGED);
  await shows('Form 5500 for 2025');
});
