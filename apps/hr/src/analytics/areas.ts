/** Whose records these are, and where in the portal something has happened. */
export const category = 'Human Resources';
export const dashboard = `${category}: Dashboard`;
export const calendar = `${category}: Calendar`;

/** In every record of the HR Center, unless it says otherwise. */
export const hrDimensions = { category, area: category };

/** What is done with the custom events of a company's calendar: a new one is added, any other edited. */
export type EventFormMode = 'Add' | 'Edit';
