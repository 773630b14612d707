import { type Choice, loadedOptionsFilter, optionsFilter } from '@vandrel/framework/filters';
import { list } from '@vandrel/framework/list';
import type { Place } from '@vandrel/framework/place';
import { union } from 'es-toolkit';
import { makeObservable, observableRef, runInAction } from 'mobx';
import type { JobApplication } from '../../records';
import { nameOf, Status } from '../application-cells';
import { applicationColumns } from '../application-columns';
import { CANDIDATES_CHANGED, searchService } from '../client';
import { resumeParts, searchSource, searchTypes } from '../codes';
import { openCandidate } from '../open-candidate';
import { appliedBetween } from './applied-between';
import { OpenButton } from './cells';
import { isReversed, matchingChoiceId } from './days-chosen';

/** The highest number of applications to load. */
const maxResults = 5000;

const places = {
  [searchTypes.person]: 'candidates.search.in.PERSON',
  [searchTypes.resume]: 'candidates.search.in.RESUME',
  [resumeParts.experience]: 'candidates.search.in.EXPERIENCE',
  [resumeParts.education]: 'candidates.search.in.EDUCATION',
  [resumeParts.skills]: 'candidates.search.in.SKILLS',
} as const;
type SearchPlace = keyof typeof places;

/** Returns where the service searches for the words. By default, everywhere. */
const searchScopeOf = (place: SearchPlace | undefined) => {
  if (!place) return { searchType: searchTypes.everywhere };
  if (place === searchTypes.person || place === searchTypes.resume) return { searchType: place };
  return { searchType: searchTypes.resume, searchResumeSubtypes: place };
};

/**
 * Controls the list of all applications of a company. The service does the text search, which
 * includes resumes. The page does the filtering and sorting.
 */
export class CandidateSearchController {
  /** True if the service has returned nothing, because there were too many results. */
  hasTooMany = false;
  private applications: readonly JobApplication[] = [];
  private caid = '';

  readonly list = list<JobApplication>()({
    // Some services don't send an ID for each application.
    key: ({ applicantId, jobPostId }) => `${applicantId} ${jobPostId}`,
    load: ({ caid }, { search, filters }) => this.load(caid, search.trim(), filters.where[0]),
    columns: {
      name: applicationColumns.name,
      jobPostTitle: { text: 'candidates.job', sort: 'asc' },
      location: { text: 'candidates.location', sort: 'asc' },
      applyDate: applicationColumns.applyDate,
      status: { text: 'candidates.status', sort: 'asc', draw: Status },
      averageRating: applicationColumns.averageRating,
      action: { text: 'candidates.search.action', draw: OpenButton },
      date: {
        text: 'candidates.applied',
        value: ({ applyDate }): unknown =>
          matchingChoiceId(this.list.filters.applied.date, applyDate),
        hidden: true,
      },
    },
    sortedBy: 'applyDate',
    filters: {
      status: { ...loadedOptionsFilter(() => this.choices('status')), areFew: true },
      jobPostTitle: loadedOptionsFilter(() => this.choices('jobPostTitle')),
      location: loadedOptionsFilter(() => this.choices('location')),
      date: appliedBetween(),
      where: {
        ...optionsFilter(places, [], 'candidates.search.in'),
        opposites: Object.keys(places),
      },
    },
    check: ({ date }) => (isReversed(date) ? ['candidates.applied.reversed'] : []),
    size: 50,
    sizes: [50, 100, 200],
    remember: 'hiring.candidates',
    follows: CANDIDATES_CHANGED,
  });

  constructor() {
    makeObservable(this, { hasTooMany: observableRef });
  }

  connect(place: Place) {
    this.caid = place.company?.caid ?? '';
    return this.list.connect(place);
  }

  indexOf = (application: JobApplication): number => this.list.rows.indexOf(application);
  open = (application: JobApplication): void => {
    const { applicantId, jobPostId, applyDate, status } = application;
    void openCandidate({
      qelCaid: this.caid,
      applicantId,
      job: { id: jobPostId },
      source: searchSource,
      applicantName: nameOf(application),
      applyDate,
      status,
    });
  };

  private async load(
    caid: string,
    searchKeywords: string,
    place: SearchPlace | undefined,
  ): Promise<readonly JobApplication[]> {
    const query = searchKeywords ? { searchKeywords, ...searchScopeOf(place) } : {};
    const { applications, tooMany = false } = await searchService.applications({
      caid,
      limit: maxResults,
      ...query,
    });
    runInAction(() => {
      this.applications = tooMany ? [] : applications;
      this.hasTooMany = tooMany;
    });
    return this.applications;
  }

  /**
   * The options of a filter: all values in the current results, and the chosen ones, which may come
   * from an earlier search.
   */
  private async choices(name: 'status' | 'jobPostTitle' | 'location'): Promise<Choice[]> {
    const values = this.applications.map((application) => application[name]).filter(Boolean);
    const chosenValues = this.list.filters.applied[name].map(({ id }) => id);
    const sortedValues = union(values, chosenValues).sort((one, other) => one.localeCompare(other));
    return sortedValues.map((value) => ({ id: value, name: value }));
  }
}
