import { removeEmojis } from '../../data/emojis';

/**
 * Characters that descriptions can't contain. Descriptions are printed and emailed, where these
 * would be read as markup.
 */
const special = /[<>{}\\^|~`]/;

export const maxDescriptionLength = 1000;
export const hasSpecialCharacters = (text: string): boolean => special.test(text);

/** Removes emojis and special characters from a pasted text. */
export const withoutSpecialCharacters = (text: string): string =>
  removeEmojis(text.replace(new RegExp(special, 'g'), ''));
