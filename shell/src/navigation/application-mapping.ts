/** The time application for administrators, and the one for staff. */
const timeAdministration = ['TAA_ADMIN', 'TAA_ADMIN_INTERNAL'];
/** The page from which a new client is set up. */
const clientSetup = ['CsoDashHomeApp'];

/**
 * Applications without an entry in the navigation, and the entries that are highlighted instead.
 */
export const ApplicationMappingConstant: {
  readonly mappings: Readonly<Record<string, readonly string[]>>;
} = {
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

/** Returns whether an entry is highlighted while an application is open. */
export function standsFor(entryId: string, appId = ''): boolean {
  const { mappings } = ApplicationMappingConstant;
  return (
    entryId === appId || (Object.hasOwn(mappings, appId) && mappings[appId]!.includes(entryId))
  );
}
