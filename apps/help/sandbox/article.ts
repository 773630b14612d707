import type { ArticleSummary, HelpTopic } from '../src/records/center';

/** As somebody has written it, once in each language. */
export interface Written {
  id: string;
  topic: HelpTopic;
  /** Left out, it is for everybody. */
  userTypes?: ArticleSummary['userTypes'];
  guideId?: string;
  /** How many days ago it was last looked over. */
  ageInDays: number;
  en: ArticleTexts;
  es: ArticleTexts;
}
export interface ArticleTexts {
  title: string;
  summary: string;
  body: string;
}

export const orderedList = (...all: string[]) => `<ol>${all.map((step) => `<li>${step}</li>`).join('')}</ol>`;
export const bulletList = (...all: string[]) => `<ul>${all.map((one) => `<li>${one}</li>`).join('')}</ul>`;
export const textParagraphs = (...paragraphs: string[]) => paragraphs.map((text) => `<p>${text}</p>`).join('');
export const headedSection = (heading: string, ...rest: string[]) => `<h3>${heading}</h3>${rest.join('')}`;
/** To a place in the portal. */
export const appLink = (id: string, text: string) => `<a href="#?app=${id}">${text}</a>`;
