import { taxIdsIn, taxService } from '@vandrel/company/taxes';

/** Returns why the company pays no federal unemployment tax, from its tax settings. */
export async function loadExemptReason(caid: string): Promise<string | undefined> {
  const { taxSummaryGroupList = [] } = await taxService.loadClientTaxSummaryData(
    { caid },
    { asOfDate: null },
  );
  const summary = taxSummaryGroupList.find(({ summaryName }) => /federal/i.test(summaryName));
  const pkList = taxIdsIn(summary?.pkList);
  if (pkList.length === 0) return undefined;
  const taxInfoGroup = await taxService.loadClientTaxDetailData({ caid }, { pkList });
  return taxInfoGroup?.federalTaxInfoGroup?.['federalUnemployment']?.exemptReasonDescription;
}
