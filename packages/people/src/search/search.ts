import { inLanguage, record } from '@vandrel/framework/answers';
import { post, restService } from '@vandrel/framework/rest-service';

export type EmploymentType = 'EMPLOYEE' | 'INDEPENDENT_CONTRACTOR' | 'CONTRACTOR';

export interface PeopleSearchRequest {
  /** A company with more people is too large to list. */
  largeClientSize: number;
  caids: string[];
  filters: { workersFilter: { employmentTypes: EmploymentType[]; employmentStatuses: string[] } };
  searchText?: string;
}
export interface FoundPerson {
  worker?: {
    weid?: string;
    ssoCAID?: string;
    isCompanyContractor?: boolean;
    companyName?: string;
    partyName?: { displayFirstName?: string; displayLastName?: string };
  };
}

/** Who works for a company, found by the service. */
export const peopleSearch = restService(
  'tovlik.people.remote.url',
  {
    find: record(post<{ partyList?: FoundPerson[]; largeClient?: boolean }, PeopleSearchRequest>()('/party-rem/people/search')),
  },
  inLanguage,
);
