import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { guardedFieldRights } from '@vandrel/people/codes';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { optionsService } from '../data/options-service';
import type { ReportInputs } from '../data/records';
import { optionForms } from './option-forms';
import { loadInitialInputs, OptionsController } from './options-controller';
import {
  controlsOf,
  faultsOfDays,
  initialOptions,
  missingFieldsOf,
  savedYearAsDays,
  submissionOf,
  withEffectiveOptions,
} from './submission';
import { loadUnseenOptions } from './unseen';

const bakery = {
  caid: 'A10071',
  companyId: '0071 4482',
  companyName: 'Bakery',
  displayName: 'Bakery',
};
const caterer = {
  caid: 'A10088',
  companyId: '0088 1720',
  companyName: 'Caterer',
  displayName: 'Caterer',
};
const now = '2026-12-15';
const inputs = (renditionId: string, saved: Partial<ReportInputs> = {}): ReportInputs => ({
  renditionId,
  clients: [bakery, caterer],
  ...saved,
});
/** Returns what is sent if the user runs the report with the options with which its form begins. */
const initialSubmission = (id: string, saved?: Partial<ReportInputs>, caids = [bakery.caid]) => {
  const form = optionForms[id]!;
  const savedInputs = inputs(id, saved);
  const filled = initialOptions(form, savedInputs, caids, now);
  return submissionOf(form, savedInputs, filled);
};
/** Returns midnight in New York, the time zone of the tests. */
const at = (day: string) => Date.parse(`${day}T00:00`);

test('The report of ledger accounts opens although the service has no saved options for it', async () => {
  const { conditions } = signInToSandbox('admin');
  conditions.add({ address: '/inputs', status: 404 });
  const report = { name: 'Accounts', renditionIds: ['GLAD'] };
  const { clients } = await loadInitialInputs({ report, caids: [caterer.caid], mode: 'run' });
  expect(clients.map(({ companyId }) => companyId)).toEqual([bakery.companyId, caterer.companyId]);
});

test('The service accepts each report form with every choice, and offers the chosen options again', {
  timeout: 60_000,
}, async () => {
  signInToSandbox('group');
  const caids = ['A10150'];
  const renditionIds = Object.keys(optionForms).filter((id) => id !== 'GLAD');
  for (const renditionId of renditionIds) {
    const form = optionForms[renditionId]!;
    const offered = await optionsService
      .inputs({ renditionId, caids })
      .catch(() => expect.fail(`The service has no form ${renditionId}.`));
    const filled = initialOptions(form, offered, caids);
    expect(missingFieldsOf(form, filled, offered), renditionId).toEqual([]);
    const choices = controlsOf(form).flatMap(([option, control]) =>
      control.kind === 'radios' || control.kind === 'menu'
        ? control.values.map(([value]) => ({ [option]: value }))
        : [],
    );
    for (const choice of [{}, ...choices]) {
      const changed = { ...filled, ...choice, reportName: 'For the bank' };
      const submission = submissionOf(form, offered, withEffectiveOptions(form, changed, offered));
      const failure = await optionsService.submit({ requestId: renditionId }, submission).then(
        () => undefined,
        (error) => error.causedBy?.data ?? error,
      );
      expect(failure, `${renditionId} ${JSON.stringify(choice)}`).toBeUndefined();

      const nextInputs = await optionsService.inputs({ renditionId, caids });
      const nextSubmission = submissionOf(
        form,
        nextInputs,
        initialOptions(form, nextInputs, caids),
      );
      expect(nextSubmission, renditionId).toEqual(submission);
    }
  }
});

test.each<[string, Partial<ReportInputs>, object]>([
  ['HREEDD', {}, { startDateMs: at(now), dateType: 'RANGE' }],
  [
    'HRFEED',
    {},
    {
      startDateMs: at('2026-01-01'),
      endDateMs: at('2026-12-31'),
      dateRangeType: 'OV_CUR_YR',
      includeDetail: false,
    },
  ],
  [
    'SGLDAY',
    { startDateMsValue: at('2026-03-10') },
    { startDateMs: at('2026-03-10'), endDateMs: at(now), dateType: 'CHECK' },
  ],
  // The day was chosen on Guam, where it begins earlier than in London.
  [
    'SGLDAY',
    { startDateMsValue: Date.parse('2026-03-10T00:00+10:00') },
    { startDateMs: at('2026-03-10') },
  ],
  ['SGLDAY', { startDateMsValue: `${at('2026-03-10')}` }, { startDateMs: at('2026-03-10') }],
  // Dates that the user has typed aren't replaced by "Today". A saved period gets the current
  // dates.
  [
    '401SOC',
    { startDateMsValue: at('2026-03-01'), endDateMsValue: at('2026-03-31') },
    { startDateMs: at('2026-03-01'), endDateMs: at('2026-03-31'), dateRangeType: 'OV_CUSTOM' },
  ],
  [
    '401SOC',
    { startDateMsValue: 1, endDateMsValue: 1, dateRangeTypeValue: 'OV_PREV_QTR' },
    { startDateMs: at('2026-07-01'), endDateMs: at('2026-09-30') },
  ],
  ['ESRALD', { includeChildCompaniesValue: true }, { includeChildCompanies: false }],
  // Values that are no longer offered must not be sent, because the form doesn't show them.
  ['RNGRPT', { layouts: [{ id: 'L1', displayName: 'One' }], layoutId: 'L9' }, { layoutId: 'L1' }],
  [
    'EMPDCF',
    { employees: [{ id: 'E1', displayName: 'Ann' }], employeesValue: ['E1', 'E9'] },
    { employees: ['E1'] },
  ],
  // Reports for all employees include those who are hired later.
  [
    'EMPDCF',
    { employees: [{ id: 'E1', displayName: 'Ann' }], employeesValue: ['E1'] },
    { employees: ['ALL'] },
  ],
  // Everybody but Bo was selected. Since then, E9 has left.
  [
    'EMPDCF',
    {
      employees: [
        { id: 'E1', displayName: 'Ann' },
        { id: 'E2', displayName: 'Bo' },
      ],
      employeesValue: ['E1', 'E9'],
    },
    { employees: ['E1'] },
  ],
  ['EMPDCF', { employeeStatusValue: ['OV_TERM', 'OV_LEAVE'] }, { employeeStatus: ['OV_TERM'] }],
  ['ODNTPD', { employeeStatusValue: ['OV_TERM'] }, { employeeStatus: ['OV_ACTIVE'] }],
  ['ODNTPD', { dateTypeValue: 'PAYDAY' }, { dateType: 'OV_CHK_DT' }],
  ['EMPDCF', { employeeStatusValue: 'OV_TERM' }, { employeeStatus: ['OV_TERM'] }],
  [
    'ODNTPD',
    {
      dateTypeValue: 'OV_PE_DT',
      dateRangeTypeValue: 'OV_LAST_7',
      startDateMsValue: at(now),
      maskSsnValue: 'OV_SUPPRESS',
    },
    {
      dateType: 'PERIOD_END',
      dateRangeType: 'OV_CUSTOM',
      startDateMs: at(now),
      maskSsn: 'OV_MASK',
    },
  ],
])('The report %s starts with the options from the service: %o', (id, saved, expected) => {
  const submission = initialSubmission(id, saved);
  expect(submission).toMatchObject(expected);
  if (id === 'HREEDD') expect(submission).not.toHaveProperty('endDateMs');
});

test('A report for a year in a set keeps its year when it runs again in January', () => {
  const savedOptions = {
    dateRangeTypeValue: 'OV_CUR_YR',
    startDateMsValue: at('2025-01-01'),
    endDateMsValue: at('2025-12-31'),
  };
  const known = { ...savedOptions, ...savedYearAsDays(inputs('HRFEED', savedOptions), now) };
  expect(initialSubmission('HRFEED', known)).toMatchObject({
    startDateMs: at('2025-01-01'),
    endDateMs: at('2025-12-31'),
  });
  expect(savedYearAsDays(inputs('HRFEED', savedOptions), '2025-12-31')).toEqual({});
});

test('A report starts with the companies chosen last, unless the user has switched to others', () => {
  const clientsOf = (caids: string[], id = 'ODGPPS') =>
    initialSubmission(id, { clientsValue: [bakery, caterer] }, caids).clients.map(
      ({ caid }) => caid,
    );
  expect(clientsOf([bakery.caid])).toEqual([bakery.caid, caterer.caid]);
  expect(clientsOf([caterer.caid, bakery.caid], 'HRHNBD')).toEqual([caterer.caid]);
  expect(initialSubmission('ODGPPS', { clientsValue: [bakery] }, [caterer.caid]).clients).toEqual([
    caterer,
  ]);
  expect(initialSubmission('ODGPPS', {}, []).clients).toEqual([bakery]);
  const member = { ...caterer, accessGroupId: 'G1' };
  expect(
    initialSubmission('AUDITR', { clients: [bakery, member] }, [bakery.caid, member.caid]).clients,
  ).toEqual([bakery]);
});

test('The choices in a report form come from the selected companies, not from the open one', async () => {
  signInToSandbox('admin');
  const data = {
    report: { name: 'Job costs', renditionIds: ['JOBCST'] },
    caids: [bakery.caid, caterer.caid],
    mode: 'run' as const,
  };
  const inputs = await loadInitialInputs(data);
  const options = new OptionsController(inputs, { data } as never);
  const { jobs } = options.inputs;
  options.chooseClients(inputs.clients.filter(({ caid }) => caid === caterer.caid));
  expect(options.isLoadingInputs).toBe(true);
  await expect.poll(() => options.isLoadingInputs).toBe(false);
  expect(options.inputs.jobs).not.toEqual(jobs);
  await optionsService.submit(
    { requestId: 'other' },
    submissionOf(options.form, options.inputs, options.edit.value),
  );
});

test('An option that was hidden is cleared when it is shown again', () => {
  const parent = { ...bakery, relationType: 'PARENT' } as const;
  const form = optionForms['ESRALD']!;
  const known = inputs('ESRALD', { clients: [parent, caterer], includeChildCompaniesValue: true });
  const filled = initialOptions(form, known, [parent.caid], now);
  expect(filled['includeChildCompanies']).toBe(true);
  const withoutParent = withEffectiveOptions(form, { ...filled, clients: [caterer] }, known);
  const withParent = withEffectiveOptions(form, { ...withoutParent, clients: [parent] }, known);
  expect(withParent['includeChildCompanies']).toBe(false);
});

test('An optional date can be left empty, and stays empty', () => {
  const form = optionForms['RETPD']!;
  const known = inputs('RETPD', {
    dateRangeTypeValue: 'OV_CUSTOM',
    endDateMsValue: at('2026-03-31'),
  });
  const filled = initialOptions(form, known, [bakery.caid], now);
  expect(filled).toMatchObject({ startDay: '', endDay: '2026-03-31' });
  expect(missingFieldsOf(form, filled, known)).toEqual([]);
  expect(missingFieldsOf(form, { ...filled, startDay: '2026-03-01', endDay: '' }, known)).toEqual(
    [],
  );
});

test('An error about the dates is shown next to the date that was changed last', () => {
  vi.useFakeTimers({ now: at(now), toFake: ['Date'] });
  const form = optionForms['GLJSOD']!;
  const filled = {
    ...initialOptions(form, inputs('GLJSOD'), [], now),
    startDay: '2026-02-01',
    endDay: '2026-01-01',
  };
  expect(faultsOfDays(form, filled, 'start')).toEqual({
    start: 'reports.options.days.startAfterEnd',
  });
  expect(faultsOfDays(form, filled, 'end')).toEqual({ end: 'reports.options.days.endBeforeStart' });
  expect(faultsOfDays(form, { ...filled, startDay: '2024-01-01' })).toEqual({});
  expect(faultsOfDays(form, { ...filled, startDay: '2023-12-31' })).toEqual({
    end: 'reports.options.days.twoYears',
  });
  expect(faultsOfDays(form, { ...filled, startDay: '1970-01-01', endDay: '' })).toEqual({
    start: 'reports.options.days.early',
    end: 'reports.options.days.missing',
  });
  expect(missingFieldsOf(form, { ...filled, clients: [] }, inputs('GLJSOD'))).toEqual([
    'reports.options.companies',
    'reports.options.days',
  ]);
});

test('A report leaves out data that is hidden from the user, whatever was chosen last time', async () => {
  signInToSandbox('admin');
  const fullRight = { visible: true };
  const rightsOf = (taxId: object, others: object) => ({
    components: {
      [guardedFieldRights.taxId]: taxId,
      V1_WORKER_BANK_ACCOUNT_NUMBERS: others,
      V1_PAYRATE_SALARY_AMOUNTS: others,
    },
  });
  inject(ClientEntitlementsService).setComponentPermissions({
    A10071: rightsOf({ visible: true, partialMask: true }, { visible: false }),
    A10088: rightsOf(fullRight, fullRight),
  });
  const savedOptions = {
    unseen: await loadUnseenOptions([bakery, caterer]),
    maskSsnValue: 'OV_UNMASK',
    maskBankAccountValue: 'OV_UNMASK',
  };
  const withoutRights = initialSubmission('AUDITR', savedOptions);
  expect(withoutRights).toMatchObject({ maskSsn: 'OV_MASK', maskBankAccount: 'OV_SUPPRESS' });
  expect(withoutRights['employeeDataGroups']).not.toContain('OV_EEIC_PAY_RATES_SAL');
  expect(withoutRights['employeeDataGroups']).toContain('OV_DIR_DEP');

  const withRights = initialSubmission('AUDITR', savedOptions, [caterer.caid]);
  expect(withRights).toMatchObject({ maskSsn: 'OV_UNMASK', maskBankAccount: 'OV_UNMASK' });
  expect(withRights['employeeDataGroups']).toContain('OV_EEIC_PAY_RATES_SAL');
});
