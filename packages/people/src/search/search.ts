import { record, textsInUserLanguage } from '@vandrel/framework/answers';
import { post, restService } from '@vandrel/framework/rest-service';

export type EmploymentType = 'EMPLOYEE' | 'INDEPENDENT_CONTRACTOR' | 'CONTRACTOR';

export interface PeopleSearchRequest {
  /** If a company has more people than this, the service doesn't list them. */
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

export const peopleSearch = restService(
  'tovlik.people.remote.url',
  {
    find: record(
      post<{ partyList?: FoundPerson[]; largeClient?: boolean }, PeopleSearchRequest>()(
        '/party-rem/people/search',
      ),
    ),
  },
  textsInUserLanguage,
);
