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

/** The service’s own values come with a `code`, and may bring more. */
interface Coded<Code> {
  code: Code;
}

export interface RetirementInfo {
  excludeType?: Coded<OneOf<typeof excludeTypes>>;
  wageEarnerType?: Coded<OneOf<typeof wageEarnerTypes>>;
  keyTypeCurrentYear?: Coded<OneOf<typeof keyTypes>>;
  hceTypeCurrentYear?: Coded<OneOf<typeof hceTypes>>;
  keyTypePriorYear?: Coded<OneOf<typeof keyTypes>>;
  hceTypePriorYear?: Coded<OneOf<typeof hceTypes>>;
}

/**
 * Somebody as the plan knows them; whoever is added has no `employeeNumber` and no `employmentStatus` yet. What is refused comes with the status 422
 * and `errors` of the envelope: their codes are like "firstName.NotBlank".
 */
export interface CensusEmployee {
  employeeNumber?: number;
  employmentStatus?: string;
  country?: 'US';
  /** Whom a company’s other services know by it, where they do. */
  bisId?: string;
  taxPayerIdType?: OneOf<typeof taxPayerIdTypes>;
  firstName?: string;
  middleName?: string;
  lastName?: string;
  dateOfBirth?: Day;
  /** The employer’s own number. */
  displayId?: string;
  addressLine1?: string;
  addressLine2?: string;
  city?: string;
  state?: string;
  postalCode?: string;
  homeEmailAddress?: string;
  phoneCountryCode?: string;
  /** Digits only. */
  phoneNumber?: string;
  hireDate?: Day;
  terminationDate?: Day;
  /** The social security number, as "000-00-0000". What is read has only its end: "***-**-6789". */
  taxPayerId?: string;
  retirementInfo?: RetirementInfo;
}

export interface CensusPatch {
  useHrsIds: true;
  /** The company’s `companyId`. */
  clientId: number;
  /** The `employeeNumber`. */
  workerId: number;
  /** Paths into a `CensusEmployee`, whether it has that member yet or not: "/dateOfBirth", "/retirementInfo/excludeType/code". */
  jsonPatch: { op: 'replace'; path: string; value: string }[];
}

/** An error of a file or a row, told apart by its code. `sources` are its places in the file, such as "B7", or what a missing column is called. */
export interface BulkProblem {
  code: string;
  sources?: string[];
}
/** In place of `content` and `errors` of the other answers, when a spreadsheet is refused. */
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
/** For this calendar year and the one before. */
export interface PlanClassification {
  currentYear?: YearClassification;
  priorYear?: YearClassification;
  planAllocationGroups?: AllocationGroup[];
}
