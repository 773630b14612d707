import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type { addressRoles, addressTypes, importStatuses, jobFileType, postalAddressTypes } from '../codes/codes';

// What is refused comes with messages for the user, wherever they can do something about it.

/** By which the service knows a record. The whole of it travels, and `entityKey` compares. */
export interface EntityKey {
  entityKey: string;
}
/** Both days are in it. What has no last day goes on. */
interface Dated {
  startDate?: CalendarDate;
  endDate?: CalendarDate;
}
export interface TaxLocal {
  id: string;
  displayValue: string;
}
/** An exact figure: a number, or a text where a number would round it. */
export type Figure = number | string;

// Where people work, and as what

/** A part of the company. Level 0 is the whole of it. */
export interface Unit extends Dated {
  primaryId: EntityKey;
  level: number;
  name: string;
  /** What the company calls its level, such as "Department", or the level itself. */
  type?: string | { name?: string };
  parent?: EntityKey;
  children: Unit[];
  /** Of those who work right there, where they were asked for. */
  workerCount?: number;
}
/** All parts of the company. */
export interface UnitSummary {
  summary: Unit;
  /** By level. */
  types: { level: number; name: string }[];
  hasOrgs: boolean;
  hasSimpleLabor: boolean;
}
/** A part in a list, which leaves out the company itself. */
export interface ListedUnit extends Dated {
  primaryId: EntityKey;
  name: string;
  /** With those above it: "Shop, Main Street". */
  fullName: string;
  parent?: EntityKey;
}
export interface CompanyLocation extends Dated {
  primaryId: EntityKey;
  locationName: string;
  workerCount?: number;
}
export interface Position extends Dated {
  primaryId: EntityKey;
  name: string;
  workerCount?: number;
}
/** Somebody who holds a position. */
export interface PositionWorker {
  partyID: string;
  workerInfo: {
    demographics: {
      /** Of a contractor that is a company. */
      companyName?: string;
      partyName?: { firstName: string; lastName: string };
      /** The number that the company knows them by: one of the two. */
      contractorId?: string;
      employeeId?: string;
    };
  };
}

// What pay is charged to

/** What it adds to an hour's pay: dollars, or percent of the rate. */
export interface Shift extends Dated {
  primaryId: EntityKey;
  name: string;
  differentialType?: 'PERCENTAGE' | 'CURRENCY';
  /** Null for a user who may not see pay. */
  differentialAmount?: Figure | null;
}
export interface TaxState {
  /** One of `StateGeoAreaType`, or by an id of the service's own with the name beside it. */
  stateType: { id: string; name?: string; value?: string };
}
/** By which work is insured. */
export interface WorkersCompClassCode {
  classcode: { entityId: EntityKey; state: { id: string }; code: string; suffix?: string };
  description?: string;
}
export interface TaxLocalGroup extends TaxLocal {
  children: TaxLocal[];
}
interface Charged extends Dated {
  /** The service gives it. Without one it is new. */
  primaryId?: EntityKey;
  shift?: Shift | null;
  taxStates?: TaxState | null;
  taxLocals?: TaxLocal[];
  workerCompClassCode?: WorkersCompClassCode | null;
  /** It ends with its `endDate`. One that would end before it has begun goes altogether. */
  deleted?: boolean;
}

/** Job costing: which job a wage is charged to. Its name is made up of its segments, with blanks between them. */
export interface CompanyJob extends Charged {
  segmentOne?: string;
  segmentTwo?: string;
  segmentThree?: string;
}
export type JobSegment = 'segmentOne' | 'segmentTwo' | 'segmentThree';

export interface CompanyJobs {
  jobs: CompanyJob[];
  taxStates: TaxState[];
  taxLocals: TaxLocalGroup[];
  shifts: Shift[];
  /** What the company calls the segments that it uses. */
  jobSegmentColumns: { segment: JobSegment; name: string }[];
  workersCompClassCodes: WorkersCompClassCode[];
}

/** What speaks against a job, and which field of it is meant. */
interface JobFault {
  field?: keyof CompanyJob;
  message: ServerMessage;
}
/** What has become of a job that was sent with others: without faults it is saved. */
export interface JobOutcome {
  job: CompanyJob;
  faults: JobFault[];
}

/** A file as text. */
export interface JobFile {
  /** The client account number. */
  clientNumber: string;
  fileType: typeof jobFileType;
  fileName: string;
  fileContents: string;
}
export interface JobScan {
  status: keyof typeof importStatuses;
  data: {
    /** Holds instead of the one above. */
    status?: keyof typeof importStatuses;
    /** What would speak against saving them. What could not be read is left out of the job, and named in its fault. */
    jobs: (JobOutcome & { line: number })[];
    /** Why there is nothing to read in the file. */
    messages: ServerMessage[];
  };
}

export interface RateType {
  reportCode: string;
  name: string;
}
/** A combination that pay is charged to. It has a location, an organization or a position at least. */
export interface LaborAssignment extends Charged {
  name: string;
  location: CompanyLocation | null;
  organization: ListedUnit | null;
  position: Position | null;
  /** Null for none. Of another than the company's own, the amount is null for a user who may not see it. */
  rate: RateType | { amount: Figure | null } | null;
  /** Somebody has taken it over from the proposals. */
  autoGenerated?: boolean;
  /** For lists. */
  locationName?: string;
  orgFullName?: string;
}
export interface LaborDistribution {
  laborAssignments: LaborAssignment[];
  taxStates: TaxState[];
  taxLocals: TaxLocalGroup[];
  organizations: ListedUnit[];
  locations: CompanyLocation[];
  positions: Position[];
  shifts: Shift[];
  rateTypes: RateType[];
  workersCompClassCodes: WorkersCompClassCode[];
}
/** What is to be proposed: it follows from who works where, and as what. */
export interface LaborProposalRequest {
  /** Those that are there already: they are not proposed again. */
  laborAssignments: LaborAssignment[];
  /** Otherwise by organization. */
  byLocation: boolean;
}
export interface SavedLaborAssignments {
  items?: { laborAssignments: LaborAssignment[] };
  /** Some answers have them here. */
  laborAssignments?: LaborAssignment[];
  messageGroup?: { messages: ServerMessage[] };
}

// What the firm sends to the company

export interface DeliveryMethod {
  deliveryMethodName: string;
  deliveryMethodType: string;
  deliveryMethodCode: string;
}
export interface PackageAddress {
  /** Of the `AccountAddress` that it is. */
  entUuid: string;
  postalAddressId: number;
  postalAddressType: OneOf<typeof postalAddressTypes>;
  address1?: string | null;
  address2?: string | null;
  poBoxNumber?: string | null;
  city: string;
  stateGaId: string;
  stateName: string;
  countryGaId: string;
  countryName: string;
  postalCode: string;
  postalExtension?: string;
}
export interface DeliveryAddress {
  addressType?: OneOf<typeof addressTypes>;
  /** For whom it is. */
  locAttnTo?: string;
  postalAddress?: PackageAddress;
  electronicAddress?: { electronicAddressId: number };
  telecomAddress?: { telecomAddressId: number };
}
export interface DeliveryPackage extends DeliveryMethod {
  deliveryPackageId: number;
  deliveryPackageName: string;
  deliveryPackageType: string;
  /** Several may have the same one. */
  displaySequence: number;
  /** In lines of 30 characters at most. */
  deliveryInstruction: string;
  primaryPackageIndicator: boolean;
  dpsDmId: string;
  /** Instead of its own way of delivery: the first one holds. */
  deliveryMethods?: Pick<DeliveryMethod, 'deliveryMethodName' | 'deliveryMethodType'>[];
  deliveryAddress: DeliveryAddress;
}
export interface DeliveryItem {
  reportCode: string;
  quantity: number;
  deliveryMediumType: string;
  clientProductId: string;
}
export interface PackageContents {
  content: { packageId: string; deliveryItems: DeliveryItem[] }[];
}

/** A package as it goes out for one pay period, where that is not as always. */
export interface PackageOverride extends DeliveryPackage {
  /** One for all packages and pay periods that were changed together. */
  temporaryDeliveryOverrideId: string;
  overrideEventId: string;
  payPeriodId: string;
  checkDate: Day;
}

/** Where something goes: an address that the company has, by either of its ids, or a new one. */
export interface Destination {
  existingEntAcctAddrId?: string;
  existingPostalCommAddressId?: number;
  postalAddress?: NewAddress;
}
export interface NewAddress {
  postalAddressType: PackageAddress['postalAddressType'];
  address1?: string | null;
  address2?: string | null;
  poBoxNumber?: string | null;
  city: string;
  /** The `value` of a state or province. */
  state: string;
  postalCode: string;
  postalExtension?: string;
  /** The `value` of a country. */
  country: string;
}

export interface NewPackageOverride extends Destination {
  deliveryPackage: {
    deliveryPackageName: string;
    deliveryPackageType: string;
    displaySequence: number;
    deliveryInstruction: string;
    clientDeliveryItems: { reportName: string; quantity: number; deliveryMediumType: string; clientProductId: string }[];
    /** Of the override that this belongs to, or whose entries for the same check dates it replaces. */
    packageSpecificationOverrideId?: string;
  };
  deliveryMethodName: string;
  deliveryMethodCode: string;
  attention?: string;
  productCode: string;
  /** "03-13-2026". */
  packageOvrdCheckDate: string[];
  packageNotification: boolean;
  deliveryMethodId?: string;
  existingElectronicCommAddressId?: number;
  existingTelecomAddressId?: number;
}
/** How a package goes out from now on. What is left out stays. */
export interface PackageChange extends Destination {
  deliveryMethodName?: string;
  deliveryMethodCode?: string;
  deliveryInstruction?: string;
  attention?: string;
}

export interface AddressSearch {
  caids: string[];
  searchPhrase?: string;
  projections: readonly string[];
  clientAccountStatuses: readonly string[];
}
export interface AccountAddress {
  id: string;
  name: string;
  organizationRoleType: OneOf<typeof addressRoles>;
  clientPostalAddress: {
    postalAddressId: number;
    addressLine1?: string | null;
    addressLine2?: string | null;
    poBoxNumber?: string | null;
    poBoxIndicator: boolean;
    city: string;
    /** "OH". */
    countrySubdivision: string;
    countryCodeISO: string;
    usPostalCodeComponents?: { zip: string; plus4?: string };
    postalCode?: string;
  };
}
