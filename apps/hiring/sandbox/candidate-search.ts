import { asSearchText } from '@vandrel/core/search-text';
import type { FoundApplications } from '../src/candidates/client';
import { resumeParts, searchTypes } from '../src/candidates/codes';
import { foldedResumeText, type Resume } from './candidate-profiles';
import type { AreaRequest } from './candidate-rights';
import { applicationRecordFactory } from './postings';
import type { KeptApplication } from './postings-book';

/** The highest number of applications in a response. */
const maxResults = 5000;

const partsOf: Readonly<Record<string, keyof Resume>> = {
  [resumeParts.experience]: 'experience',
  [resumeParts.education]: 'education',
  [resumeParts.skills]: 'skills',
};

/**
 * Finds applications that contain every search word: in the applicant's details, in their resume or
 * in the job title.
 */
export function search({ book, user, parameters, request }: AreaRequest): FoundApplications {
  const { searchKeywords, searchType = searchTypes.everywhere, limit } = parameters;
  const words = asSearchText(searchKeywords)
    .split(/[\s,]+/)
    .filter(Boolean);
  const subtypes = new URL(request.url).searchParams
    .getAll('searchResumeSubTypes')
    .flatMap((subtype) => subtype.split(','));
  const chosenParts = subtypes.flatMap((subtype) => partsOf[subtype] ?? []);
  const parts = chosenParts.length > 0 ? chosenParts : Object.values(partsOf);
  const searchesPerson = searchType !== searchTypes.resume;
  const searchesResume = searchType !== searchTypes.person;
  const searchesTitle = searchType === searchTypes.everywhere;
  const textOf = ({ applicant, posting, hasResume }: KeptApplication) => {
    const { firstName, lastName, email } = applicant;
    const texts = [
      searchesPerson && asSearchText(`${firstName} ${lastName} ${email}`),
      searchesResume && hasResume && foldedResumeText(applicant, parts),
      searchesTitle && asSearchText(posting.details.title),
    ];
    return texts.filter(Boolean).join(' ');
  };
  const found = book.postings.applications.filter((application) => {
    if (words.length === 0) return true;
    const text = textOf(application);
    return words.every((word) => text.includes(word));
  });
  const total = found.length;
  const maxTotal = Math.min(Number(limit) || maxResults, maxResults);
  if (total > maxTotal) return { applications: [], total, tooMany: true };
  return { applications: found.map(applicationRecordFactory(book.postings, user)), total };
}
