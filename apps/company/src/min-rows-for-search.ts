/** Lists with fewer rows have no search. */
export const minRowsForSearch = 4;
