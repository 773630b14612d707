import { missingId } from '@vandrel/company/codes';
import { maskedAccount } from '@vandrel/sandbox/banks';
import type { Company, User, World } from '@vandrel/sandbox/world';
import type { TaxAgency } from '../src/shared/agency-records';
import { isWellFormed } from '../src/shared/id-format';
import { type AgencyRow, agencyCalled, atOnce } from './agency-rows';
import { type Start, startsOf } from './agency-starts';
import type { Documents } from './documents';
import { Enrolment } from './enrolment';
import type { Refusal } from './messages';

declare module '@vandrel/sandbox/world' {
  interface Books {
    taxAgencies: AgencyBook;
  }
}

type Language = 'en' | 'es';

/** One of a company’s agencies. */
export class Agency {
  readonly enrolment: Enrolment;
  private appliedFor: TaxAgency['appliedFor'];
  /** Known before company settings have the tax. */
  private early: string | undefined;

  constructor(
    private readonly row: AgencyRow,
    private readonly company: Company,
    private readonly world: World,
    private readonly start: Start,
  ) {
    this.early = start.number || undefined;
    this.appliedFor = start.appliedFor;
    this.enrolment = new Enrolment(row, company, world, start.isUnpaid === true, start.enrolment);
  }
  get agencyId(): string {
    return this.row.agencyId;
  }

  record(language: Language, user: User): TaxAgency {
    const { row, number, enrolment, start } = this;
    const { agencyId, agencyName, state, taxTypeName, taxpayerIdentificationTypeId, validFormatMasks, merged } = row;
    const mayChange = this.world.book('company', this.company).mayChange(user, 'taxCenter');
    const record: TaxAgency = {
      agencyId,
      agencyName,
      taxStateFullName: state.name,
      regulations: [{ taxTypeName }],
      taxpayerIdentificationTypeId,
      taxpayerIdName: row.taxpayerIdName[language],
      ...(number ? { taxpayerIdNumber: mayChange ? number : maskedAccount(number) } : this.appliedFor && { appliedFor: this.appliedFor }),
      validFormatMasks: [...validFormatMasks],
      turnaroundTime: row.turnaroundTime[language],
      ...(row.turnaroundTime === atOnce && { isGivenAtOnce: true }),
      ...(start.isPeoManaged && { peoFriendlyStatus: 'PEO_MANAGED' }),
    };
    if (this.unpayable) return record;
    const joined = merged && {
      ...record,
      agencyId: merged.agencyId,
      agencyName: merged.agencyName,
      regulations: [{ taxTypeName: merged.taxTypeName }],
    };
    return { ...record, fiskon: { ...enrolment.record, ...(joined && { merged: [joined] }) } };
  }

  /** What speaks against the firm’s paying it: that goes under a number alone, and isn’t stopped while one is replaced. */
  get unpayable(): Refusal | undefined {
    const canBePaid = this.number !== undefined || this.enrolment.hasBegun;
    return this.managed ?? (canBePaid ? undefined : { id: 'TAXES308', args: [this.row.agencyName] });
  }
  applied(appliedFor: TaxAgency['appliedFor']): Refusal | undefined {
    if (!this.managed) this.appliedFor = appliedFor;
    return this.managed;
  }
  saveNumber(typed: string): Refusal | undefined {
    const { agencyName, validFormatMasks } = this.row;
    if (!isWellFormed(typed, validFormatMasks)) return { id: 'TAXES306', args: [agencyName, validFormatMasks[0]!] };
    return this.managed ?? this.keep(typed);
  }
  deleteNumber(): Refusal | undefined {
    return this.managed ?? this.keep(undefined);
  }

  private get managed(): Refusal | undefined {
    return this.start.isPeoManaged && { id: 'TAXES307', args: [this.row.agencyName] };
  }
  private keep(number: string | undefined): undefined {
    this.early = this.appliedFor = undefined;
    this.taxes.giveNumber(this.row.state.value, this.row.taxType, number);
  }
  /** As company settings have it, whoever has saved it. */
  private get number(): string | undefined {
    const { taxType, state } = this.row;
    const tax = this.taxes.find(state.value, taxType);
    if (!tax) return this.early;
    const number = tax.taxpayerId?.number;
    return number === missingId ? undefined : number;
  }
  private get taxes() {
    return this.world.book('company', this.company).taxes;
  }
}

/** The state agencies that a company pays taxes to. */
export class AgencyBook {
  readonly all: readonly Agency[];

  constructor(company: Company, world: World) {
    this.all = Object.entries(startsOf(company)).map(([id, start]) => new Agency(agencyCalled(id), company, world, start));
  }
  find = (id: string | undefined): Agency | undefined => this.all.find(({ agencyId }) => agencyId === id);
  /** All that somebody can have a link to. */
  get documents(): readonly Documents[] {
    return this.all.flatMap(({ enrolment }) => enrolment.documents);
  }
}
