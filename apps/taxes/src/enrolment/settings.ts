const { VITE_NEW_YORK_TAX_RULES } = import.meta.env;

/** Where New York says who has to take part in its program for large payers. */
export const newYorkRulesUrl: string | undefined = VITE_NEW_YORK_TAX_RULES || undefined;
