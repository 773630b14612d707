/** What the hiring service and the page call by the same names. */

export const questionTypes = { text: 'TEXT', yesNo: 'YES_NO', choice: 'CHOICE' } as const;

export const portalImageTypes = { logo: 'LOGO', photo: 'PHOTO' } as const;
/** What can be shown as one, and how large it may be. */
export const imageFormats = ['image/png', 'image/jpeg'] as const;
export const maxImageBytes = 5 * 1024 * 1024;
