const { VITE_NEW_YORK_TAX_RULES } = import.meta.env;

/** Where New York says who has to take part in its program for large payers. */
export const newYorkRules: string | undefined = VITE_NEW_YORK_TAX_RULES || undefined;
