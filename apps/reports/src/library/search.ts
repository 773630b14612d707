import { deburr } from 'es-toolkit';
import type { ReportArtifact } from '../data/records';

const isSeparator = /[^\p{L}\p{N}\s]+/u;
const edges = /^[^\p{L}\p{N}_]+|[^\p{L}\p{N}_]+$/gu;
const plain = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '');

const typeOf = ({ artifactType, reportTypeID, id }: ReportArtifact) =>
  `${artifactType}_${reportTypeID ?? id}`;

/**
 * Returns the words of a name. Words with a hyphen such as "Journal-Detail" count as one word,
 * "JournalDetail".
 */
const wordsIn = (name: string) =>
  name
    .split(/[^\p{L}\p{N}_-]+/u)
    .map(plain)
    .filter(Boolean);

function tokensOf({
  name,
  keywords,
  renditionIds,
  liveReport,
  livereportTemplates = [],
}: ReportArtifact): string[] {
  const templates = liveReport
    ? livereportTemplates.flatMap((template) => wordsIn(template.name ?? ''))
    : [];
  const cut = (text: string | readonly string[] | undefined) =>
    typeof text === 'string' ? text.split(isSeparator) : (text ?? []);
  // Also finds numbers that are typed without their separators, such as "122026" for "12/2026".
  const whole = (name ?? '').split(/\s+/).map(plain);
  return [...cut(name), ...whole, ...cut(keywords), ...wordsIn(name), ...templates, ...renditionIds]
    .map((token) => deburr(token).toLowerCase().replace(edges, ''))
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
  const found = reports.map((report) => ({ report, tokens: tokensOf(report) }));
  return (text) => {
    const words = deburr(text)
      .replace(/[^\p{L}\p{N}\s]/gu, '')
      .toLowerCase()
      .split(/\s+/)
      .filter(Boolean);
    const met = found.filter(({ tokens }) =>
      words.every((word) => tokens.some((token) => token.startsWith(word))),
    );
    const ids = new Set(met.map(({ report }) => typeOf(report)));
    return reports.filter((report) => ids.has(typeOf(report)));
  };
}
