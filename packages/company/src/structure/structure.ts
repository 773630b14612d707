import type { Day } from '@vandrel/core/day';
import { idsAsStrings, inLanguage, page, rows, storedRecord } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import { companyBase } from '../client/client';

/**
 * The component whose rights say what somebody may do with a company’s structure: look (`visible`), change what is the company’s own
 * (`enabled`), and change what it shares with others (`enableFull`). Without any, the company has none.
 */
export const structureRight = '00K2YZNBHR0OVC17LJU6';

/** A unit in the structure that the companies of a group share, as it is, was or will be on some day. */
export interface StructureUnit {
  id: string;
  unitNumber?: string;
  unitName?: string;
  status?: 'ACTIVE' | 'PENDING' | 'ENDED';
  /** 1 stands right below the company. */
  level?: number;
  parent?: StructureUnit;
  /** The nearest first. */
  ancestors?: StructureUnit[];
  children?: StructureUnit[];
  /** Where `children` are left out. */
  hasChildren?: boolean;
  startDate?: Day;
  endDate?: Day;
  effectivityTimeline?: TimelineEntry[];
}
/** Services may say no more than the day of it. */
export interface TimelineEntry {
  /** Without one it can’t be taken back. */
  id: string;
  effectiveDate: Day;
  type: 'ADDED' | 'EDITED' | 'MOVED' | 'ENDED';
  /** What it became. */
  unitNumber?: string;
  unitName?: string;
  parentName?: string;
  /** Who entered it, and when. */
  enteredBy?: string;
  enteredOn?: string;
  /** It has not come yet, and may be taken back. Left out: whatever has not come. */
  isRemovable?: boolean;
}
/** The structure that a company belongs to: an entry for each company in it. */
export interface StructureCompany {
  qelCaid: string;
  clientName?: string;
}

export interface UnitSearch {
  filters: {
    searchText?: string;
    /** As of that day. Left out: also those that have ended by then, or are still to come. */
    status?: readonly string[];
    /** Null: those right below the company. Left out: all. */
    parentId?: string | null;
    /** Left out: today. */
    effectiveDate?: Day;
  };
  /** From 0. */
  paging: { page: number; size: number };
  projections: readonly ('children' | 'ancestors' | 'effectivityTimeline')[];
}

/** One change, from a day on. The service works out the structure of any day. */
export type UnitChange = {
  caid: string;
  /** Named by whoever sends it: sent again after a lost answer, it is the same. */
  requestId: string;
} & (
  | { action: 'ADD'; parentId: string | null; unitNumber: string; unitName: string; startDate: Day; endDate?: Day }
  | { action: 'EDIT'; organizationUnitId: string; effectiveDate: Day; unitNumber: string; unitName: string }
  | { action: 'MOVE'; organizationUnitId: string; effectiveDate: Day; parentId: string | null }
  /** With everything below it. */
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
/** Codes of the failed validations of a refused change. */
export const unitRefusals = {
  /** It would outlast the unit above it. */
  AFTER_PARENT_END: 'AFTER_PARENT_END',
  BEFORE_PARENT_START: 'BEFORE_PARENT_START',
  /** Another unit has that number then. */
  NUMBER_TAKEN: 'NUMBER_TAKEN',
  /** Under itself, or under one of its own. */
  BELOW_ITSELF: 'BELOW_ITSELF',
  TOO_DEEP: 'TOO_DEEP',
  /** Something else has been entered from a later day on. */
  LATER_CHANGES: 'LATER_CHANGES',
  /** Units below it go on. */
  HAS_CHILDREN: 'HAS_CHILDREN',
  /** The unit itself only begins later, or has ended by then. */
  NOT_THERE: 'NOT_THERE',
  /** What was to be taken back has come meanwhile. */
  HAS_COME: 'HAS_COME',
} as const;
export type UnitRefusal = keyof typeof unitRefusals;

/** The whole structure of another company of the group, which takes the place of the company’s own from that day on. */
export interface StructureCopy {
  requestId: string;
  sourceCaid: string;
  startDate: Day;
  /** It takes part in the group’s structure from then on. Else the units are its own, and nobody else’s changes reach them. */
  isLinked: boolean;
}

/** Whoever shows units of a group’s structure follows this. */
export const STRUCTURE_CHANGED = 'vandrel.app.company.structure.changed';
const change = { changesClient: true, tells: STRUCTURE_CHANGED };

/** The structure that the companies of a group share. Not the units that a company alone is divided into. */
export const structureService = restService(
  companyBase,
  {
    structures: rows(get<StructureCompany>()('/:caid/orgstructures?ceid=:ceid')),
    /** `additionalData.largeDataset` in its metadata: too many were found to list. */
    search: page(post<StructureUnit, UnitSearch>()('/:caid/orgunits/search'), 'organizationUnits'),
    /** One, with the service’s day as `additionalData.todayDate` in its metadata. */
    unit: page(get<StructureUnit>()('/:caid/orgunits/:orgUnitId?effectiveDate=:effectiveDate?&projections=:projections?')),
    /** The changed unit. Refused with `errors`: one with the code "ValidationErrors" names the failed validations. */
    change: storedRecord(post<StructureUnit, UnitChange>()('/:caid/orgunits', change), 'organizationUnits'),
    copyStructure: storedRecord(post<unknown, StructureCopy>()('/:caid/orgstructures/copy', change)),
  },
  { ...inLanguage, ...idsAsStrings },
);
