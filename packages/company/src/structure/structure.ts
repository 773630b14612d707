import type { Day } from '@vandrel/core/day';
import {
  idsAsStrings,
  page,
  rows,
  storedRecord,
  textsInUserLanguage,
} from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';

/**
 * The component whose permissions control a company's structure: `visible` to see it, `enabled` to
 * change the company's own units, `enableFull` to change shared ones. Without any of them, the
 * company has no structure.
 */
export const structureRight = '00K2YZNBHR0OVC17LJU6';

/** A unit in the structure that companies of a group share. It contains the data of one day. */
export interface StructureUnit {
  id: string;
  unitNumber?: string;
  unitName?: string;
  status?: 'ACTIVE' | 'PENDING' | 'ENDED';
  /** 1 is directly below the company. */
  level?: number;
  parent?: StructureUnit;
  /** The units above this one, the nearest first. */
  ancestors?: StructureUnit[];
  children?: StructureUnit[];
  /** Sent if the response doesn't include `children`. */
  hasChildren?: boolean;
  startDate?: Day;
  endDate?: Day;
  effectivityTimeline?: TimelineEntry[];
}
/** A past or future change of a unit. Some services only send its date. */
export interface TimelineEntry {
  /** Needed to remove the change. Missing if it can't be removed. */
  id: string;
  effectiveDate: Day;
  type: 'ADDED' | 'EDITED' | 'MOVED' | 'ENDED';
  /** The new values. */
  unitNumber?: string;
  unitName?: string;
  parentName?: string;
  /** Who entered the change, and when. */
  enteredBy?: string;
  enteredOn?: string;
  /** True if the change is in the future and can be removed. If missing, all future changes can. */
  isRemovable?: boolean;
}
/** A company that uses the same structure. */
export interface StructureCompany {
  qelCaid: string;
  clientName?: string;
}

export interface UnitSearch {
  filters: {
    searchText?: string;
    /** The status on that day. If missing, ended and future units are included. */
    status?: readonly string[];
    /** Null returns the units directly below the company. If missing, all units are searched. */
    parentId?: string | null;
    /** The default is today. */
    effectiveDate?: Day;
  };
  /** The first page is 0. */
  paging: { page: number; size: number };
  projections: readonly ('children' | 'ancestors' | 'effectivityTimeline')[];
}

/** A change of a unit from a day on. The service calculates the structure of each day. */
export type UnitChange = {
  caid: string;
  /**
   * An id from the page. If the request is repeated with the same id, the change is only made once.
   */
  requestId: string;
} & (
  | {
      action: 'ADD';
      parentId: string | null;
      unitNumber: string;
      unitName: string;
      startDate: Day;
      endDate?: Day;
    }
  | {
      action: 'EDIT';
      organizationUnitId: string;
      effectiveDate: Day;
      unitNumber: string;
      unitName: string;
    }
  | { action: 'MOVE'; organizationUnitId: string; effectiveDate: Day; parentId: string | null }
  /** `withChildren` copies all units below it, too. */
  | {
      action: 'COPY';
      organizationUnitId: string;
      parentId: string | null;
      unitNumber: string;
      unitName: string;
      startDate: Day;
      withChildren: boolean;
    }
  | { action: 'END'; organizationUnitId: string; effectiveDate: Day }
  | { action: 'REMOVE_ACTIVITY'; organizationUnitId: string; timelineId: string }
);
/** Why a change is refused: codes in the `failedValidations` of the response. */
export const unitRefusals = {
  /** The unit would end after the unit above it. */
  AFTER_PARENT_END: 'AFTER_PARENT_END',
  BEFORE_PARENT_START: 'BEFORE_PARENT_START',
  /** Another unit has the same number at that time. */
  NUMBER_TAKEN: 'NUMBER_TAKEN',
  BELOW_ITSELF: 'BELOW_ITSELF',
  TOO_DEEP: 'TOO_DEEP',
  LATER_CHANGES: 'LATER_CHANGES',
  /** There are units below it that don't end. */
  HAS_CHILDREN: 'HAS_CHILDREN',
  /** The unit hasn't started yet, or has ended already. */
  NOT_THERE: 'NOT_THERE',
  /** The change can't be removed any more, because its date has come. */
  HAS_COME: 'HAS_COME',
} as const;
export type UnitRefusal = keyof typeof unitRefusals;

/**
 * Copies the structure of another company in the group. It replaces the company's own structure
 * from that day on.
 */
export interface StructureCopy {
  requestId: string;
  sourceCaid: string;
  startDate: Day;
  /**
   * True to share the group's structure from then on. False to create separate units, which changes
   * by other companies don't affect.
   */
  isLinked: boolean;
}

export const STRUCTURE_CHANGED = 'vandrel.app.company.structure.changed';
const change = { changesClient: true, tells: STRUCTURE_CHANGED };

/**
 * The structure that the companies of a group share. The units of a single company are in
 * `organizationService`.
 */
export const structureService = restService(
  companyBase,
  {
    structures: rows(get<StructureCompany>()('/:caid/orgstructures?ceid=:ceid')),
    /**
     * If too many units match, the list is empty, and the metadata contains
     * `additionalData.largeDataset`.
     */
    search: page(post<StructureUnit, UnitSearch>()('/:caid/orgunits/search'), 'organizationUnits'),
    /**
     * Returns a single unit. The metadata contains the current day of the service as
     * `additionalData.todayDate`.
     */
    unit: page(
      get<StructureUnit>()(
        '/:caid/orgunits/:orgUnitId?effectiveDate=:effectiveDate?&projections=:projections?',
      ),
    ),
    /**
     * Returns the changed unit. If the service refuses, one of the `errors` has the code
     * "ValidationErrors" and contains the failed validations.
     */
    change: storedRecord(
      post<StructureUnit, UnitChange>()('/:caid/orgunits', change),
      'organizationUnits',
    ),
    copyStructure: storedRecord(
      post<unknown, StructureCopy>()('/:caid/orgstructures/copy', change),
    ),
  },
  { ...textsInUserLanguage, ...idsAsStrings },
);
