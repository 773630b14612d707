import { isRoutingNumber, maskedAccount } from '@vandrel/sandbox/banks';
import { isBeingSetUp } from '@vandrel/sandbox/companies';
import { withJsonPatch } from '@vandrel/sandbox/json-patch';
import { pictureIdsOf } from '@vandrel/sandbox/pictures';
import type { Company, World } from '@vandrel/sandbox/world';
import { isEqual } from 'es-toolkit';
import { isPOBox } from '../../src/address/address';
import { taxIdTypes } from '../../src/codes/codes';
import type {
  BankAccount,
  Demographics,
  LegalAddress,
  SeasonalBusiness,
  StoredBankAccount,
} from '../../src/profile/records';
import type { NewAddress } from '../../src/records/records';
import { systemBanksOf } from '../banks/book';
import type { Refusal } from '../messages';
import type { CompanyAddresses } from '../places/addresses';
import { asKeptAddress } from '../places/check';
import { industryOf } from './industries';

interface Facts {
  industry?: string;
  businessType?: string;
  taxId: string;
  isPerson?: true;
  dbaName?: string;
  account?: Pick<BankAccount, 'routingNumber' | 'bankAccountNumber'>;
  /** Set if the company pays from two accounts. */
  otherAccount?: Facts['account'];
  season?: SeasonalBusiness;
}
const usual: Facts = {
  industry: '445',
  businessType: 'LLC',
  taxId: '310048172',
  account: { routingNumber: '021000021', bankAccountNumber: '3300718862' },
};
const factsByCompany: Readonly<Record<string, Facts>> = {
  A10071: {
    ...usual,
    industry: '31181',
    taxId: '314471003',
    otherAccount: { routingNumber: '111000025', bankAccountNumber: '5500917730' },
  },
  A10088: {
    ...usual,
    industry: '7223',
    taxId: '911720088',
    account: { routingNumber: '011000015', bankAccountNumber: '7700124418' },
    season: { seasonalBusiness: true, beginMonth: '04', beginDay: 15, endMonth: '10', endDay: 31 },
  },
  // A new company without any data.
  A10170: { taxId: '316013017' },
  A10171: {
    ...usual,
    industry: '311',
    businessType: 'C_CORPORATION',
    taxId: '236024171',
    dbaName: 'Saltmarsh',
  },
  A10172: {
    ...usual,
    industry: '5414',
    businessType: 'SOLE_PROPRIETOR',
    taxId: '521036172',
    isPerson: true,
  },
};

interface ClientAccount {
  names: { DISPLAY: { name?: string }[] };
  industryType?: string;
  industryCode?: string;
  seasonalBusiness: SeasonalBusiness;
}
/** The document that a JSON Patch of the demographics changes. */
type PatchedDocument = {
  legalName: string;
  postalAddresses: LegalAddress['clientPostalAddress'][];
  clientAccounts: Record<string, ClientAccount>;
};

/** Returns undefined if the season isn't valid. */
function seasonIn({
  seasonalBusiness,
  beginMonth,
  beginDay,
  endMonth,
  endDay,
}: Partial<SeasonalBusiness> = {}): SeasonalBusiness | undefined {
  if (!seasonalBusiness) return { seasonalBusiness: false };
  // 2024 is a leap year, so February 29 is valid.
  const isDay = (month = '', day = 0) =>
    /^\d\d$/.test(month) && new Date(Date.UTC(2024, Number(month) - 1, day)).getUTCDate() === day;
  if (!isDay(beginMonth, beginDay) || !isDay(endMonth, endDay)) return undefined;
  return { seasonalBusiness, beginMonth, beginDay, endMonth, endDay };
}

/** A company's profile and bank accounts. */
export class Profile {
  industry: string | undefined;
  businessType: string;
  dbaNames: string[];
  season: SeasonalBusiness;
  private legalName: string;
  private displayName = '';
  private readonly accounts: BankAccount[] = [];
  private cleanedUpOn: string | undefined;
  private readonly facts: Facts;

  constructor(
    private readonly company: Company,
    private readonly world: World,
    private readonly addresses: CompanyAddresses,
  ) {
    this.facts = factsByCompany[company.caid] ?? usual;
    const {
      industry,
      businessType = '',
      dbaName,
      account,
      otherAccount,
      season = { seasonalBusiness: false },
    } = this.facts;
    this.season = season;
    this.industry = industry;
    this.businessType = businessType;
    this.dbaNames = dbaName ? [dbaName] : [];
    this.legalName = company.name;
    for (const one of [account, otherAccount])
      if (one) this.accounts.push({ ...this.newAccount, ...one });
  }

  demographics(language: 'en' | 'es'): Demographics {
    const { ceid, caid, clientId, displayId, products, headcount } = this.company;
    const { taxId, isPerson } = this.facts;
    const industry = this.industry && industryOf(language, this.industry);
    const logoId = pictureIdsOf(this.world).get(caid);
    return {
      ceid,
      clientId,
      accountNumber: displayId,
      companyName: this.legalName,
      ...(this.displayName && { displayName: this.displayName }),
      ...(this.dbaNames.length > 0 && { dbaNames: this.dbaNames }),
      taxpayerIdNumber: taxId,
      taxpayerIdType: { code: isPerson ? taxIdTypes.person : taxIdTypes.employer },
      serviceModelType: 'CORE',
      phoneNumber: `6145550${clientId.slice(-3)}`,
      logoId,
      ...(industry && {
        industryType: industry.industryClassType,
        industryCode: industry.classificationCode,
        industryName: industry.name,
      }),
      seasonalBusiness: this.season,
      marketSegment: headcount < 50 ? 'Small business' : 'Midsize business',
      ...(products.includes('PEO') && { classificationTag: 'PEO' }),
    };
  }
  get legalAddress(): LegalAddress {
    const { legal } = this.addresses;
    const { clientPostalAddress: address } = this.addresses
      .search()
      .find(({ id }) => id === legal.entUuid)!;
    const { addressLine2, city, countrySubdivision, countryCodeISO, usPostalCodeComponents } =
      address;
    return {
      id: legal.entUuid,
      clientPostalAddress: {
        addressLine1: isPOBox(address)
          ? `PO Box ${address.poBoxNumber}`
          : (address.addressLine1 ?? ''),
        ...(addressLine2 && { addressLine2 }),
        city,
        countrySubdivision,
        ...(usPostalCodeComponents && { usPostalCodeComponents }),
        countryCodeISO,
        ...(isPOBox(address) && { poBoxIndicator: true }),
      },
    };
  }

  /**
   * Changes the company's names, industry, season and address. Returns undefined if the patch isn't
   * valid.
   */
  change(operations: unknown, language: 'en' | 'es'): Demographics | Refusal | undefined {
    const { displayId } = this.company;
    const accountBefore: ClientAccount = {
      names: { DISPLAY: [this.displayName ? { name: this.displayName } : {}] },
      ...(this.industry && {
        industryType: industryOf('en', this.industry)!.industryClassType,
        industryCode: this.industry,
      }),
      seasonalBusiness: this.season,
    };
    const documentBefore: PatchedDocument = {
      legalName: this.legalName,
      postalAddresses: [this.legalAddress.clientPostalAddress],
      clientAccounts: { [displayId]: accountBefore },
    };
    const documentAfter = withJsonPatch(documentBefore, operations);
    const account: Partial<ClientAccount> = documentAfter?.clientAccounts?.[displayId] ?? {};
    const [displayed] = account.names?.DISPLAY ?? [];
    const [address] = documentAfter?.postalAddresses ?? [];
    if (!documentAfter || !displayed || !address) return undefined;
    const legalName = `${documentAfter.legalName ?? ''}`.trim();
    const displayName = `${displayed.name ?? ''}`.trim();
    if (!legalName) return { id: 'PROFILE223' };
    const { industryType, industryCode } = account;
    const isSameIndustry =
      industryType === accountBefore.industryType && industryCode === accountBefore.industryCode;
    const industry = isSameIndustry
      ? this.industry
      : industryOf('en', `${industryCode}`, industryType)?.classificationCode;
    if (!isSameIndustry && !industry)
      return { id: 'GONE201', args: [`${industryCode ?? ''}`], field: 'industryCode' };
    const season = seasonIn(account.seasonalBusiness);
    if (!season) return { id: 'SEASON245', field: 'seasonalBusiness' };
    const formerAddress = asKeptAddress(documentBefore.postalAddresses[0]!);
    const newAddress = asKeptAddress(address);
    const hasMoved = !isEqual(formerAddress, newAddress);
    const refusal = hasMoved ? this.moveTo(newAddress) : undefined;
    if (refusal) return refusal;
    Object.assign(this, { legalName, displayName, industry, season });
    // All other sample services read the name from here.
    this.company.name = displayName || legalName;
    this.company.units[0]!.name = this.company.name;
    this.company.units = [...this.company.units];
    return this.demographics(language);
  }

  /**
   * Changes the legal address. Before the first payroll, the company's only place and its checks
   * move there as well.
   */
  private moveTo(address: NewAddress): Refusal | undefined {
    const { places, deliveries } = this.world.book('company', this.company);
    const former = this.addresses.legal;
    const refusal = this.addresses.moveLegal(address);
    if (refusal || !isBeingSetUp(this.company)) return refusal;
    places.moveOffice(address);
    deliveries.moveChecks(former, this.addresses.legal);
    return undefined;
  }

  get bankAccounts(): StoredBankAccount[] {
    const { nameOf } = systemBanksOf(this.world);
    return this.accounts.map((account) => {
      const bankName = nameOf(account.routingNumber);
      return {
        ...account,
        bankAccountNumber: maskedAccount(account.bankAccountNumber),
        ...(bankName && { banks: [{ bankName, routingNumberType: 'ACH' }] }),
      };
    });
  }
  /** Adds a bank account, even if it exists already. */
  addBankAccount(sent: Partial<BankAccount>): Refusal | StoredBankAccount {
    const {
      routingNumber = '',
      bankAccountNumber = '',
      nextCheckNumber = '',
      internationalACHTrans,
    } = sent;
    if (!isRoutingNumber(routingNumber)) return { id: 'BANK225', args: [routingNumber] };
    if (!/^\d{4,17}$/.test(bankAccountNumber) || !/^\d{1,10}$/.test(nextCheckNumber))
      return { id: 'BANK226' };
    this.accounts.push({
      ...this.newAccount,
      routingNumber,
      bankAccountNumber,
      nextCheckNumber,
      internationalACHTrans: internationalACHTrans === true,
    });
    return this.bankAccounts.at(-1)!;
  }

  /**
   * Whether documents exist that contain the present data. After they were deleted, they are
   * created again the next day.
   */
  get needsCleanUp(): boolean {
    const { hasDocuments } = this.world.book('onboarding', this.company);
    return hasDocuments && this.cleanedUpOn !== this.today;
  }
  cleanUp(): void {
    this.cleanedUpOn = this.today;
  }

  private get today(): string {
    return this.world.now().toDateString();
  }
  private get newAccount(): BankAccount {
    return {
      accountTypeDisplayName: 'Checking',
      bankAccountNumber: '',
      cltAcctNbr: this.company.displayId,
      internationalACHTrans: false,
      nextCheckNumber: '1001',
      routingNumber: '',
    };
  }
}
