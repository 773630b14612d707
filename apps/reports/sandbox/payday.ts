import { addDays } from '@vandrel/core/day';
import type { AskedByUser } from '@vandrel/sandbox/area';
import type { Company } from '@vandrel/sandbox/world';
import type { PackageFolder, ReportArtifact } from '../src/data/records';
import { reportsOf } from './library';
import { recordsOf, runsOf } from './runs';
import { inLanguage } from './subjects';

/** What the firm delivers after each payroll: the files of that payroll, and who is there. */
export const payday = {
  id: 'SET-PAYDAY',
  text: ['Payday package', 'Paquete del día de pago'],
  renditionIds: ['ODPR13', 'RETPD', 'HREEDD'],
} as const;
const deliveries = 3;

export const paydayOf = (asked: AskedByUser, company: Company): ReportArtifact[] => {
  const isThere = reportsOf(asked, company).some(({ id }) => id === payday.renditionIds[0]);
  const { id, text, renditionIds } = payday;
  const name = inLanguage(asked, text);
  return isThere ? [{ id, packageId: id, artifactType: 'SET', name, keywords: ['set'], renditionIds: [...renditionIds] }] : [];
};

/** The latest first. Of the first one, from before the payrolls that are kept, only the roster is left. */
export function foldersOf(asked: AskedByUser, company: Company): PackageFolder[] {
  const { processed } = asked.world.book('payroll', company);
  const [latest] = processed;
  if (!latest || paydayOf(asked, company).length === 0) return [];
  const reports = reportsOf(asked, company).filter(({ id }) => (payday.renditionIds as readonly string[]).includes(id));
  const runs = reports
    .flatMap((report) => runsOf(asked, company, report))
    .filter(({ format, group, own }) => format === 'PDF' && !group && !own);
  const rhythm = company.pays === 'WEEKLY' ? 7 : 14;
  return Array.from({ length: deliveries }, (_, at): PackageFolder => {
    const payroll = processed[at];
    const day = payroll?.checkDate.day ?? addDays(latest.checkDate.day, -at * rhythm);
    const [year, month, date] = day.split('-').map(Number);
    const roster = runs.find(({ when }) => typeof when === 'string' && when <= day);
    const childReports = recordsOf(asked, [...runs.filter(({ when }) => when === payroll), ...(roster ? [roster] : [])]);
    return {
      id: `${payday.id}.${company.caid}.${day}`,
      caids: [company.caid],
      childReports,
      date: { year: year!, month: month!, date: date! },
      ...(payroll && { name: inLanguage(asked, payday.text) }),
    };
  });
}
