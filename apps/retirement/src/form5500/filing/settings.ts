const { VITE_FILING_SITE, VITE_FILING_CREDENTIALS } = import.meta.env;

/**
 * The website of the Department of Labor where returns are filed. Signers who have forgotten their
 * id or PIN get help there.
 */
export const filingSite: string | undefined = VITE_FILING_SITE || undefined;
export const credentialHelp: string | undefined = VITE_FILING_CREDENTIALS || undefined;
