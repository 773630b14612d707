import { missingTaxpayerId } from '@vandrel/company/codes';
import { type ClientTax, type StateTaxes, taxService } from '@vandrel/company/taxes';
import type { Option } from '@vandrel/framework/kit/selector';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { expect, test, vi } from 'vitest';
import { deleteQuestion, taxesDeletedWith } from './linked-taxes';
import { localTaxOptionsOf } from './local-choice';
import {
  asSentByService,
  loadFederalTaxes,
  loadTaxDetails,
  matchingStateTaxes,
  taxesOf,
  withOnlyTaxes,
} from './state-taxes';
import { fieldNameOf, fieldsOf, formOf, isAsked, type TaxForm, withChanges } from './tax-fields';

const state = (name: string) => ({ value: name.toUpperCase().replaceAll(' ', '_'), name });
const tax = (taxType: string, stateName: string, more: Partial<ClientTax> = {}): ClientTax => ({
  taxId: taxType,
  taxType,
  taxName: taxType,
  systemTax: { stateGeoAreaType: state(stateName) },
  ...more,
});

test.each<{
  state: string;
  deleted: string;
  linked: string[];
  /** A tax that users don't see. */
  hidden?: string;
  question: { text: string; messageArgs: string };
}>([
  {
    state: 'New Jersey',
    deleted: 'stateDisability',
    linked: ['stateUnemployment', 'statePaidLeave'],
    question: {
      text: 'company.taxes.deleteSeveral',
      messageArgs: 'stateDisability, stateUnemployment, statePaidLeave',
    },
  },
  {
    state: 'Kentucky',
    deleted: 'stateUnemployment',
    linked: ['stateSurcharge'],
    hidden: 'stateSurcharge',
    question: { text: 'company.taxes.deleteOne', messageArgs: 'stateUnemployment' },
  },
  {
    state: 'Ohio',
    deleted: 'stateUnemployment',
    linked: [],
    question: { text: 'company.taxes.deleteOne', messageArgs: 'stateUnemployment' },
  },
  {
    state: 'Washington',
    deleted: 'statePaidLeave',
    linked: ['stateLongTermCare'],
    question: { text: 'company.taxes.deleteWashington', messageArgs: 'Washington' },
  },
  {
    state: 'Washington',
    deleted: 'stateUnemployment',
    linked: [],
    question: { text: 'company.taxes.deleteWashington', messageArgs: 'Washington' },
  },
])(
  'In $state, deleting $deleted also deletes $linked',
  ({ state: stateName, deleted, linked, hidden, question }) => {
    const types = [
      'stateIncomeTax',
      'stateUnemployment',
      'stateSurcharge',
      'stateDisability',
      'statePaidLeave',
      'stateLongTermCare',
    ];
    const members = types.map((type) => {
      const more = type === hidden ? { $hideTax: true } : {};
      return [type, tax(type, stateName, more)];
    });
    const stateTaxInfoGroup: Record<string, ClientTax | null> = {
      ...Object.fromEntries(members),
      stateTransit: null,
    };
    const taxes = taxesDeletedWith(stateTaxInfoGroup[deleted]!, { stateTaxInfoGroup });
    expect(taxes.map(({ taxType }) => taxType)).toEqual([deleted, ...linked]);
    expect(deleteQuestion(taxes)).toMatchObject(question);
  },
);

test('Linked taxes are found even if the service names the state by its code', () => {
  const systemTax = { stateGeoAreaType: { value: 'KY', name: 'Kentucky' } };
  const stateUnemployment = tax('stateUnemployment', '', { systemTax });
  const stateSurcharge = tax('stateSurcharge', '', { systemTax });
  const stateTaxInfoGroup = { stateUnemployment, stateSurcharge };
  expect(taxesDeletedWith(stateUnemployment, { stateTaxInfoGroup })).toHaveLength(2);
});

test('A search finds a state with all its taxes, and other taxes by name except for surcharges', () => {
  const group = (name: string, taxes: ClientTax[], local?: ClientTax[]): StateTaxes => ({
    stateGeoAreaType: state(name),
    state: { taxList: taxes },
    ...(local && { local: { taxList: local } }),
  });
  const named = (taxName: string, taxType = 'stateIncomeTax') => tax(taxType, '', { taxName });
  const groups = [
    group('New York', [named('Income'), named('Support', 'stateSurcharge')]),
    group('Ohio', [named('Income')], [named('New Albany City'), named('Columbus City')]),
    group('Kentucky', [named('New Fund', 'stateSurcharge')]),
  ];
  /** Returns the names of the found taxes, by state. */
  const find = (text: string) => {
    const found = matchingStateTaxes(groups, text).map(({ stateGeoAreaType, state, local }) => {
      const taxes = [...(state?.taxList ?? []), ...(local?.taxList ?? [])];
      return [stateGeoAreaType.name, taxes.map(({ taxName }) => taxName)];
    });
    return Object.fromEntries(found);
  };
  expect(find('nEW')).toEqual({
    'New York': ['Income', 'Support'],
    Ohio: ['New Albany City'],
  });
  expect(Object.keys(find(''))).toEqual(['New York', 'Ohio', 'Kentucky']);
});

test('Local taxes are grouped by county and town where these are known', () => {
  const localTax = (id: string, place: { countyName?: string; jurisdictionName?: string }) => ({
    regIds: [id],
    regulationJurisdiction: { stateName: 'Ohio', ...place, taxName: 'City Tax' },
  });
  const all = [
    localTax('tax 1', { countyName: 'Erie County', jurisdictionName: 'Huron' }),
    localTax('tax 2', { jurisdictionName: 'Toledo' }),
    localTax('tax 3', {}),
    localTax('tax 4', { countyName: 'Erie County' }),
    localTax('tax 5', { countyName: 'Erie County', jurisdictionName: 'Huron' }),
  ];
  const outline = (options: readonly Option[]): unknown[] =>
    options.map(({ id, displayName, children }) =>
      children ? [displayName, ...outline(children)] : id,
    );
  expect(outline(localTaxOptionsOf(all))).toEqual([
    ['Ohio', ['Erie County', ['Huron', 'tax 1', 'tax 5'], 'tax 4'], ['Toledo', 'tax 2'], 'tax 3'],
  ]);
});

const schedules = [
  { id: 'M', name: 'Monthly' },
  { id: 'Q', name: 'Quarterly' },
];
const disability = tax('stateDisability', 'New York', {
  taxpayerId: { number: missingTaxpayerId },
  companyHealthInsurance: true,
  employeeHealthPlanDeduction: '12.5',
  systemTax: {
    stateGeoAreaType: state('New York'),
    filingRequirements: [{ filingSchedules: schedules }],
  },
  depositFilingRequirement: { filingSchedule: schedules[0] },
});

test.each<[answers: TaxForm, saved: Partial<ClientTax>]>([
  [{}, {}],
  [{ 'taxpayerId.number': ' 123456789 ' }, { taxpayerId: { number: '123456789' } }],
  [
    { companyHealthInsurance: false, employeeHealthPlanDeduction: '' },
    { companyHealthInsurance: false, employeeHealthPlanDeduction: null },
  ],
  [
    {
      'depositFilingRequirement.filingSchedule': 'Q',
      'depositFilingRequirement.filingScheduleChangeReason': 'Fewer people',
    },
    {
      depositFilingRequirement: {
        filingSchedule: schedules[1],
        filingScheduleChangeReason: 'Fewer people',
      },
    },
  ],
  // The user has chosen the stored schedule again, so no reason is needed any more.
  [{ 'depositFilingRequirement.filingScheduleChangeReason': 'Fewer people' }, {}],
])('With the answers %o, a tax is saved with the changes %o', (answers, saved) => {
  const group = {
    stateTaxInfoGroup: { stateDisability: disability, stateTransit: null },
    taxCategory: 'STATE',
  };
  const typed = Object.fromEntries(
    Object.entries(answers).map(([path, value]) => [fieldNameOf(disability, path), value]),
  );
  const form = { ...formOf([disability]), ...typed };
  expect(withChanges(group, form)).toEqual({
    ...group,
    stateTaxInfoGroup: { stateDisability: { ...disability, ...saved }, stateTransit: null },
  });
});

test('Saving a state’s taxes returns all other data unchanged, and amounts can be numbers', async () => {
  const disability = {
    taxId: 'NY-1',
    taxName: 'Disability',
    companyHealthInsurance: true,
    employeeHealthPlanDeduction: 12.5,
  };
  const loadedTaxes = { isPEO: true, geoArea: 'NY', stateDisability: disability };
  vi.spyOn(taxService, 'loadClientTaxDetailData').mockResolvedValueOnce({
    stateTaxInfoGroup: loadedTaxes as never,
  });
  const group = await loadTaxDetails('A1', {
    stateGeoAreaType: state('New York'),
    state: { taxList: [tax('stateDisability', 'New York')] },
  });
  const taxes = taxesOf(group, 'state');
  expect(taxes.map(({ taxName }) => taxName)).toEqual(['Disability']);
  const saved = withChanges(group, {
    ...formOf(taxes),
    'NY-1.employeeHealthPlanDeduction': '13',
  });
  expect(saved.stateTaxInfoGroup).toMatchObject({
    ...loadedTaxes,
    stateDisability: { ...disability, employeeHealthPlanDeduction: '13' },
  });
  expect(formOf(taxes)['NY-1.employeeHealthPlanDeduction']).toBe('12.5');
});

test('Local taxes in a list can be shown, changed and deleted one by one', async () => {
  const { conditions } = signInToSandbox('admin');
  const columbus = { taxId: 'OH-0', taxName: 'Columbus City', rate: 2 };
  const toledo = { taxId: 'OH-1', taxName: 'Toledo City', rate: 2 };
  conditions.add({
    address: '/loadClientTaxDetailData',
    body: { taxInfoGroup: { localTaxInfoGroup: { localTax: [columbus, toledo] } } },
  });
  const group = await loadTaxDetails('A10071', { stateGeoAreaType: state('Ohio') }, [
    'OH-0',
    'OH-1',
  ]);
  const taxes = taxesOf(group, 'local');
  expect(taxes.map(({ taxName }) => taxName)).toEqual(['Columbus City', 'Toledo City']);
  const changed = withChanges(group, { ...formOf(taxes), 'OH-1.rate': '2.5' });
  expect(asSentByService(changed)).toMatchObject({
    localTaxInfoGroup: { localTax: [{ rate: 2 }, { taxName: 'Toledo City', rate: '2.5' }] },
  });
  expect(withOnlyTaxes([taxes[1]!], group).localTaxInfoGroup).toEqual({ localTax: [taxes[1]] });
});

test('Reads the available local taxes if they are grouped by county and town', async () => {
  const { conditions } = signInToSandbox('admin');
  const localTaxes = [{ taxName: 'Columbus City', regIds: ['7'] }];
  const availableLocalTaxes = [
    { countyName: 'Franklin', localTaxesData: [{ jurisdictionName: 'Columbus', localTaxes }] },
  ];
  conditions.add({
    address: '/loadAvailableLocalTaxes',
    body: { availableLocalTaxes, resultsCount: 1 },
  });
  expect(
    await taxService.availableLocalTaxes(
      { caid: 'A10071' },
      { stateGeoAreaType: state('Ohio'), asOfDate: null },
    ),
  ).toEqual([
    {
      regIds: ['7'],
      regulationJurisdiction: {
        countyName: 'Franklin',
        jurisdictionName: 'Columbus',
        taxName: 'Columbus City',
      },
    },
  ]);
});

test('Taxes without an id are shown as in the summary', async () => {
  const { taxId: _id, taxType: _type, ...taxWithoutId } = tax('stateDisability', 'New York');
  const group = await loadTaxDetails('A1', {
    stateGeoAreaType: state('New York'),
    state: { taxList: [taxWithoutId as ClientTax] },
  });
  expect(taxesOf(group, 'state')).toEqual([
    expect.objectContaining({ taxName: 'stateDisability' }),
  ]);
});

test('Taxes in the contract format are sent back in it, with marked changes and hidden values', async () => {
  const { conditions } = signInToSandbox('admin');
  const contract = (ns: string, members: object) => ({
    ns,
    attrs: Object.entries(members).map(([name, value]) => ({ name, value, changed: false })),
  });
  const groupWith = (
    rate: { value: string; changed: boolean },
    taxpayerIdAttributes: { partialMaskType?: number },
  ) => {
    const unemployment = {
      ns: 'ClientUnemployment',
      attrs: [
        { name: 'taxId', value: 'NY-1', changed: false },
        { name: 'taxName', value: 'Unemployment', changed: false },
        { name: 'rate', ...rate },
        { name: 'taxpayerId', value: '•••4711', changed: false, ...taxpayerIdAttributes },
      ],
    };
    return contract('TaxInfoGroup', {
      stateTaxInfoGroup: contract('StateTaxInfoGroup', {
        isPEO: true,
        stateUnemployment: unemployment,
      }),
    });
  };
  const loaded = groupWith({ value: '0.5', changed: false }, { partialMaskType: 1 });
  conditions.add({ address: '/loadClientTaxDetailData', body: { taxInfoGroup: loaded } });
  const group = await loadTaxDetails('A10071', {
    stateGeoAreaType: state('New York'),
    state: { taxList: [tax('stateUnemployment', 'New York')] },
  });
  const taxes = taxesOf(group, 'state');
  const saved = asSentByService(withChanges(group, { ...formOf(taxes), 'NY-1.rate': '0.7' }));
  // The hidden number is sent back as it is, without the mark that it is hidden.
  expect(saved).toEqual(groupWith({ value: '0.7', changed: true }, {}));
});

test('The fields that a company can edit depend on the tax', () => {
  const editableFieldsOf = (one: ClientTax) => {
    const edits = fieldsOf(one).flatMap(({ edit }) => edit ?? []);
    const askedEdits = edits.filter((edit) => isAsked(edit, one, formOf([one])));
    return askedEdits.map(({ path }) => path.split('.').at(-1));
  };
  expect(editableFieldsOf(disability)).toEqual([
    'number',
    'filingSchedule',
    'companyHealthInsurance',
    'employeeHealthPlanDeduction',
  ]);
  expect(editableFieldsOf(tax('stateUnemployment', 'Ohio', { seasonalClient: true }))).toEqual([
    'number',
    'rate',
  ]);
  expect(
    editableFieldsOf(tax('stateWorkersCompensation', 'Ohio', { hasTaxDiscount: true })),
  ).toEqual(['number', 'selected']);
  expect(
    editableFieldsOf({
      taxId: 'US-1',
      taxType: 'federalUnemployment',
      taxName: 'Federal Unemployment',
    }),
  ).toEqual(['number', 'rate']);
});

test('Answering again that there is health insurance restores the amount that employees pay', () => {
  const insurance = fieldsOf(disability).find(
    ({ edit }) => edit?.path === 'companyHealthInsurance',
  )!;
  const alsoSets = (answer: boolean) => insurance.edit!.alsoSets!(answer, disability);
  expect(alsoSets(false)).toEqual({ employeeHealthPlanDeduction: '' });
  expect(alsoSets(true)).toEqual({ employeeHealthPlanDeduction: '12.5' });
});

test('A tax rate of 0 is shown', () => {
  const unemployment = tax('stateUnemployment', 'Ohio', { rate: 0 as never });
  expect(
    fieldsOf(unemployment).map(({ displayedValue }) => displayedValue?.(unemployment)),
  ).toContain('0%');
});

test('The federal taxes are those that don’t belong to a state', async () => {
  signInToSandbox('admin');
  const federalTaxes = await loadFederalTaxes('A10071');
  expect(federalTaxes.map(({ taxId }) => taxId)).toEqual(['US-1']);
});
