import { done, idsAsStrings, inLanguage, optionalRecord, record, recordWithEnvelope, rows, storedRecord } from '@vandrel/framework/answers';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ServerMessage } from '@vandrel/framework/messages';
import { del, get, post, put, restService } from '@vandrel/framework/rest-service';
import { type Guards, guarded, rightCodes, rightsOrNone } from '@vandrel/framework/rights';
import { companyBase } from '../client/client';
import { dto } from '../contracts/contracts';
import { optionalCall } from '../optional-call/optional-call';
import type { CompanyLocation, EntityKey, Figure, Unit, UnitSummary } from '../records/records';

/** Whoever shows a company’s units, or who works in them, follows this. */
export const UNITS_CHANGED = 'vandrel.app.company.organizations.changed';
const change = { changesClient: true, tells: UNITS_CHANGED };

/** A unit as it is opened and saved. Without a `primaryId` it is new. */
export interface OrganizationDetail {
  primaryId?: EntityKey;
  /** Level 0 is the whole company. */
  parent?: EntityKey;
  type?: Unit['type'];
  name: string;
  /** What companies with many units go by; `referenceNumber` in a `Unit`. */
  number?: string;
  displayName?: string;
  startDate?: CalendarDate;
  endDate?: CalendarDate;
  /** One of `payRates`; for `customPayRateId`, the amount beside, which is null for a user who may not see it. */
  payRateId?: string;
  customPayRateAmount?: Figure | null;
}
export interface OrganizationUnit extends Unit, Pick<OrganizationDetail, 'number' | 'displayName' | 'payRateId' | 'customPayRateAmount'> {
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
/** Whom a unit has, or may have: "CURRENT" those who are assigned, "OTHER" those who aren’t. */
export type AssociationFilter = 'CURRENT' | 'OTHER' | 'ALL';
/** Of a company’s units, as seen from its places. */
export interface AssociationItem {
  orgUnitId: EntityKey;
  associated?: boolean;
  level?: number;
  locationAssociations?: Pick<CompanyLocation, 'primaryId'>[];
  children?: AssociationItem[];
}
export interface PartyItem {
  workerInfo: {
    /** A key, or the whole id that has it. */
    workerID: string | EntityKey;
    demographics?: { partyName?: { firstName?: string; lastName?: string }; companyName?: string };
    /** Where they work; without a place nobody can be assigned. */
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
  /** As the list of employees has it. */
  workerId: PartyItem['workerInfo']['workerID'];
  locationId: EntityKey;
}
interface Answered {
  messageGroup?: { messages: ServerMessage[] };
}

const units = '/:caid/organizations';
const unit = `${units}/:organizationId` as const;

const calls = restService(
  companyBase,
  {
    summary: record(get<OrganizationSummary>()(`${units}/summary?includeWorkerCount=:includeWorkerCount?`)),
    /** Some answer with the whole tree, as `summary`, too. */
    detail: record(get<Partial<OrganizationSummary>>()(`${unit}?includeWorkerCount=true`)),
    payRates: optionalCall(rows(get<{ id: string; name: string; reportCode?: string }>()(`${units}/payrates`), 'payRates'), []),
    add: storedRecord(post<OrganizationDetail, { organizationDetail: OrganizationDetail }>()(units, change), 'organizationDetail'),
    /** It ends with its `endDate`. One with people in it can’t be ended. */
    save: optionalRecord(put<OrganizationDetail, { organizationDetail: OrganizationDetail }>()(unit, change), 'organizationDetail'),
    remove: done(del()(unit, change)),
    locations: rows(get<LocationAssociation>()(`${unit}/locations?orgSiteAssociationFilter=:filter?`), 'orgLocationAssociations'),
    saveLocations: done(put<unknown, { orgLocationAssociations: LocationAssociation[] }>()(`${unit}/locations`, change)),
    employees: record(get<EmployeeAssociations>()(`${unit}/employees?companyEmployeeAssignmentFilter=:filter`)),
    /** `items`: each an `EmployeeAssociationItem`, as a contract. */
    assign: recordWithEnvelope(post<Answered, { items: object[] }>()(`${unit}/employees`, change)),
  },
  { ...inLanguage, ...idsAsStrings },
);

const detail: Guards<OrganizationDetail, 'pay'> = { customPayRateAmount: 'pay' };
const tree: { customPayRateAmount: 'pay'; children?: object } = { customPayRateAmount: 'pay' };
tree.children = tree;
/** Rates by which parts of the company pay tell what people earn. */
const remote = guarded(calls, ({ caid }) => rightsOrNone(caid, rightCodes), {
  summary: { summary: tree, organizationDetail: detail },
  detail: { summary: tree, organizationDetail: detail },
  add: detail,
  save: detail,
});

/** How a company is divided. */
export const organizationService = {
  ...remote,
  /** Adds these people to it. Each leaves the unit in which they were. */
  assign: (at: Parameters<typeof remote.assign>[0], { items }: { items: readonly EmployeeAssociationItem[] }) =>
    remote.assign(at, { items: items.map((item) => Object.assign(new dto.OrganizationEmployeeAssociationItem(), item)) }),
};
