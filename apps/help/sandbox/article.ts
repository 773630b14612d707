import type { ArticleSummary, HelpTopic } from '../src/records/center';

/** As somebody has written it, once in each language. */
export interface Written {
  id: string;
  topic: HelpTopic;
  /** Left out, it is for everybody. */
  userTypes?: ArticleSummary['userTypes'];
  guideId?: string;
  /** How many days ago it was last looked over. */
  age: number;
  en: Wording;
  es: Wording;
}
export interface Wording {
  title: string;
  summary: string;
  body: string;
}

export const steps = (...all: string[]) => `<ol>${all.map((step) => `<li>${step}</li>`).join('')}</ol>`;
export const list = (...all: string[]) => `<ul>${all.map((one) => `<li>${one}</li>`).join('')}</ul>`;
export const say = (...paragraphs: string[]) => paragraphs.map((text) => `<p>${text}</p>`).join('');
export const under = (heading: string, ...rest: string[]) => `<h3>${heading}</h3>${rest.join('')}`;
/** To a place in the portal. */
export const app = (id: string, text: string) => `<a href="#?app=${id}">${text}</a>`;
