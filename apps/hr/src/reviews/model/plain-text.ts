import { removeEmojis } from '../../data/emojis';

/** Descriptions are printed and sent by mail, where these would be read as markup. */
const special = /[<>{}\\^|~`]/;

export const maxDescriptionLength = 1000;
export const hasSpecial = (text: string): boolean => special.test(text);

/** What stays of a text that is pasted. */
export const cleaned = (text: string): string => removeEmojis(text.replace(new RegExp(special, 'g'), ''));
