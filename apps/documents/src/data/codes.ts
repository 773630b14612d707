/** What the documents service and the page call by the same names. */

/** The component whose rights say what somebody may do with a company's documents: look, change (`enabled`), delete (`enableFull`). */
export const documentAdministration = 'DOCMANAGEMENT_ADMINISTRATION';

/** Which edition a company has, among the configurations of its platform group. */
export const configurations = { full: 'DOCMANAGEMENT', light: 'DOCMANAGEMENT_LIGHT' } as const;

export const switches = { library: 'DOCMANAGEMENT_LIBRARY', notifications: 'DOCMANAGEMENT_NOTIFICATION_TOGGLE' } as const;

/** Asks for everything that those who run the company may see of a person, and not what the person sees. */
export const asAdministrator = 'ADMIN';

/** The group that everybody in a company belongs to. */
export const everyone = 'SHARE_ALL';

/** Part of the service's reason where the category of a document has been deleted meanwhile. */
export const categoryIsGone = 'The category has been deleted';
