import { httpStatusOf } from '@vandrel/framework/errors';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { pictureIdsOf } from '@vandrel/sandbox/pictures';
import { expect, test } from 'vitest';
import { importService } from '../src/imports/imports';
import {
  customPayRateId,
  type OrganizationUnit,
  organizationService,
} from '../src/organizations/organizations';
import { placeService } from '../src/places/places';
import { companyProfile } from '../src/profile/profile';
import { taxService } from '../src/taxes/taxes';
import { addressFile } from './imports/file';

const caid = 'A10071';
const all = (unit: OrganizationUnit): OrganizationUnit[] => [unit, ...unit.children.flatMap(all)];
const unitCalled = async (name: string) =>
  all((await organizationService.summary({ caid, includeWorkerCount: 'true' })).summary).find(
    (unit) => unit.name === name,
  )!;
const refusalOf = async (answer: Promise<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (one) => one,
  );
  return [httpStatusOf(error), error?.causedBy?.data?.messages?.[0]?.messageId];
};
const covington = {
  locationName: 'Riverside',
  address: {
    addressLine1: '8 Canal Street',
    city: 'Covingtin',
    countrySubdivision: 'US-KY',
    postalCode: '41011',
    countryCodeISO: 'US',
  },
};

test('Adding a shop in another state adds that state’s taxes, and employees can move there', async () => {
  const { world } = signInToSandbox('admin');
  const company = world.company(caid)!;
  const statesTaxed = async () =>
    (
      await taxService.loadClientTaxSummaryData({ caid }, { asOfDate: null })
    ).stateAndLocalTaxes!.map((one) => one.stateGeoAreaType.name);
  expect(await statesTaxed()).toEqual(['Ohio']);

  const { addressCleanseInfo, companyLocation: none } = await placeService.save(
    { caid },
    { companyLocation: covington },
  );
  expect(addressCleanseInfo?.normalizedAddress?.city).toBe('Covington');
  expect(none).toBeUndefined();
  const asTyped = { companyLocation: covington, skipAddressCleanse: true };
  const { companyLocation: place } = await placeService.save({ caid }, asTyped);
  expect(await statesTaxed()).toEqual(['Kentucky', 'Ohio']);
  expect(world.book('payroll', company).taxAreas.map(({ name }) => name)).toEqual([
    'Ohio',
    'Kentucky',
  ]);

  const added = await organizationService.add(
    { caid },
    { organizationDetail: { name: 'Riverside', number: '3' } },
  );
  const { primaryId } = added!;
  const organizationId = primaryId!.entityKey;
  const [baker] = company.people;
  const items = [{ orgUnitId: primaryId!, workerId: baker!.weid, locationId: place!.primaryId }];
  const places = await placeService.places({ caid });
  const shops = places.filter(({ locationName }) => locationName !== 'Riverside');
  const others = shops.map(({ primaryId: locationId }) => ({ locationId, associated: false }));
  await organizationService.saveLocations(
    { caid, organizationId },
    { orgLocationAssociations: others },
  );
  expect(await refusalOf(organizationService.assign({ caid, organizationId }, { items }))).toEqual([
    422,
    'UNIT239',
  ]);

  await placeService.move(
    { caid, locationId: place!.primaryId.entityKey },
    { workerIds: [baker!.weid] },
  );
  await organizationService.assign({ caid, organizationId }, { items });
  expect(await unitCalled('Riverside')).toMatchObject({ workerCount: 1, referenceNumber: '3' });
  expect(world.book('time', company).laborLevels.homeOf(baker!)).toMatchObject({
    DetailName: 'Riverside',
    level: 2,
  });
  expect(world.book('payroll', company).chargeList.departments.map(({ name }) => name)).toContain(
    'Riverside',
  );

  const { taxSummaryGroupList = [] } = await taxService.loadClientTaxSummaryData(
    { caid },
    { asOfDate: null },
  );
  const { pkList } = taxSummaryGroupList.find(({ summaryName }) => summaryName === 'Kentucky')!;
  const taxes = async () =>
    (await taxService.loadClientTaxDetailData({ caid }, { pkList }))?.stateTaxInfoGroup ?? {};
  const stateTaxes = async () =>
    Object.entries(await taxes()).flatMap(([type, tax]) => (tax ? [type] : []));
  expect(await stateTaxes()).toEqual(['stateIncomeTax', 'stateUnemployment', 'stateSurcharge']);
  const { stateUnemployment } = await taxes();
  await taxService.deleteClientTaxes(
    { caid },
    {
      taxInfoGroup: { stateTaxInfoGroup: { stateUnemployment: stateUnemployment! } },
      asOfDate: null,
    },
  );
  expect(await stateTaxes()).toEqual(['stateIncomeTax']);
});

test('The taxes of a new location don’t apply to earlier dates', async () => {
  signInToSandbox('admin');
  await placeService.save({ caid }, { companyLocation: covington, skipAddressCleanse: true });
  const statesOn = async (asOfDate: string | null) =>
    (await taxService.loadClientTaxSummaryData({ caid }, { asOfDate })).stateAndLocalTaxes!.map(
      (one) => one.stateGeoAreaType.name,
    );
  expect(await statesOn('2020-01-01')).toEqual(['Ohio']);
  expect(await statesOn(null)).toEqual(['Kentucky', 'Ohio']);
});

test('A read-only user can’t change company settings and sees only masked tax numbers', async () => {
  signInToSandbox('bookkeeper');
  expect((await companyProfile.demographics({ caid })).taxpayerIdNumber).toMatch(/^•+\d{4}$/);
  expect(await refusalOf(placeService.save({ caid }, { companyLocation: covington }))).toEqual([
    403,
    undefined,
  ]);
  expect(
    await refusalOf(taxService.deleteClientTaxes({ caid }, { taxInfoGroup: {}, asOfDate: null })),
  ).toEqual([403, undefined]);
});

const lines = addressFile()
  .split('\r\n')
  .map((line) => line.split(','));
test.each([
  ['stands.csv', addressFile()],
  ['stands.xlsx', xlsx({ columns: lines[0]!, rows: lines.slice(1) })],
])(
  'An import saves valid rows at once and keeps invalid rows until they are corrected: %s',
  async (name, written) => {
    const { world } = signInToSandbox('admin');
    const of = { caid, importType: 'addresses' as const };
    const form = new FormData();
    form.set('file', new File([written], name));
    const { id, columnHeaders } = await importService.upload(of, form);
    const [locationName, addressLine1, city, state, postalCode, phone] = columnHeaders;
    const document = { ...of, documentId: id };
    expect(
      await refusalOf(importService.mapFields(document, { mapping: { city: city! } })),
    ).toEqual([422, 'ROW247']);
    const mapping = { locationName, addressLine1, city, state, postalCode, phone } as Record<
      string,
      string
    >;
    await importService.mapFields(document, { mapping, saveAs: 'Stands' });
    await importService.publishImport(document);
    const fileNow = async () =>
      (await importService.getImportedFiles({ ...of, include: 'COUNTS' })).rows;
    const places = async () => {
      const places = await placeService.places({ caid });
      return places.length;
    };
    expect([await fileNow(), await places()]).toMatchObject([[{ status: 'PROCESSING' }], 2]);

    world.advanceClock(10_000);
    expect(await places()).toBe(102);
    expect(await fileNow()).toMatchObject([
      { id, status: 'COMPLETED_WITH_ERRORS', rowCount: 120, errorCount: 20 },
    ]);
    const file = { ...of, fileId: id };
    const {
      rows: [wrong],
    } = await importService.rows({ ...file, errorsOnly: 'true' });
    const row = { ...file, rowId: `${wrong!.rowId}` };
    expect(wrong!.errors).toHaveLength(1);
    expect((await refusalOf(importService.repairRow(row, { values: wrong!.values })))[0]).toBe(422);
    const values = {
      ...wrong!.values,
      locationName: 'Mended',
      addressLine1: '1 Mill Lane',
      city: 'Columbus',
      state: 'OH',
      postalCode: '43215',
    };
    await importService.repairRow(row, { values });
    expect(await places()).toBe(103);
    expect((await fileNow())[0]!.errorCount).toBe(19);
    expect((await importService.upload(of, form)).mappingApplied).toBe(true);
  },
);

test('An import restores the missing first zero of a ZIP code and accepts a two-digit year', () => {
  const { world } = signInToSandbox('admin');
  const { imports } = world.book('company', caid);
  const heads = {
    locationName: 'Shop',
    addressLine1: 'Street',
    city: 'Town',
    state: 'State',
    postalCode: 'ZIP',
    startDate: 'Since',
  };
  const lines = [
    Object.values(heads),
    ['Ferry', '5 Market Street', 'Newark', 'NJ', '7102', '03/14/26'],
  ];
  const upload = imports.add(new File([], 'shops.csv'), lines);
  imports.map(upload, heads);
  world.advanceClock(10_000);
  imports.finish();
  expect(upload.rows).toMatchObject([{ faults: [] }]);
});

test('The company profile needs a complete season and a known industry, and the header shows its logo', async () => {
  const { world } = signInToSandbox('admin');
  const { ceid, accountNumber } = await companyProfile.demographics({ caid });
  const patch = (
    ...operations: [op: 'add' | 'replace' | 'remove', path: string, value?: unknown][]
  ) =>
    companyProfile.changeDemographics({ caid }, [
      {
        ceid,
        jsonPatch: operations.map(([op, path, value]) => ({
          op,
          path: `/clientAccounts/${accountNumber}/${path}`,
          value,
        })),
      },
    ]);
  const season = { beginMonth: '05', beginDay: 1, endMonth: '09', endDay: 30 };
  const parts = Object.entries(season).map(
    ([name, value]) => ['add', `seasonalBusiness/${name}`, value] as ['add', string, unknown],
  );
  const isSeasonal = 'seasonalBusiness/seasonalBusiness';
  expect(await refusalOf(patch(['replace', isSeasonal, true]))).toEqual([422, 'SEASON245']);
  const stored = async () => (await companyProfile.demographics({ caid })).seasonalBusiness;
  await patch(...parts, ['replace', isSeasonal, true]);
  expect(await stored()).toEqual({ seasonalBusiness: true, ...season });
  const gone = Object.keys(season).map(
    (name) => ['remove', `seasonalBusiness/${name}`] as ['remove', string],
  );
  await patch(...gone, ['remove', isSeasonal]);
  expect(await stored()).toEqual({ seasonalBusiness: false });
  expect(await refusalOf(patch(['add', 'industryCode', '—']))).toEqual([422, 'GONE201']);

  const form = new FormData();
  form.set('file', new File(['x'], 'logo.png', { type: 'image/png' }));
  const { id } = (await companyProfile.uploadCompanyLogo({ caid }, form))!;
  expect(pictureIdsOf(world).get(caid)).toBe(id);
});

test.each([
  ['admin', 'A10071', '29.00'],
  // This company has no payroll, so nobody may see pay.
  ['group', 'A10160', undefined],
])(
  'User %s of company %s sees a unit’s pay rate as %s, and saving other changes keeps it',
  async (username, caid, told) => {
    const { world } = signInToSandbox(username);
    const company = world.company(caid)!;
    const { organizations } = world.book('company', company);
    const part = company.units.find(({ above }) => above)!;
    organizations.save(part, {
      ...organizations.detailOf(part),
      payRateId: customPayRateId,
      customPayRateAmount: '29.00',
    });
    const of = { caid, organizationId: `${part.id}` };
    const { organizationDetail, summary = (await organizationService.summary({ caid })).summary } =
      await organizationService.detail(of);
    const inTree = all(summary).find(({ primaryId }) => primaryId.entityKey === of.organizationId)!;
    expect(
      [organizationDetail, inTree].map((one) => [one!.payRateId, one!.customPayRateAmount]),
    ).toEqual(Array(2).fill([customPayRateId, told]));
    await organizationService.save(of, {
      organizationDetail: { ...organizationDetail!, name: 'Annex' },
    });
    expect(organizations.detailOf(part)).toMatchObject({
      name: 'Annex',
      customPayRateAmount: '29.00',
    });
  },
);
