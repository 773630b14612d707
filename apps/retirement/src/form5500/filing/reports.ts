import { saveFile, saveFrom } from '@vandrel/framework/save-file';
import type { PlanCompany } from '../../shared/records';
import { addressOf, askForFile, methodOf } from '../../shared/remote';
import { type Filing, filingRels, pooledReportRel } from '../records';

const headers = { Accept: 'application/pdf' };

async function saveReport(
  { links = [] }: Pick<Filing, 'links'>,
  rel: string,
  { suffix, fileName }: { suffix: string; fileName: string },
): Promise<void> {
  const contents = async () => {
    const { blob } = await askForFile({ links }, rel, { suffix, headers });
    return blob;
  };
  const link = links.find((one) => one.rel === rel);
  await saveFrom(fileName, link ? addressOf(link, suffix) : '', contents);
}

/** Downloads the return as it was filed, or with its current answers. */
export const download5500Report = (
  filing: Pick<Filing, 'ffhId' | 'filingYear' | 'links'>,
): Promise<void> =>
  saveReport(filing, filingRels.report, {
    suffix: `/${filing.filingYear}`,
    fileName: `vndl-${filing.filingYear}-${filing.ffhId}-5500.pdf`,
  });

export const download8955Report = (
  filing: Pick<Filing, 'ffhId' | 'filingYear' | 'links'>,
): Promise<void> =>
  saveReport(filing, filingRels.form8955, {
    suffix: '/report',
    fileName: `vndl-${filing.filingYear}-${filing.ffhId}-8955-ssa.pdf`,
  });

/**
 * Downloads the return of a pooled plan for one of its employers. The request needs a header with
 * the company, so the mobile app can't download it by its address alone.
 */
export async function downloadPooledReport({
  companyId,
  links = [],
}: Pick<PlanCompany, 'companyId' | 'links'>): Promise<void> {
  const link = links.find(({ rel }) => rel === pooledReportRel);
  const method = (link && methodOf(link)) ?? 'GET';
  const { blob } = await askForFile({ links }, pooledReportRel, {
    method,
    headers: { ...headers, companyId: `${companyId}` },
  });
  await saveFile(`vndl-${companyId}-pep-5500-client-report.pdf`, blob);
}
