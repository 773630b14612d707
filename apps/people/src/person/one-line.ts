/**
 * Returns the text without spaces at its ends, and with single spaces within. Text that is pasted
 * from a spreadsheet contains tabs.
 */
export const oneLine = (typed: string): string => typed.trim().replace(/\s+/g, ' ');
