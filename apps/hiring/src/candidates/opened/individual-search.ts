import type { Option } from '@vandrel/framework/kit/selector';
import { type PageQuery, Pages } from '@vandrel/framework/pages';
import { candidateService } from '../client';
import type { Individual } from '../records';
import type { CandidateSubject } from './subject';

export const optionOf = ({ ueid, displayText, initials, photoId }: Individual): Option => ({
  id: ueid,
  displayName: displayText,
  initials,
  photoId,
});
const individualOf = ({ id, displayName = '', initials, photoId }: Option): Individual => ({
  ueid: `${id}`,
  displayText: displayName,
  initials,
  photoId,
});
export const individualsIn = (options: readonly Option[]): Individual[] =>
  options.map(individualOf);

const pageSize = 50;

/** What the user sees of a search. */
export interface SearchCounts {
  displayed: number;
  /** The number of colleagues without a search. */
  available: number;
  search: string;
}

/**
 * Searches the colleagues who can read a note about a candidate or give feedback. The service does
 * the search.
 */
export class IndividualSearch {
  readonly pages = new Pages((query) => this.load(query));
  /** The number of colleagues without a search. */
  available = 0;
  /** The offsets of the next page, for each search text. */
  private readonly nextOffsets = new Map<string, { workerOffset?: number; userOffset?: number }>();

  constructor(
    private readonly subject: () => CandidateSubject,
    private readonly onSearch: (counts: SearchCounts) => void,
  ) {}

  connect() {
    return this.pages.end;
  }

  private async load({ page, search }: PageQuery) {
    const { caid, applicantId } = this.subject();
    const offsets = page > 0 ? this.nextOffsets.get(search) : undefined;
    const {
      users = [],
      total,
      workerOffset,
      userOffset,
    } = await candidateService.individuals({
      caid,
      applicantId,
      limit: pageSize,
      ...(search && { search }),
      ...offsets,
    });
    this.nextOffsets.set(search, { workerOffset, userOffset });
    if (!search) this.available = total ?? Math.max(this.available, users.length);
    else if (page === 0)
      this.onSearch({ displayed: users.length, available: this.available, search });
    // Without an offset, there is no next page.
    const hasOffset = workerOffset !== undefined || userOffset !== undefined;
    // With a total, the pages know by themselves whether there are more.
    const isFullPage = total === undefined ? users.length === pageSize : undefined;
    return { rows: users.map(optionOf), total, hasMore: hasOffset && isFullPage };
  }
}
