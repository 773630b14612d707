import type { ArticleSummary, HelpTopic } from '../src/records/center';

/** A help article as it is written, with its text in each language. */
export interface Written {
  id: string;
  topic: HelpTopic;
  /** Missing if the article is for all users. */
  userTypes?: ArticleSummary['userTypes'];
  guideId?: string;
  /** The number of days since the article was last revised. */
  ageInDays: number;
  en: ArticleTexts;
  es: ArticleTexts;
}
export interface ArticleTexts {
  title: string;
  summary: string;
  body: string;
}

export const orderedList = (...all: string[]) =>
  `<ol>${all.map((step) => `<li>${step}</li>`).join('')}</ol>`;
export const bulletList = (...all: string[]) =>
  `<ul>${all.map((one) => `<li>${one}</li>`).join('')}</ul>`;
export const textParagraphs = (...paragraphs: string[]) =>
  paragraphs.map((text) => `<p>${text}</p>`).join('');
export const headedSection = (heading: string, ...rest: string[]) =>
  `<h3>${heading}</h3>${rest.join('')}`;
export const appLink = (id: string, text: string) => `<a href="#?app=${id}">${text}</a>`;
