/** An option from a list that the firm maintains. */
export interface CodedChoice {
  code: string;
  description: string;
}
export interface IndustryType {
  industryTypeId: string;
  classificationCode: string;
  industryClassType?: string;
  name: string;
  /** Whether there are narrower industries below this one. Some services don't tell. */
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
  /** The id of the company's logo, which is shown as its picture everywhere. */
  logoId?: string;
  /** The same values as in `IndustryType`. */
  industryType?: string;
  industryCode?: string;
  industryName?: string;
  seasonalBusiness?: SeasonalBusiness;
  marketSegment?: string;
  classificationTag?: string;
  /** True if the company is only a part of a larger client. */
  isEnterpriseOnly?: boolean;
}
/** The season of a seasonal business. Months are "01" to "12". */
export interface SeasonalBusiness {
  seasonalBusiness: boolean;
  beginMonth?: string;
  beginDay?: number;
  endMonth?: string;
  endDay?: number;
}
/** The firm's internal information about a client. */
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
  /** The client's former numbers. */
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
 * One operation of a JSON Patch. For a company's demographics, the patched document is `{
 * legalName, postalAddresses, clientAccounts }`. The legal address has the format of
 * `clientPostalAddress` above. The display name has the path "/clientAccounts/0170
 * 6013/names/DISPLAY/0/name". `industryType`, `industryCode` and `seasonalBusiness` are next to
 * `names`.
 */
export interface JsonPatchOperation {
  op: 'add' | 'replace' | 'remove';
  path: string;
  value?: unknown;
}

/** The address to which the firm sends a package. */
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
/** An existing address of the company, or a new one. */
export type DeliveryAddressChoice = (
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
/**
 * A stored bank account. Only the last four digits of its number are sent. Some services send its
 * data in the first of the `banks`.
 */
export interface StoredBankAccount extends Partial<BankAccount> {
  banks?: (Bank & Partial<BankAccount>)[];
}
export interface Bank {
  bankName: string;
  routingNumberType: string;
}

export interface CompanyContact {
  contactId: string;
  /** The id of the contact's user account in the portal. */
  ueid?: string;
  /** One of `contactTypes`. */
  companyContactType?: { type: string; name?: string };
  firstName?: string;
  lastName?: string;
  communication?: {
    telecom?: { cityCode: string; subscriber: string }[];
    email?: { emailAddress: string }[];
  };
  responsibilities?: { id: string; name: string }[];
}
export interface ContactUser {
  firstName: string;
  lastName: string;
  emailAddress: string;
  primaryTelephone?: { areaCode: string; number: string };
}
