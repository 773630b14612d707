/** As administrators have it, and as the firm’s staff do. */
const timeAdministration = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];

/** Applications without an entry of their own, and the entries that stand for them while they are open. */
export const ApplicationMappingConstant: { readonly mappings: Readonly<Record<string, readonly string[]>> } = {
  mappings: {
    CHECK_STUBS_ADM: ['PAYROLL_HTML'],
    VoidCheckStubApp: ['PAYROLL_HTML'],
    PAYROLL_REMEDIATION: ['PAYROLL_HTML'],
    TAA_ADMIN_BATCHACTION: timeAdministration,
    TAA_ADMIN_BLENDED_EXPERIENCE: timeAdministration,
    TAA_ADMIN_CLASSIC_EXPERIENCE: timeAdministration,
    TAA_ADMIN_HUB_EE_DETAILS: timeAdministration,
    TAA_ADMIN_TIME_CARD_DETAILS_APP: timeAdministration,
    TAA_ADMIN_TIMECARD_BATCHACTION: timeAdministration,
    TAA_ADMIN_TIMECARD_DETAILS: timeAdministration,
    TAA_ADMIN_TIMECARD_DETAILS_INTERNAL: timeAdministration,
  },
};

/** Whether an entry is marked while an application is open. */
export function standsFor(entryId: string, appId = ''): boolean {
  const { mappings } = ApplicationMappingConstant;
  return (
    entryId === appId ||
    // A new client's set-up has one entry for all its areas.
    (entryId === 'CsoDashHomeApp' && /^(Cso|Pcdc|StateAndLocalTaxes)/.test(appId)) ||
    (Object.hasOwn(mappings, appId) && mappings[appId]!.includes(entryId))
  );
}
