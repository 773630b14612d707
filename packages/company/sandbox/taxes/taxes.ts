import type { Day } from '@vandrel/core/day';
import { stateTaxesOf } from '@vandrel/sandbox/state-taxes';
import type { Company } from '@vandrel/sandbox/world';
import { groupBy, isEqual, partition, pick, uniq } from 'es-toolkit';
import { linkedTaxes, missingTaxpayerId, type TaxType } from '../../src/codes/codes';
import type {
  ClientTax,
  FilingSchedule,
  StateTaxes,
  TaxGeoArea,
  TaxInfoGroup,
  TaxSummary,
} from '../../src/taxes/taxes';
import type { Refusal } from '../messages';
import { longAgo, type Places } from '../places/places';
import { townOf } from '../places/towns';
import { type LocalTax, localTaxes, stateBy } from './rows';

const schedules: readonly FilingSchedule[] = [
  { id: 'SEMIWEEKLY', name: 'Semiweekly' },
  { id: 'MONTHLY', name: 'Monthly' },
  { id: 'QUARTERLY', name: 'Quarterly' },
];
const quarterly = schedules[2]!;
const federal = { value: 'FEDERAL', name: 'Federal' };
const localTax = 'localTax';
/** The fields that the company can change. */
const ownFields = [
  'taxpayerId',
  'rate',
  'depositFilingRequirement',
  'companyHealthInsurance',
  'employeeHealthPlanDeduction',
  'taxDiscount',
] as const;
interface KeptTax extends ClientTax {
  systemTax: NonNullable<ClientTax['systemTax']> & { stateGeoAreaType: TaxGeoArea };
  since: Day;
}
const taxIdLength = 9;

/** The taxes that a company pays and withholds. They depend on where it has places. */
export class Taxes {
  private keptTaxes: KeptTax[] = [];
  /** The places whose taxes were added. */
  private readonly taxedPlaces = new Set<string>();
  private readonly isTaxed: boolean;

  constructor(
    private readonly company: Company,
    private readonly places: Places,
    private readonly isSeasonal: () => boolean,
  ) {
    // This company has another payroll provider, which also pays its taxes.
    this.isTaxed = company.products.includes('PAYROLL') || !company.products.includes('HR');
    if (!this.isTaxed) return;
    this.add('federalUnemployment', 'Federal Unemployment', 'US-1', federal, longAgo.day);
    for (const state of company.states) this.addState(state, longAgo.day);
    this.addTaxesOfPlaces(longAgo.day);
    // Some tax ids are missing, so that they can be entered. A new client has entered none for its
    // states.
    for (const [index, tax] of this.keptTaxes.entries()) {
      const isMissing = company.isNew ? index > 0 : index % 6 === 3;
      if (!isMissing) tax.taxpayerId = { number: `${314_471_003 + index * 7919}` };
    }
  }

  /** The states in which the company pays taxes. */
  get states(): string[] {
    const states = uniq(this.current.map(({ systemTax }) => systemTax.stateGeoAreaType.value));
    return states.filter((state) => state !== federal.value);
  }

  /** Returns the taxes on that day. */
  summary(asOf: Day = this.company.today): TaxSummary {
    const all = this.current.filter(({ since }) => since <= asOf);
    const byState = groupBy(all, ({ systemTax }) => systemTax.stateGeoAreaType.name);
    const { [federal.name]: federalTaxes = [], ...others } = byState;
    const states = Object.entries(others).sort(([one], [other]) => one.localeCompare(other));
    const federalIds = federalTaxes.map(({ taxId }) => taxId).join(',');
    const federalGroup = { summaryName: federal.name, pkList: federalIds };
    const stateGroups = states.map(([summaryName, taxes]) => ({
      summaryName,
      pkList: taxes.map(({ taxId }) => taxId),
    }));
    return {
      stateAndLocalTaxes: states.map(([, taxes]) => this.stateTaxesIn(taxes)),
      taxSummaryGroupList: federalIds ? [federalGroup, ...stateGroups] : stateGroups,
    };
  }
  /** `taxes` are those of one state. */
  private stateTaxesIn(taxes: readonly KeptTax[]): StateTaxes {
    const isLocal = ({ taxType }: ClientTax) => taxType === localTax;
    const [local, state] = partition(taxes.map(this.taxRecord), isLocal);
    const isPEO = this.company.products.includes('PEO');
    return {
      stateGeoAreaType: taxes[0]!.systemTax.stateGeoAreaType,
      ...(state.length > 0 && { state: { taxList: state, isPEO } }),
      ...(local.length > 0 && { local: { taxList: local } }),
    };
  }

  detail(ids: readonly string[]): TaxInfoGroup {
    const taxes = this.current.filter(({ taxId }) => ids.includes(taxId)).map(this.taxRecord);
    const [local, others] = partition(taxes, ({ taxType }) => taxType === localTax);
    const [ofCountry, ofState] = partition(others, ({ taxType }) => taxType.startsWith('federal'));
    const categoryWithoutState = local.length > 0 ? 'LOCAL' : 'FEDERAL';
    const byType = (taxes: readonly ClientTax[]) =>
      Object.fromEntries(taxes.map((tax) => [tax.taxType, tax]));
    return {
      ...(ofCountry.length > 0 && { federalTaxInfoGroup: byType(ofCountry) }),
      ...(ofState.length > 0 && {
        stateTaxInfoGroup: { stateDisability: null, ...byType(ofState) },
      }),
      ...(local.length > 0 && {
        localTaxInfoGroup: Object.fromEntries(local.map((tax) => [tax.taxId, tax])),
      }),
      taxCategory: ofState.length > 0 ? 'STATE' : categoryWithoutState,
    };
  }

  /** Saves all changes, or none if one of them is refused. */
  save({ federalTaxInfoGroup, stateTaxInfoGroup, localTaxInfoGroup }: TaxInfoGroup): Refusal[] {
    const sent = [federalTaxInfoGroup, stateTaxInfoGroup, localTaxInfoGroup]
      .flatMap((group) => Object.values(group ?? {}).flat())
      .filter((tax) => tax !== null);
    const changes: { tax: KeptTax; data: Partial<ClientTax> }[] = [];
    for (const sentTax of sent) {
      const tax = this.current.find(({ taxId }) => taxId === sentTax.taxId);
      if (!tax) return [{ id: 'GONE202' }];
      const formerData = pick(tax, ownFields);
      // Missing fields stay the same.
      const sentFields = ownFields.filter((field) => sentTax[field] !== undefined);
      const data = { ...formerData, ...pick(sentTax, sentFields) };
      if (!isEqual(data, formerData)) changes.push({ tax, data });
    }
    const refusals = changes.flatMap(({ tax, data }) => faultsOf(tax, data));
    if (refusals.length > 0) return refusals;
    for (const { tax, data } of changes) {
      this.addToHistory(tax, data);
      Object.assign(tax, data);
    }
    return [];
  }
  /** Adds an entry if the change contains another filing schedule. */
  private addToHistory(tax: KeptTax, { depositFilingRequirement }: Partial<ClientTax>): void {
    const { filingSchedule, filingScheduleChangeReason: reason } = depositFilingRequirement ?? {};
    const formerSchedule = tax.depositFilingRequirement?.filingSchedule;
    if (!filingSchedule || filingSchedule.id === formerSchedule?.id) return;
    const date = this.company.today;
    const entry = { date, source: 'CLIENT', filingSchedule, ...(reason && { reason }) };
    tax.scheduleHistory = [entry, ...(tax.scheduleHistory ?? [])];
  }

  /** Returns the tax for which a state agency is responsible. */
  find(state: string, type: TaxType): ClientTax | undefined {
    return this.current.find(
      ({ taxType, systemTax }) => taxType === type && systemTax.stateGeoAreaType.value === state,
    );
  }
  /**
   * Sets the tax id for a state. If the company has paid no taxes there before, it does from now
   * on. Without a `number`, the tax id counts as missing.
   */
  giveNumber(state: string, type: TaxType, number = missingTaxpayerId): void {
    if (!this.find(state, type)) this.addState(state, this.company.today);
    const tax = this.find(state, type);
    if (tax) tax.taxpayerId = { number };
  }

  /**
   * Exempts the company from the federal unemployment tax. Without a reason, it has to pay the tax
   * again.
   */
  exempt(reason: string | undefined): void {
    const tax = this.current.find(({ taxType }) => taxType === 'federalUnemployment');
    if (tax) tax.exemptReasonDescription = reason;
  }

  /** Deletes taxes, and those that are linked to them. */
  remove(ids: readonly string[]): void {
    const removed = this.current.filter(({ taxId }) => ids.includes(taxId));
    const isLinked = (one: KeptTax, other: KeptTax) => {
      const state = one.systemTax.stateGeoAreaType.value;
      if (other.systemTax.stateGeoAreaType.value !== state) return false;
      const types = [one.taxType, other.taxType] as TaxType[];
      const groups = linkedTaxes[state] ?? [];
      return groups.some((group) => types.every((type) => group.includes(type)));
    };
    this.keptTaxes = this.keptTaxes.filter(
      (tax) => !removed.includes(tax) && !removed.some((other) => isLinked(tax, other)),
    );
  }

  /** Returns the local taxes of a state that the company doesn't pay yet. */
  available(state: string): LocalTax[] {
    const name = stateBy(state)?.name;
    return localTaxes.filter(
      ({ taxId, regulationJurisdiction: { stateName } }) =>
        stateName === name && !this.keptTaxes.some((one) => one.taxId === taxId),
    );
  }
  addLocal(ids: readonly string[], since = this.company.today): void {
    for (const {
      taxId,
      regulationJurisdiction: { stateName, taxName },
    } of localTaxes)
      if (ids.includes(taxId)) this.add(localTax, taxName, taxId, stateCalled(stateName!), since);
  }

  private get current(): readonly KeptTax[] {
    this.addTaxesOfPlaces(this.company.today);
    return this.keptTaxes;
  }
  /**
   * Adds the taxes for the state and town of each new place, even if a user has deleted them
   * before.
   */
  private addTaxesOfPlaces(since: Day): void {
    if (!this.isTaxed) return;
    for (const { primaryId, address = {} } of this.places.allPlaces) {
      const { countrySubdivision = '', postalCode, city } = address;
      const placeKey = `${primaryId.entityKey} ${countrySubdivision} ${city}`;
      if (this.taxedPlaces.has(placeKey)) continue;
      this.taxedPlaces.add(placeKey);
      const state = stateBy(countrySubdivision.replace('US-', ''));
      if (!state) continue;
      this.addState(state.value, since);
      const town = townOf(postalCode)?.city ?? city;
      const taxesOfTown = localTaxes.filter(
        ({ regulationJurisdiction: { stateName, jurisdictionName } }) =>
          stateName === state.name && jurisdictionName === town,
      );
      const taxIds = taxesOfTown.map(({ taxId }) => taxId);
      this.addLocal(taxIds, since);
    }
  }
  private addState(value: string, since: Day): void {
    const state = stateBy(value)!;
    for (const [index, [type, name]] of stateTaxesOf(state).entries())
      this.add(type, name, `${state.abbreviation}-${index + 1}`, state, since);
  }
  private add(
    taxType: string,
    taxName: string,
    taxId: string,
    { value, name }: { value: string; name: string },
    since: Day,
  ): void {
    if (this.keptTaxes.some((one) => one.taxId === taxId)) return;
    const isUnemployment = taxType.endsWith('Unemployment');
    const isIncome = taxType === 'stateIncomeTax';
    this.keptTaxes.push({
      taxId,
      taxType,
      taxName,
      since,
      systemTax: {
        stateGeoAreaType: { value, name },
        filingRequirements: [{ filingSchedules: isIncome ? [...schedules] : [quarterly] }],
      },
      taxpayerId: { number: missingTaxpayerId },
      ...(isUnemployment && { rate: value === federal.value ? '0.6' : '2.7' }),
      depositFilingRequirement: { filingSchedule: quarterly },
      ...(taxType === 'stateDisability' && {
        companyHealthInsurance: true,
        employeeHealthPlanDeduction: null,
      }),
      ...(taxType === 'stateWorkersCompensation' && {
        hasTaxDiscount: true,
        taxDiscount: { selected: false, name: 'Safety program' },
      }),
      ...(taxType === 'stateSurcharge' && {
        isSurcharge: true,
        ...(value === 'KENTUCKY' && { $hideTax: true }),
      }),
    });
  }
  private readonly taxRecord = ({ since: _since, ...tax }: KeptTax): ClientTax => ({
    ...tax,
    ...(tax.taxType.endsWith('Unemployment') && this.isSeasonal() && { seasonalClient: true }),
  });
}

const stateCalled = (name: string) => stateBy(name.toUpperCase().replaceAll(' ', '_'))!;

function faultsOf(
  { taxId, systemTax }: KeptTax,
  { taxpayerId, rate }: Partial<ClientTax>,
): Refusal[] {
  const number = taxpayerId?.number ?? '';
  const isNumber =
    !number || number === missingTaxpayerId || number.replace(/\D/g, '').length === taxIdLength;
  const isRate = !rate || /^\d{1,2}(\.\d{1,4})?$/.test(rate);
  const faults: Refusal[] = [];
  if (!isNumber)
    faults.push({
      id: 'TAX241',
      args: [systemTax.stateGeoAreaType.name, `${taxIdLength}`],
      field: `${taxId}.taxpayerId.number`,
    });
  if (!isRate) faults.push({ id: 'TAX242', field: `${taxId}.rate` });
  return faults;
}
