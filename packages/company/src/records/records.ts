import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import type {
  addressRoles,
  addressTypes,
  importStatuses,
  jobFileType,
  postalAddressTypes,
} from '../codes/codes';

// If the service refuses a request and the user can do something about it, the response contains
// messages for the user.

/** The key of a record. Send the whole object, but compare only `entityKey`. */
export interface EntityKey {
  entityKey: string;
}
/** Both days are included. Without an `endDate`, it doesn't end. */
interface Dated {
  startDate?: CalendarDate;
  endDate?: CalendarDate;
}
export interface TaxLocal {
  id: string;
  displayValue: string;
}
/** An exact number. It is a string if a JavaScript number would round it. */
export type Figure = number | string;

// Places, units and positions

/** A unit of the company. Level 0 is the whole company. */
export interface Unit extends Dated {
  primaryId: EntityKey;
  level: number;
  name: string;
  /** The company's name for this level, such as "Department", or the level as a record. */
  type?: string | { name?: string };
  parent?: EntityKey;
  children: Unit[];
  /**
   * The number of employees in this unit, without those in units below it. Only sent on request.
   */
  workerCount?: number;
}
/** All units of a company. */
export interface UnitSummary {
  summary: Unit;
  /** The company's names for the levels. */
  types: { level: number; name: string }[];
  hasOrgs: boolean;
  hasSimpleLabor: boolean;
}
/** A unit in a list. The company itself isn't in it. */
export interface ListedUnit extends Dated {
  primaryId: EntityKey;
  name: string;
  /** The name with those of the units above it, such as "Shop, Main Street". */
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
/** An employee with a certain position. */
export interface PositionWorker {
  partyID: string;
  workerInfo: {
    demographics: {
      /** Only for contractors that are companies. */
      companyName?: string;
      partyName?: { firstName: string; lastName: string };
      /** The company's number for the employee or contractor. Only one of the two is set. */
      contractorId?: string;
      employeeId?: string;
    };
  };
}

// Jobs and labor assignments

/** A shift. It increases the hourly pay by an amount in dollars or by a percentage. */
export interface Shift extends Dated {
  primaryId: EntityKey;
  name: string;
  differentialType?: 'PERCENTAGE' | 'CURRENCY';
  /** Null if the user may not see pay. */
  differentialAmount?: Figure | null;
}
export interface TaxState {
  /** The id in `StateGeoAreaType`, or an id of the service together with the name. */
  stateType: { id: string; name?: string; value?: string };
}
export interface WorkersCompClassCode {
  classcode: { entityId: EntityKey; state: { id: string }; code: string; suffix?: string };
  description?: string;
}
export interface TaxLocalGroup extends TaxLocal {
  children: TaxLocal[];
}
interface JobOrAssignmentRecord extends Dated {
  /** Assigned by the service. Missing for a new record. */
  primaryId?: EntityKey;
  shift?: Shift | null;
  taxStates?: TaxState | null;
  taxLocals?: TaxLocal[];
  workerCompClassCode?: WorkersCompClassCode | null;
  /** Ends the record on its `endDate`. If that is before the start date, the record is deleted. */
  deleted?: boolean;
}

/** A job to which pay can be charged. Its name consists of the segments, separated by spaces. */
export interface CompanyJob extends JobOrAssignmentRecord {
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
  /** The segments that the company uses, with its names for them. */
  jobSegmentColumns: { segment: JobSegment; name: string }[];
  workersCompClassCodes: WorkersCompClassCode[];
}

/** An error in a job, and the field with the error. */
interface JobFault {
  field?: keyof CompanyJob;
  message: ServerMessage;
}
/** The result for one of several sent jobs. It was saved if there are no faults. */
export interface JobOutcome {
  job: CompanyJob;
  faults: JobFault[];
}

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
    /** If set, it replaces the `status` above. */
    status?: keyof typeof importStatuses;
    /**
     * The jobs in the file with their errors. Values that couldn't be read are missing in the job,
     * and named in its faults.
     */
    jobs: (JobOutcome & { line: number })[];
    /** Why the file couldn't be read. */
    messages: ServerMessage[];
  };
}

export interface RateType {
  reportCode: string;
  name: string;
}
/**
 * A combination to which pay can be charged. It has at least a location, an organization or a
 * position.
 */
export interface LaborAssignment extends JobOrAssignmentRecord {
  name: string;
  location: CompanyLocation | null;
  organization: ListedUnit | null;
  position: Position | null;
  /**
   * Null if there is no rate. For a custom rate, the amount is null if the user may not see pay.
   */
  rate: RateType | { amount: Figure | null } | null;
  /** True if the assignment was proposed by the service, and accepted by the user. */
  autoGenerated?: boolean;
  /** Only used in lists. */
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
/**
 * A request for proposed labor assignments. The service derives them from where employees work, and
 * in which positions.
 */
export interface LaborProposalRequest {
  /** The existing assignments, which aren't proposed again. */
  laborAssignments: LaborAssignment[];
  /** True to propose them by location, false by organization. */
  byLocation: boolean;
}
export interface SavedLaborAssignments {
  items?: { laborAssignments: LaborAssignment[] };
  /** Some services send them here. */
  laborAssignments?: LaborAssignment[];
  messageGroup?: { messages: ServerMessage[] };
}

// Packages that the firm sends to the company

export interface DeliveryMethod {
  deliveryMethodName: string;
  deliveryMethodType: string;
  deliveryMethodCode: string;
}
export interface PackageAddress {
  /** The id of the matching `AccountAddress`. */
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
  /** The person to whom the package is addressed. */
  locAttnTo?: string;
  postalAddress?: PackageAddress;
  electronicAddress?: { electronicAddressId: number };
  telecomAddress?: { telecomAddressId: number };
}
export interface DeliveryPackage extends DeliveryMethod {
  deliveryPackageId: number;
  deliveryPackageName: string;
  deliveryPackageType: string;
  /** Not unique: several packages may have the same number. */
  displaySequence: number;
  /** Lines of at most 30 characters. */
  deliveryInstruction: string;
  primaryPackageIndicator: boolean;
  dpsDmId: string;
  /** If set, the first one replaces the delivery method of the package. */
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

/** A package with changes for one pay period. */
export interface PackageOverride extends DeliveryPackage {
  /** The same for all packages and pay periods that were changed together. */
  temporaryDeliveryOverrideId: string;
  overrideEventId: string;
  payPeriodId: string;
  checkDate: Day;
}

/** The destination of a package: an existing address, given by one of its two ids, or a new one. */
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
    clientDeliveryItems: {
      reportName: string;
      quantity: number;
      deliveryMediumType: string;
      clientProductId: string;
    }[];
    /**
     * The id of the override to which this belongs. Existing entries for the same check dates are
     * replaced.
     */
    packageSpecificationOverrideId?: string;
  };
  deliveryMethodName: string;
  deliveryMethodCode: string;
  attention?: string;
  productCode: string;
  /** Dates such as "03-13-2026". */
  packageOvrdCheckDate: string[];
  packageNotification: boolean;
  deliveryMethodId?: string;
  existingElectronicCommAddressId?: number;
  existingTelecomAddressId?: number;
}
/** Changes a package for all future deliveries. Missing values stay the same. */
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
    /** Such as "OH". */
    countrySubdivision: string;
    countryCodeISO: string;
    usPostalCodeComponents?: { zip: string; plus4?: string };
    postalCode?: string;
  };
}
