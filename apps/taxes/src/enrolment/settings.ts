const { VITE_NEW_YORK_TAX_RULES } = import.meta.env;

/**
 * The page of New York State that explains which companies have to use its program for large
 * payers.
 */
export const newYorkRulesUrl: string | undefined = VITE_NEW_YORK_TAX_RULES || undefined;
