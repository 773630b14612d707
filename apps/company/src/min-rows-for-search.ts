/** Fewer rows are found faster by eye: they have no search. */
export const minRowsForSearch = 4;
