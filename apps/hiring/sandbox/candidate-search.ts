import { asSearchText } from '@vandrel/core/search-text';
import type { FoundApplications } from '../src/candidates/client';
import { resumeParts, searchTypes } from '../src/candidates/codes';
import { foldedResumeText, type Resume } from './candidate-profiles';
import type { AreaRequest } from './candidate-rights';
import { applicationRecordFactory } from './postings';
import type { KeptApplication } from './postings-book';

/** The highest number of applications in a response. */
const most = 5000;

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
    .flatMap((one) => one.split(','));
  const chosen = subtypes.flatMap((one) => partsOf[one] ?? []);
  const parts = chosen.length > 0 ? chosen : Object.values(partsOf);
  const textOf = ({ applicant, posting, hasResume }: KeptApplication) => {
    const { firstName, lastName, email } = applicant;
    const person =
      searchType === searchTypes.resume ? '' : asSearchText(`${firstName} ${lastName} ${email}`);
    const resume =
      hasResume && searchType !== searchTypes.person ? foldedResumeText(applicant, parts) : '';
    return `${person} ${resume} ${searchType === searchTypes.everywhere ? asSearchText(posting.details.title) : ''}`;
  };
  const found = book.postings.applications.filter((application) => {
    const text = words.length > 0 && textOf(application);
    return text === false || words.every((word) => text.includes(word));
  });
  const total = found.length;
  if (total > Math.min(Number(limit) || most, most))
    return { applications: [], total, tooMany: true };
  return { applications: found.map(applicationRecordFactory(book.postings, user)), total };
}
