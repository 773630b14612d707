import { deburr } from 'es-toolkit';
import type { ReportArtifact } from '../data/records';

const isSeparator = /[^\p{L}\p{N}\s]+/u;
const edges = /^[^\p{L}\p{N}_]+|[^\p{L}\p{N}_]+$/gu;
const plain = (text: string) => text.replace(/[^\p{L}\p{N}]/gu, '');

const typeOf = ({ artifactType, reportTypeID, id }: ReportArtifact) => `${artifactType}_${reportTypeID ?? id}`;

/** "Journal-Detail" is one word here, "JournalDetail". */
const wordsIn = (name: string) =>
  name
    .split(/[^\p{L}\p{N}_-]+/u)
    .map(plain)
    .filter(Boolean);

function tokensOf({ name, keywords, renditionIds, liveReport, livereportTemplates = [] }: ReportArtifact): string[] {
  const templates = liveReport ? livereportTemplates.flatMap((template) => wordsIn(template.name ?? '')) : [];
  const cut = (text: string | readonly string[] | undefined) => (typeof text === 'string' ? text.split(isSeparator) : (text ?? []));
  // Also as whoever types them without their signs: "12/2026" is "122026".
  const whole = (name ?? '').split(/\s+/).map(plain);
  return [...cut(name), ...whole, ...cut(keywords), ...wordsIn(name), ...templates, ...renditionIds]
    .map((token) => deburr(token).toLowerCase().replace(edges, ''))
    .filter(Boolean);
}

/**
 * Finds reports by the beginnings of words: of their names and keywords, of the views of a live report, and of the ids of the forms
 * in which they run. Every typed word must be met, with its accents or without. Entries of one report are found together. What comes
 * back stands in the given order.
 */
export function createReportSearch(reports: readonly ReportArtifact[]): (text: string) => readonly ReportArtifact[] {
  const found = reports.map((report) => ({ report, tokens: tokensOf(report) }));
  return (text) => {
    const words = deburr(text)
      .replace(/[^\p{L}\p{N}\s]/gu, '')
      .toLowerCase()
      .split(/\s+/)
      .filter(Boolean);
    const met = found.filter(({ tokens }) => words.every((word) => tokens.some((token) => token.startsWith(word))));
    const ids = new Set(met.map(({ report }) => typeOf(report)));
    return reports.filter((report) => ids.has(typeOf(report)));
  };
}
