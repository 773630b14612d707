import { httpStatusOf } from '@vandrel/framework/errors';
import { xlsx } from '@vandrel/framework/spreadsheet';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';
import { pictureIdsOf } from '@vandrel/sandbox/pictures';
import { pickBy } from 'es-toolkit';
import { expect, test } from 'vitest';
import { importService } from '../src/imports/imports';
import {
  customPayRateId,
  type OrganizationUnit,
  organizationService,
} from '../src/organizations/organizations';
import { placeService } from '../src/places/places';
import { companyProfile, type JsonPatchOperation } from '../src/profile/profile';
import { taxService } from '../src/taxes/taxes';
import { addressFile } from './imports/file';

const caid = 'A10071';
const withUnitsBelow = (unit: OrganizationUnit): OrganizationUnit[] => [
  unit,
  ...unit.children.flatMap(withUnitsBelow),
];
const unitCalled = async (name: string) => {
  const { summary } = await organizationService.summary({ caid, includeWorkerCount: 'true' });
  return withUnitsBelow(summary).find((unit) => unit.name === name)!;
};
const refusalOf = async (answer: Promise<unknown>) => {
  const error: any = await answer.then(
    () => undefined,
    (reason) => reason,
  );
  const [message] = error?.causedBy?.data?.messages ?? [];
  return { status: httpStatusOf(error), messageId: message?.messageId };
};
const statesTaxedOn = async (asOfDate: string | null) => {
  const summary = await taxService.loadClientTaxSummaryData({ caid }, { asOfDate });
  return summary.stateAndLocalTaxes!.map(({ stateGeoAreaType }) => stateGeoAreaType.name);
};
/** A new place. The name of its town is misspelled. */
const riverside = {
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
  expect(await statesTaxedOn(null)).toEqual(['Ohio']);

  const proposed = await placeService.save({ caid }, { companyLocation: riverside });
  expect(proposed.addressCleanseInfo?.normalizedAddress?.city).toBe('Covington');
  expect(proposed.companyLocation).toBeUndefined();
  const asTyped = { companyLocation: riverside, skipAddressCleanse: true };
  const { companyLocation: place } = await placeService.save({ caid }, asTyped);
  expect(await statesTaxedOn(null)).toEqual(['Kentucky', 'Ohio']);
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
  const others = places
    .filter(({ locationName }) => locationName !== 'Riverside')
    .map(({ primaryId: locationId }) => ({ locationId, associated: false }));
  await organizationService.saveLocations(
    { caid, organizationId },
    { orgLocationAssociations: others },
  );
  const tooEarly = organizationService.assign({ caid, organizationId }, { items });
  expect(await refusalOf(tooEarly)).toEqual({ status: 422, messageId: 'UNIT239' });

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
  expect(
    world.book('payroll', company).assignmentChoices.departments.map(({ name }) => name),
  ).toContain('Riverside');

  const { taxSummaryGroupList = [] } = await taxService.loadClientTaxSummaryData(
    { caid },
    { asOfDate: null },
  );
  const { pkList } = taxSummaryGroupList.find(({ summaryName }) => summaryName === 'Kentucky')!;
  const taxesOfKentucky = async () => {
    const detail = await taxService.loadClientTaxDetailData({ caid }, { pkList });
    return pickBy(detail?.stateTaxInfoGroup ?? {}, (tax) => tax !== null);
  };
  const taxes = await taxesOfKentucky();
  expect(Object.keys(taxes)).toEqual(['stateIncomeTax', 'stateUnemployment', 'stateSurcharge']);
  await taxService.deleteClientTaxes(
    { caid },
    {
      taxInfoGroup: { stateTaxInfoGroup: { stateUnemployment: taxes['stateUnemployment']! } },
      asOfDate: null,
    },
  );
  expect(Object.keys(await taxesOfKentucky())).toEqual(['stateIncomeTax']);
});

test('The taxes of a new location don’t apply to earlier dates', async () => {
  signInToSandbox('admin');
  await placeService.save({ caid }, { companyLocation: riverside, skipAddressCleanse: true });
  expect(await statesTaxedOn('2020-01-01')).toEqual(['Ohio']);
  expect(await statesTaxedOn(null)).toEqual(['Kentucky', 'Ohio']);
});

test('A read-only user can’t change company settings and sees only masked tax numbers', async () => {
  signInToSandbox('bookkeeper');
  expect((await companyProfile.demographics({ caid })).taxpayerIdNumber).toMatch(/^•+\d{4}$/);
  const newPlace = placeService.save({ caid }, { companyLocation: riverside });
  expect(await refusalOf(newPlace)).toMatchObject({ status: 403 });
  const deletion = taxService.deleteClientTaxes({ caid }, { taxInfoGroup: {}, asOfDate: null });
  expect(await refusalOf(deletion)).toMatchObject({ status: 403 });
});

const lines = addressFile()
  .split('\r\n')
  .map((line) => line.split(','));
test.each([
  ['stands.csv', addressFile()],
  ['stands.xlsx', xlsx({ columns: lines[0]!, rows: lines.slice(1) })],
])(
  'An import saves valid rows at once and keeps invalid rows until they are corrected: %s',
  async (name, content) => {
    const { world } = signInToSandbox('admin');
    const addresses = { caid, importType: 'addresses' as const };
    const form = new FormData();
    form.set('file', new File([content], name));
    const { id, columnHeaders } = await importService.upload(addresses, form);
    const [locationName, addressLine1, city, state, postalCode, phone] = columnHeaders;
    const document = { ...addresses, documentId: id };
    const incomplete = importService.mapFields(document, { mapping: { city: city! } });
    expect(await refusalOf(incomplete)).toEqual({ status: 422, messageId: 'ROW247' });
    const mapping = { locationName, addressLine1, city, state, postalCode, phone } as Record<
      string,
      string
    >;
    await importService.mapFields(document, { mapping, saveAs: 'Stands' });
    await importService.publishImport(document);
    const importedFile = async () => {
      const { rows } = await importService.getImportedFiles({ ...addresses, include: 'COUNTS' });
      expect(rows).toHaveLength(1);
      return rows[0]!;
    };
    const placeCount = async () => {
      const places = await placeService.places({ caid });
      return places.length;
    };
    expect(await importedFile()).toMatchObject({ status: 'PROCESSING' });
    expect(await placeCount()).toBe(2);

    world.advanceClock(10_000);
    expect(await placeCount()).toBe(102);
    expect(await importedFile()).toMatchObject({
      id,
      status: 'COMPLETED_WITH_ERRORS',
      rowCount: 120,
      errorCount: 20,
    });
    const file = { ...addresses, fileId: id };
    const invalidRows = await importService.rows({ ...file, errorsOnly: 'true' });
    const invalid = invalidRows.rows[0]!;
    const row = { ...file, rowId: `${invalid.rowId}` };
    expect(invalid.errors).toHaveLength(1);
    const unchanged = importService.repairRow(row, { values: invalid.values });
    expect(await refusalOf(unchanged)).toMatchObject({ status: 422 });
    const values = {
      ...invalid.values,
      locationName: 'Mended',
      addressLine1: '1 Mill Lane',
      city: 'Columbus',
      state: 'OH',
      postalCode: '43215',
    };
    await importService.repairRow(row, { values });
    expect(await placeCount()).toBe(103);
    expect((await importedFile()).errorCount).toBe(19);
    const uploadedAgain = await importService.upload(addresses, form);
    expect(uploadedAgain.mappingApplied).toBe(true);
  },
);

test('An import restores the missing first zero of a ZIP code and accepts a two-digit year', () => {
  const { world } = signInToSandbox('admin');
  const { imports } = world.book('company', caid);
  const mapping = {
    locationName: 'Shop',
    addressLine1: 'Street',
    city: 'Town',
    state: 'State',
    postalCode: 'ZIP',
    startDate: 'Since',
  };
  const lines = [
    Object.values(mapping),
    ['Ferry', '5 Market Street', 'Newark', 'NJ', '7102', '03/14/26'],
  ];
  const upload = imports.add(new File([], 'shops.csv'), lines);
  imports.map(upload, mapping);
  world.advanceClock(10_000);
  imports.finish();
  expect(upload.rows).toMatchObject([{ faults: [] }]);
});

test('The company profile needs a complete season and a known industry, and the header shows its logo', async () => {
  const { world } = signInToSandbox('admin');
  const { ceid, accountNumber } = await companyProfile.demographics({ caid });
  const account = `/clientAccounts/${accountNumber}`;
  const season = `${account}/seasonalBusiness`;
  const patch = (...jsonPatch: JsonPatchOperation[]) =>
    companyProfile.changeDemographics({ caid }, [{ ceid, jsonPatch }]);
  const storedSeason = async () => {
    const { seasonalBusiness } = await companyProfile.demographics({ caid });
    return seasonalBusiness;
  };
  const days = { beginMonth: '05', beginDay: 1, endMonth: '09', endDay: 30 };
  const isSeasonal = {
    op: 'replace',
    path: `${season}/seasonalBusiness`,
    value: true,
  } as const;
  expect(await refusalOf(patch(isSeasonal))).toEqual({ status: 422, messageId: 'SEASON245' });
  const addedDays = Object.entries(days).map(([name, value]) => ({
    op: 'add' as const,
    path: `${season}/${name}`,
    value,
  }));
  await patch(...addedDays, isSeasonal);
  expect(await storedSeason()).toEqual({ seasonalBusiness: true, ...days });

  const removed = ['seasonalBusiness', ...Object.keys(days)].map((name) => ({
    op: 'remove' as const,
    path: `${season}/${name}`,
  }));
  await patch(...removed);
  expect(await storedSeason()).toEqual({ seasonalBusiness: false });
  const unknownIndustry = { op: 'add', path: `${account}/industryCode`, value: '—' } as const;
  expect(await refusalOf(patch(unknownIndustry))).toEqual({ status: 422, messageId: 'GONE201' });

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
  async (username, caid, visibleAmount) => {
    const { world } = signInToSandbox(username);
    const company = world.company(caid)!;
    const { organizations } = world.book('company', company);
    const unit = company.units.find(({ above }) => above)!;
    organizations.save(unit, {
      ...organizations.detailOf(unit),
      payRateId: customPayRateId,
      customPayRateAmount: '29.00',
    });
    const organizationId = `${unit.id}`;
    const { organizationDetail } = await organizationService.detail({ caid, organizationId });
    expect(organizationDetail!.payRateId).toBe(customPayRateId);
    expect(organizationDetail!.customPayRateAmount).toBe(visibleAmount);

    const { summary } = await organizationService.summary({ caid });
    const inTree = withUnitsBelow(summary).find(
      ({ primaryId }) => primaryId.entityKey === organizationId,
    )!;
    expect(inTree.payRateId).toBe(customPayRateId);
    expect(inTree.customPayRateAmount).toBe(visibleAmount);

    await organizationService.save(
      { caid, organizationId },
      {
        organizationDetail: { ...organizationDetail!, name: 'Annex' },
      },
    );
    expect(organizations.detailOf(unit)).toMatchObject({
      name: 'Annex',
      customPayRateAmount: '29.00',
    });
  },
);
