const { VITE_FILING_SITE, VITE_FILING_CREDENTIALS } = import.meta.env;

/** Where the Department of Labor takes returns, and where it helps signers who have forgotten their id or PIN. */
export const filingSite: string | undefined = VITE_FILING_SITE || undefined;
export const credentialHelp: string | undefined = VITE_FILING_CREDENTIALS || undefined;
