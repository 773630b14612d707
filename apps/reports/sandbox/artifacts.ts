import { markSandboxOnly, type SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { groupBy } from 'es-toolkit';
import type { ReportArtifact } from '../src/data/records';
import { customRenditionOf, type Report, reportsOf, requiredRightsOf } from './library';
import { liveNames, viewsOf } from './live-views';
import { paydayArtifactsOf } from './payday';
import { setsOf } from './sets';
import { inLanguage, subjects } from './subjects';

function artifactOf(
  asked: SandboxUserRequest,
  { id, text, keywords, subject, group, isOnDemand }: Report,
): ReportArtifact {
  const artifact: ReportArtifact = {
    id: `R-${id}`,
    reportTypeID: id,
    artifactType: 'REPORT_TYPE',
    name: inLanguage(asked, text),
    keywords,
    // Reports that a company has customized have only one form.
    renditionIds: group || isOnDemand ? [id] : [id, customRenditionOf(id)],
    ...(!isOnDemand && { customizable: true, customRendition: group ? id : customRenditionOf(id) }),
    description: subjects[subject].columns
      .map((column) => inLanguage(asked, column.text))
      .join(', '),
    securityGuids: requiredRightsOf(subject),
  };
  return markSandboxOnly(artifact, 'description', 'securityGuids');
}

function liveArtifactsOf(asked: SandboxUserRequest, company: Company): ReportArtifact[] {
  const viewsByType = groupBy(viewsOf(asked, company), ({ reportType }) => reportType);
  return Object.entries(viewsByType).map(([type, views]) => ({
    id: `L-${type}`,
    reportTypeID: type,
    artifactType: 'REPORT_TYPE',
    name: inLanguage(asked, liveNames[type as keyof typeof liveNames]),
    keywords: ['live', 'chart'],
    renditionIds: [],
    liveReport: true,
    livereportTemplates: views.map(({ text }) => ({ name: inLanguage(asked, text) })),
  }));
}

/** Returns the entries of the library that aren't single reports, such as sets and analytics. */
function othersOf(asked: SandboxUserRequest, company: Company): ReportArtifact[] {
  const headcount: ReportArtifact = {
    id: 'V-HEADCOUNT',
    artifactType: 'VISIER',
    name: inLanguage(asked, ['Headcount over time', 'Número de empleados a lo largo del tiempo']),
    keywords: ['analytics'],
    renditionIds: [],
    reportPath: '/analytics/headcount',
  };
  return [
    ...paydayArtifactsOf(asked, company),
    ...setsOf(asked, company),
    ...(company.products.includes('VISIER_PRM_PLS') ? [headcount] : []),
  ];
}

export const libraryOf = (asked: SandboxUserRequest, company: Company): ReportArtifact[] => [
  ...reportsOf(asked, company).map((report) => artifactOf(asked, report)),
  ...liveArtifactsOf(asked, company),
  ...othersOf(asked, company),
];
/** Returns the id by which a report is marked as a favorite. */
export const reportTypeIdOf = ({ reportTypeID, id }: ReportArtifact) => reportTypeID ?? id;
