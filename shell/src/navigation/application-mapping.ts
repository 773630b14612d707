/** Applications without an entry of their own, and the entry that stands for them while they are open. */
export const ApplicationMappingConstant = {
  mappings: {
    PAYROLL_REMEDIATION: 'PAYROLL_HTML',
  },
} as const satisfies { mappings: Record<string, string> };

/** The entry that is marked while an application is open. */
export function entryOf(appId: string | undefined): string | undefined {
  const mappings: Record<string, string> = ApplicationMappingConstant.mappings;
  return appId !== undefined && Object.hasOwn(mappings, appId) ? mappings[appId] : appId;
}
