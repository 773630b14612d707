/** Fewer rows are found faster by eye: they have no search. */
export const fewest = 4;
