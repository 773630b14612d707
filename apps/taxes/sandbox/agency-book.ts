import { missingTaxpayerId } from '@vandrel/company/codes';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { maskedAccount } from '@vandrel/sandbox/banks';
import type { Company, User, World } from '@vandrel/sandbox/world';
import { omit } from 'es-toolkit';
import type { TaxAgencyAnswer } from '../src/shared/agency-client';
import type { TaxAgency } from '../src/shared/agency-records';
import { isWellFormed } from '../src/shared/id-format';
import type { Documents } from './documents';
import { Enrolment } from './enrolment';
import { type FirstAgencyStatus, firstAgencyStatusesOf } from './first-agency-statuses';
import type { Refusal } from './messages';
import { atOnce, type StateAgency, stateAgencyById } from './state-agencies';

declare module '@vandrel/sandbox/world' {
  interface Books {
    taxAgencies: AgencyBook;
  }
}

type Language = 'en' | 'es';

/** The state tax agency of one company. */
export class Agency {
  readonly enrolment: Enrolment;
  private appliedFor: TaxAgency['appliedFor'];
  /** A number that was entered before the company settings contain this tax. */
  private numberBeforeSettings: string | undefined;

  constructor(
    private readonly facts: StateAgency,
    private readonly company: Company,
    private readonly world: World,
    private readonly firstStatus: FirstAgencyStatus,
  ) {
    this.numberBeforeSettings = firstStatus.number || undefined;
    this.appliedFor = firstStatus.appliedFor;
    this.enrolment = new Enrolment(
      facts,
      company,
      world,
      firstStatus.isUnpaid === true,
      firstStatus.enrolment,
    );
  }
  get agencyId(): string {
    return this.facts.agencyId;
  }

  /** Returns the agency in the format of lists, which has other field names. */
  row(language: Language, user: User): TaxAgencyAnswer {
    const { agencyId, agencyName, taxpayerIdNumber, ...record } = this.record(language, user);
    return {
      governmentAgencyId: agencyId,
      name: agencyName,
      ...(taxpayerIdNumber && { number: taxpayerIdNumber }),
      ...record,
    };
  }
  record(language: Language, user: User): TaxAgencyAnswer {
    const { facts, number, enrolment, firstStatus } = this;
    const {
      agencyId,
      agencyName,
      state,
      taxTypeName,
      taxpayerIdentificationTypeId,
      validFormatMasks,
      merged,
    } = facts;
    const mayChange = this.world.book('company', this.company).mayChange(user, 'taxCenter');
    const numberFields = number
      ? { taxpayerIdNumber: mayChange ? number : maskedAccount(number) }
      : sandboxOnly({ appliedFor: this.appliedFor });
    const record: TaxAgencyAnswer = {
      agencyId,
      agencyName,
      taxStateFullName: state.name,
      regulations: [{ taxTypeName }],
      taxpayerIdentificationTypeId,
      taxpayerIdName: facts.taxpayerIdName[language],
      ...numberFields,
      validFormatMasks: [...validFormatMasks],
      turnaroundTime: facts.turnaroundTime[language],
      ...sandboxOnly({ isGivenAtOnce: facts.turnaroundTime === atOnce }),
      ...(firstStatus.isPeoManaged && { peoFriendlyStatus: 'PEO_MANAGED' }),
    };
    if (this.paymentRefusal) return record;
    const mergedAgency = merged && {
      ...omit(record, ['agencyId', 'agencyName']),
      governmentAgencyId: merged.agencyId,
      name: merged.agencyName,
      regulations: [{ taxTypeName: merged.taxTypeName }],
    };
    return {
      ...record,
      ...enrolment.record,
      ...(mergedAgency && { mergedAgencies: { [merged.agencyId]: mergedAgency } }),
    };
  }

  /**
   * Returns the reason why the firm can't pay this agency. It needs the company's number, but
   * continues to pay while that number is being replaced.
   */
  get paymentRefusal(): Refusal | undefined {
    if (this.peoRefusal) return this.peoRefusal;
    const canBePaid = this.number !== undefined || this.enrolment.hasBegun;
    return canBePaid ? undefined : { id: 'TAXES308', args: [this.facts.agencyName] };
  }
  get lacksNumber(): boolean {
    return !this.peoRefusal && this.number === undefined && this.appliedFor === undefined;
  }
  saveApplication(appliedFor: TaxAgency['appliedFor']): Refusal | undefined {
    if (!this.peoRefusal) this.appliedFor = appliedFor;
    return this.peoRefusal;
  }
  saveNumber(typed: string): Refusal | undefined {
    const { agencyName, validFormatMasks } = this.facts;
    if (!isWellFormed(typed, validFormatMasks))
      return { id: 'TAXES306', args: [agencyName, validFormatMasks[0]!] };
    return this.peoRefusal ?? this.replaceNumber(typed);
  }
  deleteNumber(): Refusal | undefined {
    return this.peoRefusal ?? this.replaceNumber(undefined);
  }

  private get peoRefusal(): Refusal | undefined {
    return this.firstStatus.isPeoManaged && { id: 'TAXES307', args: [this.facts.agencyName] };
  }
  private replaceNumber(number: string | undefined): undefined {
    this.numberBeforeSettings = undefined;
    this.appliedFor = undefined;
    this.taxes.giveNumber(this.facts.state.value, this.facts.taxType, number);
  }
  /** Returns the number from the company settings, where it can be changed as well. */
  private get number(): string | undefined {
    const { taxType, state } = this.facts;
    const tax = this.taxes.find(state.value, taxType);
    if (!tax) return this.numberBeforeSettings;
    const number = tax.taxpayerId?.number;
    return number === missingTaxpayerId ? undefined : number;
  }
  private get taxes() {
    return this.world.book('company', this.company).taxes;
  }
}

export class AgencyBook {
  readonly agencies: readonly Agency[];

  constructor(company: Company, world: World) {
    this.agencies = Object.entries(firstAgencyStatusesOf(company)).map(
      ([id, start]) => new Agency(stateAgencyById(id), company, world, start),
    );
  }
  find = (id: string | undefined): Agency | undefined =>
    this.agencies.find(({ agencyId }) => agencyId === id);
  /** The agencies without a number for which the company hasn't applied yet. */
  get unregistered(): readonly Agency[] {
    return this.agencies.filter(({ lacksNumber }) => lacksNumber);
  }
  get documents(): readonly Documents[] {
    return this.agencies.flatMap(({ enrolment }) => enrolment.documents);
  }
}
