import type { Day } from '@vandrel/core/day';

/** A unit in the structure that the companies of a group share, as it is, was or will be on some day. */
export interface OrgUnit {
  id: string;
  unitNumber?: string;
  unitName?: string;
  status?: 'ACTIVE' | 'PENDING' | 'ENDED';
  /** 1 stands right below the company. */
  level?: number;
  parent?: OrgUnit;
  /** The nearest first. */
  ancestors?: OrgUnit[];
  children?: OrgUnit[];
  /** Where `children` are left out. */
  hasChildren?: boolean;
  startDate?: Day;
  endDate?: Day;
  effectivityTimeline?: TimelineEntry[];
}
export interface TimelineEntry {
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
  /** It has not come yet, and may be taken back. */
  isRemovable?: boolean;
}
/** The structure that a company belongs to: an entry for each company in it. */
export interface LinkedStructure {
  qelCaid: string;
  clientName?: string;
}

export interface UnitSearch {
  filters: {
    searchText?: string;
    /** Left out: also those that have ended. */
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
} as const;

/** The whole structure of another company of the group. */
export interface StructureCopy {
  requestId: string;
  sourceCaid: string;
  startDate: Day;
  /** It takes part in the group’s structure from then on. */
  isLinked: boolean;
}
