import {
  done,
  idsAsStrings,
  mapAnswer,
  optionalRecord,
  record,
  recordWithEnvelope,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { type Guards, guarded, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { companyBase } from '../client/client';
import { dto } from '../contracts/contracts';
import { optionalCall } from '../optional-call/optional-call';
import type { CompanyLocation, EntityKey, Figure, Unit, UnitSummary } from '../records/records';

/** Reported when a company's units have changed, or the people who work in them. */
export const UNITS_CHANGED = 'vandrel.app.company.organizations.changed';
const change = { changesClient: true, tells: UNITS_CHANGED };

/** The details of a unit. A new unit has no `primaryId`. */
export interface OrganizationDetail {
  primaryId?: EntityKey;
  /** The unit above this one. Level 0 is the whole company. */
  parent?: EntityKey;
  type?: Unit['type'];
  name: string;
  /**
   * The number by which companies with many units identify them. A `Unit` calls it
   * `referenceNumber`.
   */
  number?: string;
  displayName?: string;
  startDate?: CalendarDate;
  endDate?: CalendarDate;
  /**
   * The id of one of the `payRates`. For `customPayRateId`, the amount is in the next field. It is
   * null if the user may not see it.
   */
  payRateId?: string;
  customPayRateAmount?: Figure | null;
}
export interface OrganizationUnit
  extends Unit,
    Pick<OrganizationDetail, 'number' | 'displayName' | 'payRateId' | 'customPayRateAmount'> {
  referenceNumber?: string;
  children: OrganizationUnit[];
}
export interface OrganizationSummary extends Omit<UnitSummary, 'summary'> {
  summary: OrganizationUnit;
  organizationDetail?: OrganizationDetail;
}
export const customPayRateId = 'CUSTOM';

export interface LocationAssociation {
  locationId: EntityKey;
  locationName?: string;
  associated?: boolean;
}
/** Filters by assignment to a unit. "CURRENT" returns what is assigned, "OTHER" what isn't. */
export type AssociationFilter = 'CURRENT' | 'OTHER' | 'ALL';
/** A unit with its places and the units below it. */
export interface AssociationItem {
  orgUnitId: EntityKey;
  associated?: boolean;
  level?: number;
  locationAssociations?: Pick<CompanyLocation, 'primaryId'>[];
  children?: AssociationItem[];
}
export interface PartyItem {
  workerInfo: {
    /** The id as a string, or as a record that contains it. */
    workerID: string | EntityKey;
    demographics?: { partyName?: { firstName?: string; lastName?: string }; companyName?: string };
    /** The place where the employee works. Employees without a place can't be assigned. */
    employmentDetail?: { location?: Pick<CompanyLocation, 'primaryId'> & Partial<CompanyLocation> };
    employmentStatusType?: { id: string; name?: string };
  };
}
export const workerKeyOf = ({ workerInfo }: PartyItem): string | undefined => {
  const id = workerInfo?.workerID;
  return typeof id === 'object' ? id.entityKey : id;
};
interface EmployeeAssociations {
  partyItems?: PartyItem[];
  orgHierarchy?: AssociationItem;
}
export interface EmployeeAssociationItem {
  orgUnitId: EntityKey;
  /** The id as in the list of employees. */
  workerId: PartyItem['workerInfo']['workerID'];
  locationId: EntityKey;
}
interface AssignmentAnswer {
  messageGroup?: { messages: ServerMessage[] };
}

const units = '/:caid/organizations';
const unit = `${units}/:organizationId` as const;

const calls = restService(
  companyBase,
  {
    summary: record(
      get<OrganizationSummary>()(`${units}/summary?includeWorkerCount=:includeWorkerCount?`),
    ),
    /** Some services also return the whole tree as `summary`. */
    detail: record(get<Partial<OrganizationSummary>>()(`${unit}?includeWorkerCount=true`)),
    payRates: optionalCall(
      rows(
        get<{ id: string; name: string; reportCode?: string }>()(`${units}/payrates`),
        'payRates',
      ),
      [],
    ),
    add: storedRecord(
      post<OrganizationDetail, { organizationDetail: OrganizationDetail }>()(units, change),
      'organizationDetail',
    ),
    /** Set `endDate` to end a unit. A unit with employees can't be ended. */
    save: optionalRecord(
      put<OrganizationDetail, { organizationDetail: OrganizationDetail }>()(unit, change),
      'organizationDetail',
    ),
    remove: done(del()(unit, change)),
    locations: rows(
      get<LocationAssociation>()(`${unit}/locations?orgSiteAssociationFilter=:filter?`),
      'orgLocationAssociations',
    ),
    saveLocations: done(
      put<unknown, { orgLocationAssociations: LocationAssociation[] }>()(
        `${unit}/locations`,
        change,
      ),
    ),
    /** For a unit without employees, the response may be empty. */
    employees: mapAnswer(
      optionalRecord(
        get<EmployeeAssociations>()(`${unit}/employees?companyEmployeeAssignmentFilter=:filter`),
      ),
      (associations) => associations ?? {},
    ),
    /** `items` are contracts of the type `EmployeeAssociationItem`. */
    assign: recordWithEnvelope(
      post<AssignmentAnswer, { items: object[] }>()(`${unit}/employees`, change),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);

const detailGuards: Guards<OrganizationDetail, 'pay'> = { customPayRateAmount: 'pay' };
const unitGuards: { customPayRateAmount: 'pay'; children?: object } = {
  customPayRateAmount: 'pay',
};
unitGuards.children = unitGuards;
/** Hides the pay rates of units from users who may not see pay. */
const guardedCalls = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  summary: { summary: unitGuards, organizationDetail: detailGuards },
  detail: { summary: unitGuards, organizationDetail: detailGuards },
  add: detailGuards,
  save: detailGuards,
});

export const organizationService = {
  ...guardedCalls,
  /** Assigns employees to a unit. They leave their previous unit. */
  assign: (
    unitKeys: Parameters<typeof guardedCalls.assign>[0],
    { items }: { items: readonly EmployeeAssociationItem[] },
  ) => {
    const contracts = items.map((item) =>
      Object.assign(new dto.OrganizationEmployeeAssociationItem(), item),
    );
    return guardedCalls.assign(unitKeys, { items: contracts });
  },
};
