/** The codes by which the service knows the rights on this tile. */
export const payrollTileRightCodes = {
  submission: 'PAYROLL_SUBMISSION',
  reports: '00PJB0JCI5ZR7ZHL1LWF',
} as const;
