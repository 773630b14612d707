import { type Answer, answers } from '@vandrel/framework/answers';
import { get, post, restService } from '@vandrel/framework/rest-service';
import type { CompanyChoice, CopiedPerson, CopyJob, FoundPerson, NewCopyJob, PeopleSearch } from './records';

export const copying = restService(
  'tovlik.people.remote.url',
  {
    /** All jobs that a company is the source or the target of, the latest first; or some of them, by their ids. */
    jobs: post<Answer<CopyJob[]>, { copyJobIds?: readonly string[]; page?: number; size?: number }>()(
      '/party-rem/companies/:caid/copy-jobs',
    ),
    people: get<Answer<CopiedPerson[]>>()('/party-rem/companies/:caid/copy-jobs/:copyJobId?additionalCaid=:additionalCaid'),
    progress: post<Answer<CopiedPerson[]>, { copyJobDetailsIds: readonly string[] }>()(
      '/party-rem/companies/:caid/copy-jobs/progress?additionalCaid=:additionalCaid',
    ),
    search: post<Answer<{ largeClient?: boolean; partyList?: FoundPerson[] }>, PeopleSearch>()('/party-rem/copy-jobs/people'),
    /** Where the user may copy people to. */
    targets: get<Answer<CompanyChoice[]>>()('/party-rem/companies/:caid/copy-jobs/targets'),
    start: post<Answer<CopyJob>, NewCopyJob>()('/party-rem/companies/:caid/copy-jobs/new', { changesClient: true }),
  },
  answers,
);
