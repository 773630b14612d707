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
const ownFields = [
  ...(['taxpayerId', 'rate', 'depositFilingRequirement', 'companyHealthInsurance'] as const),
  ...(['employeeHealthPlanDeduction', 'taxDiscount'] as const),
];
interface Kept extends ClientTax {
  systemTax: NonNullable<ClientTax['systemTax']> & { stateGeoAreaType: TaxGeoArea };
  since: Day;
}
const idLength = 9;

/** The taxes that a company pays and withholds. They depend on where it has places. */
export class Taxes {
  private kept: Kept[] = [];
  private readonly followed = new Set<string>();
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
    this.follow(longAgo.day);
    // Some tax ids are missing, so that they can be entered. A new client has entered none for its
    // states.
    for (const [at, tax] of this.kept.entries())
      if (at % 6 !== 3 && !(company.isNew && at > 0))
        tax.taxpayerId = { number: `${31_4471_003 + at * 7919}` };
  }

  /** The states in which the company pays taxes. */
  get states(): string[] {
    return uniq(this.current.map(({ systemTax }) => systemTax.stateGeoAreaType.value)).filter(
      (state) => state !== federal.value,
    );
  }

  /** Returns the taxes on that day. */
  summary(asOf: Day = this.company.today): TaxSummary {
    const all = this.current.filter(({ since }) => since <= asOf);
    const byState = groupBy(all, ({ systemTax }) => systemTax.stateGeoAreaType.name);
    const { [federal.name]: ofCountry = [], ...others } = byState;
    const groups = Object.entries(others).sort(([one], [other]) => one.localeCompare(other));
    return {
      stateAndLocalTaxes: groups.map(([, taxes]): StateTaxes => {
        const [local, state] = partition(
          taxes.map(this.shown),
          ({ taxType }) => taxType === localTax,
        );
        return {
          stateGeoAreaType: taxes[0]!.systemTax.stateGeoAreaType,
          ...(state.length > 0 && {
            state: { taxList: state, isPEO: this.company.products.includes('PEO') },
          }),
          ...(local.length > 0 && { local: { taxList: local } }),
        };
      }),
      taxSummaryGroupList: [
        ...(ofCountry.length > 0
          ? [{ summaryName: federal.name, pkList: ofCountry.map(({ taxId }) => taxId).join(',') }]
          : []),
        ...groups.map(([summaryName, taxes]) => ({
          summaryName,
          pkList: taxes.map(({ taxId }) => taxId),
        })),
      ],
    };
  }

  detail(ids: readonly string[]): TaxInfoGroup {
    const asked = this.current.filter(({ taxId }) => ids.includes(taxId)).map(this.shown);
    const [local, others] = partition(asked, ({ taxType }) => taxType === localTax);
    const [ofCountry, ofState] = partition(others, ({ taxType }) => taxType.startsWith('federal'));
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
      taxCategory: ofState.length > 0 ? 'STATE' : local.length > 0 ? 'LOCAL' : 'FEDERAL',
    };
  }

  /** Saves all changes, or none if one of them is refused. */
  save({ federalTaxInfoGroup, stateTaxInfoGroup, localTaxInfoGroup }: TaxInfoGroup): Refusal[] {
    const sent = [federalTaxInfoGroup, stateTaxInfoGroup, localTaxInfoGroup]
      .flatMap((group) => Object.values(group ?? {}).flat())
      .filter((tax) => tax !== null);
    const changes = sent.flatMap((tax) => {
      const present = this.current.find(({ taxId }) => taxId === tax.taxId);
      // Missing fields stay the same.
      const wished = {
        ...(present && pick(present, ownFields)),
        ...pick(
          tax,
          ownFields.filter((field) => tax[field] !== undefined),
        ),
      };
      return present && isEqual(wished, pick(present, ownFields)) ? [] : [{ present, wished }];
    });
    if (changes.some(({ present }) => !present)) return [{ id: 'GONE202' }];
    const refusals = changes.flatMap(({ present, wished }) => faultsOf(present!, wished));
    if (refusals.length > 0) return refusals;
    for (const { present, wished } of changes) {
      const { filingSchedule, filingScheduleChangeReason: reason } =
        wished.depositFilingRequirement ?? {};
      const isNew =
        filingSchedule &&
        filingSchedule.id !== present!.depositFilingRequirement?.filingSchedule?.id;
      const entry = {
        date: this.company.today,
        source: 'CLIENT',
        filingSchedule: filingSchedule!,
        ...(reason && { reason }),
      };
      Object.assign(present!, wished, {
        ...(isNew && { scheduleHistory: [entry, ...(present!.scheduleHistory ?? [])] }),
      });
    }
    return [];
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
    const gone = new Set(ids);
    for (const { taxId, taxType, systemTax } of this.current) {
      if (!ids.includes(taxId)) continue;
      const { value } = systemTax.stateGeoAreaType;
      const linked = linkedTaxes[value]?.find((types) => types.includes(taxType as TaxType)) ?? [];
      for (const other of this.kept)
        if (
          other.systemTax.stateGeoAreaType.value === value &&
          linked.includes(other.taxType as TaxType)
        )
          gone.add(other.taxId);
    }
    this.kept = this.kept.filter(({ taxId }) => !gone.has(taxId));
  }

  /** Returns the local taxes of a state that the company doesn't pay yet. */
  available(state: string): LocalTax[] {
    const name = stateBy(state)?.name;
    return localTaxes.filter(
      ({ taxId, regulationJurisdiction: { stateName } }) =>
        stateName === name && !this.kept.some((one) => one.taxId === taxId),
    );
  }
  addLocal(ids: readonly string[], since = this.company.today): void {
    for (const {
      taxId,
      regulationJurisdiction: { stateName, taxName },
    } of localTaxes)
      if (ids.includes(taxId)) this.add(localTax, taxName, taxId, stateCalled(stateName!), since);
  }

  private get current(): readonly Kept[] {
    this.follow(this.company.today);
    return this.kept;
  }
  /**
   * Adds the taxes for the state and town of each new place, even if a user has deleted them
   * before.
   */
  private follow(since: Day): void {
    if (!this.isTaxed) return;
    for (const { primaryId, address: { countrySubdivision = '', postalCode, city } = {} } of this
      .places.allPlaces) {
      const where = `${primaryId.entityKey} ${countrySubdivision} ${city}`;
      if (this.followed.has(where)) continue;
      this.followed.add(where);
      const state = stateBy(countrySubdivision.replace('US-', ''));
      if (!state) continue;
      this.addState(state.value, since);
      const town = townOf(postalCode)?.city ?? city;
      const due = localTaxes.filter(
        ({ regulationJurisdiction: { stateName, jurisdictionName } }) =>
          stateName === state.name && jurisdictionName === town,
      );
      this.addLocal(
        due.map(({ taxId }) => taxId),
        since,
      );
    }
  }
  private addState(value: string, since: Day): void {
    const state = stateBy(value)!;
    for (const [at, [type, name]] of stateTaxesOf(state).entries())
      this.add(type, name, `${state.abbreviation}-${at + 1}`, state, since);
  }
  private add(
    taxType: string,
    taxName: string,
    taxId: string,
    { value, name }: { value: string; name: string },
    since: Day,
  ): void {
    if (this.kept.some((one) => one.taxId === taxId)) return;
    const isUnemployment = taxType.endsWith('Unemployment');
    const isIncome = taxType === 'stateIncomeTax';
    this.kept.push({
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
  private readonly shown = ({ since: _since, ...tax }: Kept): ClientTax => ({
    ...tax,
    ...(tax.taxType.endsWith('Unemployment') && this.isSeasonal() && { seasonalClient: true }),
  });
}

const stateCalled = (name: string) => stateBy(name.toUpperCase().replaceAll(' ', '_'))!;

function faultsOf({ taxId, systemTax }: Kept, { taxpayerId, rate }: Partial<ClientTax>): Refusal[] {
  const number = taxpayerId?.number ?? '';
  const isNumber =
    !number || number === missingTaxpayerId || number.replace(/\D/g, '').length === idLength;
  const isRate = !rate || (/^\d{1,2}(\.\d{1,4})?$/.test(rate) && Number(rate) < 100);
  return [
    ...(isNumber
      ? []
      : [
          {
            id: 'TAX241',
            args: [systemTax.stateGeoAreaType.name, `${idLength}`],
            field: `${taxId}.taxpayerId.number`,
          } as const,
        ]),
    ...(isRate ? [] : [{ id: 'TAX242', field: `${taxId}.rate` } as const]),
  ];
}
