import { addDays } from '@vandrel/core/day';
import type { SandboxUserRequest } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import { compact } from 'es-toolkit';
import type { PackageFolder, ReportArtifact } from '../src/data/records';
import { reportsOf } from './library';
import { recordsOf, runsOf } from './runs';
import { inLanguage } from './subjects';

/**
 * The package that the firm delivers after each payroll: the payroll's reports and the employee
 * roster.
 */
export const paydayPackage = {
  id: 'SET-PAYDAY',
  text: ['Payday package', 'Paquete del día de pago'],
  renditionIds: ['ODPR13', 'RETPD', 'HREEDD'],
} as const;
const deliveryCount = 3;

export const paydayArtifactsOf = (
  asked: SandboxUserRequest,
  company: Company,
): ReportArtifact[] => {
  const { id, text, renditionIds } = paydayPackage;
  const canSeeRegister = reportsOf(asked, company).some((report) => report.id === renditionIds[0]);
  if (!canSeeRegister) return [];
  return [
    {
      id,
      packageId: id,
      artifactType: 'SET',
      name: inLanguage(asked, text),
      keywords: ['set'],
      renditionIds: [...renditionIds],
    },
  ];
};

/**
 * Returns the folders of the package, the latest first. The oldest one contains only the roster,
 * because its payroll is no longer stored.
 */
export function paydayFoldersOf(asked: SandboxUserRequest, company: Company): PackageFolder[] {
  const { releasedPayPeriods } = asked.world.book('payroll', company);
  const [latest] = releasedPayPeriods;
  if (!latest || paydayArtifactsOf(asked, company).length === 0) return [];
  const reports = reportsOf(asked, company).filter(({ id }) =>
    (paydayPackage.renditionIds as readonly string[]).includes(id),
  );
  const runs = reports
    .flatMap((report) => runsOf(asked, company, report))
    .filter(({ format, group, own }) => format === 'PDF' && !group && !own);
  const daysBetweenPaydays = company.pays === 'WEEKLY' ? 7 : 14;
  return Array.from({ length: deliveryCount }, (_, index): PackageFolder => {
    const payroll = releasedPayPeriods[index];
    const day =
      payroll?.checkDate.day ?? addDays(latest.checkDate.day, -index * daysBetweenPaydays);
    const [year, month, date] = day.split('-').map(Number);
    const roster = runs.find(({ when }) => typeof when === 'string' && when <= day);
    const payrollRuns = runs.filter(({ when }) => when === payroll);
    const childReports = recordsOf(asked, compact([...payrollRuns, roster]));
    return {
      id: `${paydayPackage.id}.${company.caid}.${day}`,
      caids: [company.caid],
      childReports,
      date: { year: year!, month: month!, date: date! },
      ...(payroll && { name: inLanguage(asked, paydayPackage.text) }),
    };
  });
}
