import { companyBase } from '@vandrel/company/client';
import { type Answer, answers } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { LinkedStructure, OrgUnit, StructureCopy, UnitChange, UnitSearch } from './records';

/** Whoever shows units of a group’s structure follows this. */
export const STRUCTURE = 'vandrel.app.company.structure.changed';
const change = { changesClient: true, tells: STRUCTURE };

/** `todayDate` is the service’s. `largeDataset`: too many were found to list. */
type Found<Content> = Answer<Content> & { metadata?: { additionalData?: { todayDate?: string; largeDataset?: boolean } } };
type Units = { organizationUnits?: OrgUnit[] }[];

/** The structure that the companies of a group share. Not the units that a company alone is divided into. */
export const structureService = restService(
  companyBase,
  {
    structures: get<Answer<LinkedStructure[]>>()('/:caid/orgstructures?ceid=:ceid'),
    search: post<Found<Units>, UnitSearch>()('/:caid/orgunits/search'),
    unit: get<Found<OrgUnit>>()('/:caid/orgunits/:orgUnitId?effectiveDate=:effectiveDate?&projections=:projections?'),
    /** The changed unit. Refused with `errors`: one with the code "ValidationErrors" names the failed validations. */
    change: post<Answer<Units>, UnitChange>()('/:caid/orgunits', change),
    copyStructure: post<Answer<Units>, StructureCopy>()('/:caid/orgstructures/copy', change),
  },
  answers,
);
