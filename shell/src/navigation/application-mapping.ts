/** As administrators have it, and as the firm’s staff do. */
const timeAdministration = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];
/** What a new client sets up, from one page. */
const clientSetup = ['CsoDashHomeApp'];

/** Applications without an entry of their own, and the entries that stand for them while they are open. */
export const ApplicationMappingConstant: { readonly mappings: Readonly<Record<string, readonly string[]>> } = {
  mappings: {
    CHECK_STUBS_ADM: ['PAYROLL_HTML'],
    CsoCompanyApp: clientSetup,
    CsoDocumentSigningApp: clientSetup,
    CsoFullServiceCompanyApp: clientSetup,
    CsoInviteAdminApp: clientSetup,
    CsoMsaApp: clientSetup,
    CsoPartyApp: clientSetup,
    CsoPayrollApp: clientSetup,
    CsoPriorPayrollApp: clientSetup,
    CsoPriorPayrollAppWizard: clientSetup,
    CsoTaxesApp: clientSetup,
    CsoVdxSetupApp: clientSetup,
    PcdcTestApp: clientSetup,
    StateAndLocalTaxes: clientSetup,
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
  return entryId === appId || (Object.hasOwn(mappings, appId) && mappings[appId]!.includes(entryId));
}
