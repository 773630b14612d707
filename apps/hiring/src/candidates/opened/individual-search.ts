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

const limit = 50;

/**
 * Searches the colleagues who can read a note about a candidate or give feedback. The service does
 * the search.
 */
export class IndividualSearch {
  readonly pages = new Pages((query) => this.ask(query));
  /** The number of colleagues without a search. */
  available = 0;
  /** The offsets of the next page, for each search text. */
  private readonly next = new Map<string, { workerOffset?: number; userOffset?: number }>();

  constructor(
    private readonly subject: () => CandidateSubject,
    private readonly onSearch: (displayed: number, available: number, search: string) => void,
  ) {}

  connect() {
    return this.pages.end;
  }

  private async ask({ page, search }: PageQuery) {
    const { caid, applicantId } = this.subject();
    const from = page > 0 ? this.next.get(search) : undefined;
    const {
      users = [],
      total,
      workerOffset,
      userOffset,
    } = await candidateService.individuals({
      caid,
      applicantId,
      limit,
      ...(search && { search }),
      ...from,
    });
    this.next.set(search, { workerOffset, userOffset });
    if (!search) this.available = total ?? Math.max(this.available, users.length);
    else if (page === 0) this.onSearch(users.length, this.available, search);
    // Without an offset, there is no next page.
    const leadsOn = workerOffset !== undefined || userOffset !== undefined;
    return {
      rows: users.map(optionOf),
      total,
      hasMore: leadsOn && (total === undefined ? users.length === limit : undefined),
    };
  }
}
