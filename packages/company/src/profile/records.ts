/** A list of choices that the firm keeps. */
export interface CodedChoice {
  code: string;
  description: string;
}
export interface IndustryType {
  industryTypeId: string;
  classificationCode: string;
  industryClassType?: string;
  name: string;
  /** There are narrower ones below it. The service may not say so. */
  hasChildren?: boolean;
}
export interface ClientIndustry {
  clientIndustryTypeId: string;
  industryType: IndustryType;
}
export interface BusinessEntity {
  businessEntityId: string;
  businessEntityType: string;
}

export interface Demographics {
  ceid: string;
  clientId: string;
  accountNumber: string;
  companyName: string;
  displayName?: string;
  dbaNames?: string[];
  /** Nine digits. */
  taxpayerIdNumber?: string;
  /** One of `taxIdTypes`. */
  taxpayerIdType?: { code: string };
  serviceModelType?: string;
  phoneNumber?: string;
  phoneExt?: string;
  /** Of its logo, which is the company’s picture everywhere. */
  logoId?: string;
  /** As `IndustryType` has them. */
  industryType?: string;
  industryCode?: string;
  industryName?: string;
  seasonalBusiness?: SeasonalBusiness;
  marketSegment?: string;
  /** What the company is marked as. */
  classificationTag?: string;
  /** It is no client of its own, but a part of a larger one. */
  isEnterpriseOnly?: boolean;
}
/** Its season, where it has one. Months are "01" to "12". */
export interface SeasonalBusiness {
  seasonalBusiness: boolean;
  beginMonth?: string;
  beginDay?: number;
  endMonth?: string;
  endDay?: number;
}
/** What the firm knows of a client. */
export interface ClientInformation {
  clientType?: string;
  payrollNumber?: string;
  businessIds?: { name: string; value: string }[];
  revenueLocationNumber?: string;
  branchLocation?: string;
  payCluster?: string;
  serviceModelType?: string;
  classificationType?: string;
  migratedFrom?: string;
  customerSupportLevel?: string;
  isReloaded?: boolean;
  /** The numbers that the client had before. */
  reloadPredecessors?: string[];
}
export type ClientInformationChange = Partial<
  Pick<
    ClientInformation,
    | 'clientType'
    | 'revenueLocationNumber'
    | 'branchLocation'
    | 'payCluster'
    | 'serviceModelType'
    | 'classificationType'
    | 'customerSupportLevel'
  >
>;
export interface LegalAddress {
  id: string;
  clientPostalAddress: {
    addressLine1: string;
    addressLine2?: string;
    city: string;
    countrySubdivision: string;
    usPostalCodeComponents?: { zip: string; plus4?: string };
    countryCodeISO: string;
    poBoxIndicator?: boolean;
  };
}
/**
 * One operation of a JSON Patch. That of a company’s demographics is about `{ legalName, postalAddresses, clientAccounts }`: the legal
 * address as `clientPostalAddress` above, and the name on screens at "/clientAccounts/0170 6013/names/DISPLAY/0/name". Beside `names` stand
 * `industryType`, `industryCode` and `seasonalBusiness`.
 */
export interface JsonPatchOperation {
  op: 'add' | 'replace' | 'remove';
  path: string;
  value?: unknown;
}

/** Where a package that the firm sends out goes. */
export interface DeliveryPackageAddress {
  deliveryPackageType: string;
  deliveryPackageId: string;
  deliveryAddress?: {
    entUuid?: string;
    postalAddress?: {
      postalAddressType: 'PO_BOX_ADDRESS' | 'STREET_ADDRESS';
      poBoxNumber?: string | null;
      address1?: string | null;
      address2?: string | null;
      city: string;
      stateName: string;
      countryName: string;
      postalCode: string;
    };
  };
}
/** An address that the company has already, or a new one. */
export type NewDeliveryAddress = (
  | { existingEntAcctAddrId: string }
  | {
      postalAddress: {
        postalAddressType: 'PO_BOX_ADDRESS' | 'STREET_ADDRESS';
        poBoxNumber: string | null;
        address1: string | null;
        address2: string | null;
        city: string;
        state: string;
        country: string;
        postalCode: string;
      };
    }
) & { deliveryMethodCode?: string; deliveryMethodName?: string };

export interface BankAccount {
  accountTypeDisplayName: string;
  bankAccountNumber: string;
  cltAcctNbr: string;
  internationalACHTrans: boolean;
  nextCheckNumber: string;
  routingNumber: string;
}
/** Of its number only the last four digits are told. What it is may stand in the first of its `banks`. */
export interface StoredBankAccount extends Partial<BankAccount> {
  banks?: (Bank & Partial<BankAccount>)[];
}
export interface Bank {
  bankName: string;
  routingNumberType: string;
}

export interface CompanyContact {
  contactId: string;
  /** Of a user of the portal. */
  ueid?: string;
  /** One of `contactTypes`. */
  companyContactType?: { type: string; name?: string };
  firstName?: string;
  lastName?: string;
  communication?: { telecom?: { cityCode: string; subscriber: string }[]; email?: { emailAddress: string }[] };
  responsibilities?: { id: string; name: string }[];
}
export interface ContactUser {
  firstName: string;
  lastName: string;
  emailAddress: string;
  primaryTelephone?: { areaCode: string; number: string };
}
