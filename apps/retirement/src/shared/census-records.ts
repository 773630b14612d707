import type { Day } from '@vandrel/core/day';
import type { OneOf } from '@vandrel/core/one-of';
import type {
  excludeTypes,
  hceTypes,
  highlyCompensatedEmployeeTypes,
  keyEmployeeTypes,
  keyTypes,
  taxPayerIdTypes,
  wageEarnerTypes,
} from './codes';

/** The service's values are objects with a `code`. They can have more properties. */
interface Coded<Code> {
  code: Code;
}

export interface CensusClassifications {
  excludeType?: Coded<OneOf<typeof excludeTypes>>;
  wageEarnerType?: Coded<OneOf<typeof wageEarnerTypes>>;
  keyTypeCurrentYear?: Coded<OneOf<typeof keyTypes>>;
  hceTypeCurrentYear?: Coded<OneOf<typeof hceTypes>>;
  keyTypePriorYear?: Coded<OneOf<typeof keyTypes>>;
  hceTypePriorYear?: Coded<OneOf<typeof hceTypes>>;
}

/**
 * An employee in the plan. A new one has no `employeeNumber` and no `employmentStatus`. If the
 * service refuses a record, the response has the status 422, with codes such as
 * "firstName.NotBlank" in `errors`.
 */
export interface CensusEmployee {
  employeeNumber?: number;
  employmentStatus?: string;
  country?: 'US';
  /** The id of the employee in the company's other services, if there is one. */
  bisId?: string;
  taxPayerIdType?: OneOf<typeof taxPayerIdTypes>;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  dateOfBirth?: Day;
  /** The employer's number for the employee. */
  displayId?: string;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  state?: string;
  postalCode?: string;
  homeEmailAddress?: string;
  phoneCountryCode?: string;
  /** Only digits. */
  phoneNumber?: string;
  hireDate?: Day;
  terminationDate?: Day;
  /**
   * The Social Security number as "000-00-0000". Responses only have the last digits, as in
   * "***-**-6789".
   */
  taxPayerId?: string;
  retirementInfo?: CensusClassifications;
}

export interface CensusPatch {
  useHrsIds: true;
  /** The `companyId` of the company. */
  clientId: number;
  /** The `employeeNumber`. */
  workerId: number;
  /**
   * The paths of properties in a `CensusEmployee`, such as "/dateOfBirth" or
   * "/retirementInfo/excludeType/code". The property may be missing so far.
   */
  jsonPatch: { op: 'replace'; path: string; value: string }[];
}

/**
 * An error in a file or row. `sources` are the cells, such as "B7", or the titles of missing
 * columns.
 */
export interface BulkProblem {
  code: string;
  sources?: string[];
}
/** The response if a spreadsheet is refused. It has another structure than other errors. */
export interface BulkRefusal {
  metadata?: { totalValidImports?: number };
  content?: { fileErrors?: BulkProblem[]; rowErrors?: BulkProblem[] };
}

export interface AllocationGroup {
  groupNumber: number;
  groupDescription: string;
}
interface YearClassification {
  hceType?: (typeof highlyCompensatedEmployeeTypes)[number];
  keyType?: (typeof keyEmployeeTypes)[number];
  allocationGroup?: AllocationGroup;
}
/** The classification for this calendar year and the previous one. */
export interface PlanClassification {
  currentYear?: YearClassification;
  priorYear?: YearClassification;
  planAllocationGroups?: AllocationGroup[];
}
