/** The category of every HR record in analytics, and also the place in the portal. */
export const category = 'Human Resources';
export const dashboard = `${category}: Dashboard`;
export const calendar = `${category}: Calendar`;

/** The default dimensions of every HR Center record. */
export const hrDimensions = { category, area: category };

/** "Add" for a new custom event, "Edit" for an existing one. */
export type EventFormMode = 'Add' | 'Edit';
