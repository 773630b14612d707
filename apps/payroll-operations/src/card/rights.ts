/** What rights on the tile are given for. */
export const payrollTileRightCodes = { submission: 'PAYROLL_SUBMISSION', reports: '00PJB0JCI5ZR7ZHL1LWF' } as const;
