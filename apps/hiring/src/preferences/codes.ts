/** The codes that the hiring service uses for preferences. */

export const questionTypes = { text: 'TEXT', yesNo: 'YES_NO', choice: 'CHOICE' } as const;

export const portalImageTypes = { logo: 'LOGO', photo: 'PHOTO' } as const;
/** The allowed formats and the maximum size of an image. */
export const imageFormats = ['image/png', 'image/jpeg'] as const;
export const maxImageBytes = 5 * 1024 * 1024;
