import { addDays, dayOf } from '@vandrel/core/day';
import type { SandboxPublicRequest } from '@vandrel/sandbox/area';
import { deburr, omit, orderBy, sum } from 'es-toolkit';
import type {
  ArticleSummary,
  HelpArticle,
  HelpCategory,
  HelpGuide,
  HelpTopic,
} from '../src/records/center';
import { helpTopics } from '../src/records/codes';
import type { ArticleTexts, Written } from './article';
import { articlesForCompanies } from './articles-for-companies';
import { articlesForEverybody } from './articles-for-everybody';

type Language = SandboxPublicRequest['language'];

const topics: Readonly<Record<HelpTopic, { en: string; es: string; icon: string }>> = {
  SIGN_IN: { en: 'Signing in', es: 'Inicio de sesión', icon: 'switch' },
  PAY: { en: 'Your pay', es: 'Su pago', icon: 'payroll' },
  PAYROLL: { en: 'Running payroll', es: 'Procesar la nómina', icon: 'taxes' },
  TIME: { en: 'Time and days off', es: 'Tiempo y días libres', icon: 'time' },
  PEOPLE: { en: 'People', es: 'Personal', icon: 'people' },
  DOCUMENTS: { en: 'Documents', es: 'Documentos', icon: 'documents' },
  REPORTS: { en: 'Reports', es: 'Informes', icon: 'reports' },
  COMPANY: { en: 'Your company', es: 'Su empresa', icon: 'company' },
};
const guides: Readonly<Record<string, { en: string; es: string }>> = {
  'first-payroll': { en: 'Run your first payroll', es: 'Procese su primera nómina' },
};

const articles: readonly Written[] = [
  ...articlesForEverybody,
  ...articlesForCompanies.map((one) => ({ ...one, userTypes: ['admin' as const] })),
];

/** The articles in the user's language. Visitors find only those about signing in. */
export class ArticleLibrary {
  private readonly language: Language;
  private readonly today: string;
  private readonly written: readonly Written[];

  constructor({
    language,
    user,
    world,
  }: Pick<SandboxPublicRequest, 'language' | 'user' | 'world'>) {
    this.language = language;
    this.today = dayOf(world.now());
    this.written = articles.filter(({ topic }) => user || topic === 'SIGN_IN');
  }

  get categories(): HelpCategory[] {
    return helpTopics.flatMap((id) => {
      const written = this.written.filter(({ topic }) => topic === id);
      if (written.length === 0) return [];
      const { [this.language]: name, icon } = topics[id];
      return { id, name, icon, articles: written.map((one) => this.summaryOf(one)) };
    });
  }

  article(id: string | undefined): HelpArticle | undefined {
    const found = this.written.find((one) => one.id === id);
    return found && this.articleOf(found);
  }

  guide(id: string | undefined): HelpGuide | undefined {
    if (id === undefined) return undefined;
    const written = this.written.filter(({ guideId }) => guideId === id);
    if (written.length === 0) return undefined;
    return {
      id,
      title: guides[id]![this.language],
      articles: written.map((one) => this.articleOf(one)),
    };
  }

  /** Returns the articles that contain at least half of the words, the best match first. */
  search(text: string): ArticleSummary[] {
    const words = wordsOf(text).filter((word) => !commonWords[this.language].has(word));
    const rated = this.written.map((article) => {
      const scores = words.map((word, index) =>
        scoreOf(word, article[this.language], index === words.length - 1),
      );
      const matchCount = scores.filter((score) => score > 0).length;
      return { article, matchCount, score: sum(scores) };
    });
    const matches = rated.filter(
      ({ matchCount }) => matchCount > 0 && matchCount * 2 >= words.length,
    );
    const bestFirst = orderBy(matches, ['score'], ['desc']);
    return bestFirst.map(({ article }) => this.summaryOf(article));
  }

  private articleOf(written: Written): HelpArticle {
    const { body } = written[this.language];
    return { ...this.summaryOf(written), body, changedOn: addDays(this.today, -written.ageInDays) };
  }

  private summaryOf(written: Written): ArticleSummary {
    const { title, summary } = written[this.language];
    return {
      ...omit(written, ['ageInDays', 'en', 'es']),
      title,
      summary,
      topicDisplayName: topics[written.topic][this.language],
    };
  }
}

const wordsOf = (text: string): string[] =>
  deburr(text)
    .toLowerCase()
    .replace(/<[^>]*>/g, ' ')
    .match(/[a-z0-9][a-z0-9-]*/g) ?? [];

/** Words that are too common in questions to search for. */
const commonWords = {
  en: new Set(
    wordsOf(
      'a an and are at can do does for from get have how i in is it left many me much my no not of on or please the to want was what when where with you your',
    ),
  ),
  es: new Set(
    wordsOf(
      'a al como con cual cuando cuanta cuantas cuanto cuantos de del donde el en es esta hay la las lo los me mi mis no o para por puedo que queda quedan quiero se su sus tengo un una y',
    ),
  ),
};

const weights = { title: 6, summary: 3, body: 1 } as const;

const scoreOf = (word: string, wording: ArticleTexts, isLast: boolean): number =>
  sum(
    (['title', 'summary', 'body'] as const).map((part) =>
      wordsOf(wording[part]).some((one) => isLike(word, one, isLast)) ? weights[part] : 0,
    ),
  );

/**
 * True if two words are forms of the same word: "password" matches "passwords" and "forgot" matches
 * "forgotten", but "add" doesn't match "address". For the last word, the beginning is enough,
 * because the user may still be typing it.
 */
function isLike(wanted: string, found: string, isLast: boolean): boolean {
  if (found.startsWith(wanted)) return isLast || found.length - wanted.length <= 3;
  return found.length > 3 && wanted.startsWith(found) && wanted.length - found.length < 3;
}
