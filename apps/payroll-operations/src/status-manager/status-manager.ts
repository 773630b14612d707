import { latestCallGuard, OVERTAKEN } from '@vandrel/core/latest-call-guard';
import { ensureDeleted } from '@vandrel/framework/answers';
import { isMissing, isRefusal, logAndSwallow, type PortalError } from '@vandrel/framework/errors';
import { screenFilter } from '@vandrel/framework/filters';
import { type List, list, type Query } from '@vandrel/framework/list';
import { translator } from '@vandrel/framework/locale';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { UserInfoHelper, userInfo } from '@vandrel/framework/user';
import { asPayrollError, noAnswer } from '@vandrel/payroll/service';
import { partition } from 'es-toolkit';
import { action, observable, reaction, runInAction } from 'mobx';
import { emptyCriteria, isSameSearch, validateSearchCriteria } from './criteria';
import { payrollColumns } from './grid/columns';
import {
  buildHoldCommentPatches,
  type ChangedRow,
  failureMessageFor,
  isAffectedByStatusEvent,
  type PayrollStatusEvent,
  putOnReviewHold,
  type Removal,
  removals,
  removedFrom,
  saveComment,
} from './operations';
import type { ManagerMessage, PayrollInfo, PayrollManagerUser, SavedFiltersAnswer, SearchCriteria } from './records';
import { rethrowRemoteError, statusManagerService } from './remote';
import { isSelectable } from './rules';
import { fallbackFiltersFor, orderSavedFilters, type SavedFilter } from './saved-filters';
import { keyOf, searchPayrolls } from './search';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const filters = { criteria: screenFilter(emptyCriteria) };
type Filters = typeof filters;

/** As long as the service says, at most: then there is more on another page. */
const pageSize = 100;
/** While a change is being processed, the list looks whether it is done. In milliseconds. */
const processing = 5000;

/** All payrolls that somebody of the firm's staff watches: what they look for, what is found, and what they change. */
export class StatusManager {
  readonly list = list<PayrollInfo>()({
    key: keyOf,
    subject: () => 'staff',
    savedFilters: () => this.begin(),
    load: (_of, query: Query<Filters>) => this.load(query),
    columns: payrollColumns,
    filters,
    check: ({ criteria }) => validateSearchCriteria(criteria),
    size: pageSize,
    select: 'many',
    canSelect: (payroll) => this.canSelect(payroll),
    remember: 'payrolls',
  }) as List<PayrollInfo, Filters>;
  user: PayrollManagerUser | undefined = undefined;
  savedFilters: readonly SavedFilter[] = [];
  defaultFilterId: string | undefined = undefined;
  /** The user's own filters could not be had. */
  savedFiltersError: Error | undefined = undefined;
  messages: readonly ManagerMessage[] = [];
  /** The last search took the service too long. */
  hasTimedOut = false;
  /** When the rows on the page were loaded. */
  refreshedAt: Date | undefined = undefined;
  /** Comments that somebody has begun to write, by their holds: a dialog is soon closed by mistake. */
  readonly commentDrafts = new Map<number, string>();
  private defaultCriteria = emptyCriteria;
  private initiator: string | undefined = undefined;
  private readonly searches = latestCallGuard();
  /** Rows that wait for a change, until they are loaded anew. */
  private readonly pending = observable.set<string>();
  /** Rows whose change is on its way to the service. */
  private readonly sent = observable.set<string>();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    let timer: ReturnType<typeof setTimeout>;
    return [
      // Whichever client they have opened meanwhile, staff find it as they left it.
      ...this.list.connect({ id, company: UserInfoHelper.helper.getAllClients()[0] }),
      reaction(() => this.list.rows, this.renew),
      reaction(
        () => [this.list.state, this.list.rows.some(this.isProcessed)] as const,
        ([state, isWaiting]) => {
          clearTimeout(timer);
          if (isWaiting && state === 'loaded') timer = setTimeout(() => void this.list.again(), processing);
        },
      ),
      () => clearTimeout(timer),
    ];
  }

  /** What somebody is putting together. It counts once it is searched for. */
  get criteria(): SearchCriteria {
    return this.list.filters.edited.criteria;
  }
  get isDefaultCriteria(): boolean {
    return isSameSearch(this.criteria, this.defaultCriteria);
  }
  /** What speaks against the filters that somebody has begun with: nothing is searched before they are complete. */
  get faults(): readonly string[] {
    return validateSearchCriteria(this.list.filters.applied.criteria);
  }
  /** Why the last search was refused, without what has been corrected since. */
  get refusals(): readonly string[] {
    const faults = validateSearchCriteria(this.criteria);
    return this.list.filters.refusals.filter((refusal) => faults.includes(refusal));
  }

  setSearchCriteria(change: Partial<SearchCriteria>): void {
    this.list.filters.edit({ criteria: { ...this.criteria, quickFilter: emptyCriteria.quickFilter, ...change } });
  }
  resetToDefaultCriteria(): SearchCriteria {
    this.searchFor(this.defaultCriteria, 'reset');
    return this.defaultCriteria;
  }
  /** False where something speaks against it. */
  search(initiator = 'search'): boolean {
    const before = this.list.filters.applied;
    this.initiator = initiator;
    this.messages = [];
    const isComplete = this.list.filters.apply();
    // Whoever searches for the same once more wants to know how it stands by now.
    if (isComplete && before === this.list.filters.applied) void this.list.again();
    return isComplete;
  }
  searchFor(criteria: SearchCriteria, initiator: string): boolean {
    this.list.filters.edit({ criteria });
    return this.search(initiator);
  }

  refresh(): void {
    this.initiator = 'refresh';
    void this.list.again();
  }

  async saveFilter(id: string, filterName: string, isDefault: boolean): Promise<void> {
    const { quickFilter: _quick, savedFilter: _saved, ...searchCriteria } = this.criteria;
    const answer = await statusManagerService.saveFilter({ userGuid: userInfo().guid }, { id, filterName, searchCriteria, isDefault });
    // Where the service does not tell what the user has by now, it is asked.
    const stored = answer?.filters ? answer : await storedFilters();
    if (!(id in (stored.filters ?? {}))) throw asPayrollError(noAnswer());
    this.setSavedFilters(stored);
    const savedFilter = { criteria: [{ value: id, label: filterName }] };
    this.setSearchCriteria({ savedFilter });
  }
  async deleteFilter(filterId: string): Promise<void> {
    const isThere = async () => filterId in ((await storedFilters()).filters ?? {});
    await ensureDeleted(statusManagerService.deleteFilter({ userGuid: userInfo().guid, filterId }), isThere);
    const left = await storedFilters().catch(logAndSwallow('The filter is deleted all the same.'));
    if (left) this.setSavedFilters(left);
    else this.savedFilters = this.savedFilters.filter(({ id }) => id !== filterId);
    this.setSearchCriteria({ savedFilter: emptyCriteria.savedFilter });
  }

  /** It is being changed: nobody changes it again before that is done. */
  isPending(payroll: PayrollInfo): boolean {
    return this.sent.has(payroll.uiId) || this.isProcessed(payroll);
  }
  showMessages(messages: readonly ManagerMessage[]): void {
    this.messages = messages;
  }

  /** Rejects when the request has failed, so that whoever has asked for it can try again. */
  async removeFromPayrolls(removal: Removal, payrolls: readonly PayrollInfo[]): Promise<void> {
    this.showMessages([]);
    const { remove, done } = removals[removal];
    const changed = await this.change(payrolls, () =>
      remove(payrolls, this.user!, this.showMessages).catch((error) => this.findProcessed(payrolls, error)),
    );
    if (!changed?.length) return;
    this.announce('PENDING_STATUS_EVENT', changed);
    const ids = new Set(changed.map(({ uiId }) => uiId));
    const removed = payrolls.filter(({ uiId }) => ids.has(uiId));
    void toast(textOf(done, removedFrom(removal, removed).length));
  }
  async putOnReviewHold(payroll: PayrollInfo): Promise<void> {
    this.showMessages([]);
    const uiId = await this.change([payroll], () => putOnReviewHold(payroll, this.user!, this.showMessages));
    if (!uiId) return;
    this.announce('ADD_HOLD_EVENT', [{ uiId }]);
    void toast(textOf('psm.reviewHoldAdded', payroll.client.name));
  }
  async saveHoldComment(payroll: PayrollInfo, text: string, isCopiedToClient: boolean): Promise<void> {
    const patches = buildHoldCommentPatches(payroll, payroll.hold?.comment ? 'replace' : 'add', text, isCopiedToClient);
    await this.change([payroll], async () => void (await saveComment(patches, this.user!)));
    this.commentDrafts.delete(payroll.hold!.id);
    this.showMessages([]);
    void toast('psm.commentSaved');
  }
  /** For whoever has closed the dialog meanwhile. */
  showCommentFailure(payroll: PayrollInfo): void {
    this.showMessages([failureMessageFor('psm.commentNotSavedFor', [payroll])]);
  }

  /** Without changed rows in the answer the list is loaded again: others may have changed them, or the service did before it failed. */
  private async change<T extends { length: number } | undefined>(payrolls: readonly PayrollInfo[], send: () => Promise<T>): Promise<T> {
    const ids = payrolls.map(({ uiId }) => uiId);
    let changed: T | undefined;
    for (const id of ids) this.sent.add(id);
    try {
      changed = await send();
      return changed;
    } finally {
      const settle = () => {
        for (const id of ids) this.sent.delete(id);
      };
      // Until they come, its rows are as they were before the change.
      if (!changed?.length) void this.list.again().then(action(settle));
      else runInAction(settle);
    }
  }

  /** Where only the answer was lost, the list shows what the service has begun. Rejects with the failure where that is nothing. */
  private async findProcessed(payrolls: readonly PayrollInfo[], failure: PortalError): Promise<ChangedRow[]> {
    if (isRefusal(failure.causedBy)) throw failure;
    await this.list.again();
    const begun = new Set(this.list.rows.filter(({ modificationPending }) => modificationPending).map(({ uiId }) => uiId));
    const [processed, left] = partition(payrolls, ({ uiId }) => begun.has(uiId));
    if (processed.length === 0) throw failure;
    this.showMessages(left.length > 0 ? [failureMessageFor('psm.unknownFor', left)] : []);
    return processed.map(({ uiId, payrollId, hold }) => ({ uiId, payrollId, holdTypeId: hold?.type?.id }));
  }

  private isProcessed(payroll: PayrollInfo): boolean {
    return payroll.modificationPending === true || this.pending.has(payroll.uiId);
  }
  private canSelect(payroll: PayrollInfo): boolean {
    return this.user !== undefined && !this.isProcessed(payroll) && isSelectable(this.user, payroll);
  }

  private announce(kind: PayrollStatusEvent, details: readonly ChangedRow[]) {
    const { rows, selected, tick } = this.list;
    const affected = [...rows, ...selected].filter((row) => isAffectedByStatusEvent(details, kind, row));
    for (const { uiId } of affected) this.pending.add(uiId);
    tick(affected, false);
  }

  /** Ticked rows are those that are shown: what has changed since would be refused. */
  private renew(rows: readonly PayrollInfo[]) {
    this.pending.clear();
    const ticked = rows.filter(this.list.isTicked);
    this.list.tick(ticked, false);
    this.list.tick(ticked);
  }

  private async begin(): Promise<{ criteria: SearchCriteria }> {
    const user = await this.getUser();
    const hasNone = !user.filters;
    const stored = hasNone ? fallbackFiltersFor(user, textOf('psm.startingFilters')) : user;
    runInAction(() => {
      this.user = user;
      this.setSavedFilters(stored, hasNone ? new Error('Error retrieving saved filters') : undefined);
    });
    return { criteria: this.defaultCriteria };
  }

  /** A firm may keep no record of its staff: they can search all the same, and the service says what they may change. */
  private async getUser(): Promise<PayrollManagerUser> {
    try {
      return await statusManagerService.user({ userGuid: userInfo().guid });
    } catch (error) {
      if (isMissing(error)) return { guid: userInfo().guid, sessionId: '' };
      return rethrowRemoteError('Failed to get the user from psm remote')(error);
    }
  }

  private setSavedFilters(stored: SavedFiltersAnswer, error?: Error) {
    this.savedFiltersError = error;
    this.savedFilters = orderSavedFilters(stored);
    this.defaultFilterId = stored.defaultFilterId;
    const first = this.savedFilters.find(({ id }) => id === stored.defaultFilterId);
    this.defaultCriteria = first ? criteriaOf(first) : emptyCriteria;
  }

  private async load({ page, search, sort, filters: { criteria } }: Query<Filters>) {
    if (validateSearchCriteria(criteria).length > 0) return { rows: [], total: 0 };
    const { initiator } = this;
    const asked = searchPayrolls({ user: this.user!, page, criteria, clientFilter: search.trim(), sort, initiator });
    const found = await this.searches.take(asked);
    // A later search is on its way, and the list ignores this answer.
    if (found === OVERTAKEN) return { rows: [], total: 0 };
    runInAction(() => {
      this.hasTimedOut = found.hasTimedOut;
      this.refreshedAt = new Date();
    });
    return found;
  }
}

const storedFilters = (): Promise<SavedFiltersAnswer> => statusManagerService.user({ userGuid: userInfo().guid });

/** With the saved filter's id, by which the panel shows that filter as chosen. */
export const criteriaOf = ({ id, filterName, searchCriteria }: SavedFilter): SearchCriteria => ({
  ...searchCriteria,
  quickFilter: emptyCriteria.quickFilter,
  savedFilter: { criteria: [{ value: id, label: filterName }] },
});
