import { deburr } from 'es-toolkit';
import type { ReportArtifact } from '../data/records';

const separator = /[^\p{L}\p{N}\s]+/u;
const edgeCharacters = /^[^\p{L}\p{N}_]+|[^\p{L}\p{N}_]+$/gu;
const lettersAndDigitsOf = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '');

const typeOf = ({ artifactType, reportTypeID, id }: ReportArtifact) =>
  `${artifactType}_${reportTypeID ?? id}`;

/**
 * Returns the words of a name. Words with a hyphen such as "Journal-Detail" count as one word,
 * "JournalDetail".
 */
const wordsIn = (name: string) =>
  name
    .split(/[^\p{L}\p{N}_-]+/u)
    .map(lettersAndDigitsOf)
    .filter(Boolean);

function tokensOf({
  name,
  keywords,
  renditionIds,
  liveReport,
  livereportTemplates = [],
}: ReportArtifact): string[] {
  const viewWords = liveReport
    ? livereportTemplates.flatMap((template) => wordsIn(template.name ?? ''))
    : [];
  const partsOf = (text: string | readonly string[] | undefined) =>
    typeof text === 'string' ? text.split(separator) : (text ?? []);
  // Also finds numbers that are typed without their separators, such as "122026" for "12/2026".
  const joinedWords = (name ?? '').split(/\s+/).map(lettersAndDigitsOf);
  const tokens = [
    ...partsOf(name),
    ...joinedWords,
    ...partsOf(keywords),
    ...wordsIn(name),
    ...viewWords,
    ...renditionIds,
  ];
  return tokens
    .map((token) => deburr(token).toLowerCase().replace(edgeCharacters, ''))
    .filter(Boolean);
}

/**
 * Returns a search function. It finds reports whose names, keywords, views or rendition ids contain
 * words that begin with the typed ones. Every typed word has to match, and accents don't matter. If
 * several entries belong to the same report, all are found. The results keep the order of
 * `reports`.
 */
export function createReportSearch(
  reports: readonly ReportArtifact[],
): (text: string) => readonly ReportArtifact[] {
  const indexed = reports.map((report) => ({ report, tokens: tokensOf(report) }));
  return (text) => {
    const words = deburr(text)
      .replace(/[^\p{L}\p{N}\s]/gu, '')
      .toLowerCase()
      .split(/\s+/)
      .filter(Boolean);
    const matches = indexed.filter(({ tokens }) =>
      words.every((word) => tokens.some((token) => token.startsWith(word))),
    );
    const foundTypes = new Set(matches.map(({ report }) => typeOf(report)));
    return reports.filter((report) => foundTypes.has(typeOf(report)));
  };
}
