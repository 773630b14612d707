/** Without what surrounds it; cells of a spreadsheet bring their tabs along. */
export const oneLine = (typed: string): string => typed.trim().replace(/\s+/g, ' ');
