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
import type {
  ManagerMessage,
  PayrollInfo,
  PayrollManagerUser,
  SavedFiltersAnswer,
  SearchCriteria,
} from './records';
import { rethrowRemoteError, statusManagerService } from './remote';
import { isSelectable } from './rules';
import { fallbackFiltersFor, orderSavedFilters, type SavedFilter } from './saved-filters';
import { keyOf, searchPayrolls } from './search';
import type { Key } from './texts/en';

const textOf = translator<Key>();

const filters = { criteria: screenFilter(emptyCriteria) };
type Filters = typeof filters;

/** The most rows that a page can have. The service decides how many it sends. */
const pageSize = 100;
/** How often the list reloads while a change is being processed, in milliseconds. */
const reloadInterval = 5000;

export class StatusManager {
  readonly list = list<PayrollInfo>()({
    key: keyOf,
    subject: () => 'staff',
    savedFilters: () => this.loadUser(),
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
  /** Set if the user's saved filters couldn't be loaded. */
  savedFiltersError: Error | undefined = undefined;
  messages: readonly ManagerMessage[] = [];
  hasTimedOut = false;
  refreshedAt: Date | undefined = undefined;
  /**
   * Unsaved comments by the id of their hold. They are kept in case the user closes the dialog by
   * mistake.
   */
  readonly commentDrafts = new Map<number, string>();
  private defaultCriteria = emptyCriteria;
  private initiator: string | undefined = undefined;
  private readonly searches = latestCallGuard();
  /**
   * Ids of rows with a change that the service is processing. They are cleared when the rows
   * reload.
   */
  private readonly idsBeingProcessed = observable.set<string>();
  /** Ids of rows whose change is being sent. */
  private readonly idsBeingSent = observable.set<string>();

  constructor() {
    observed(this);
  }

  connect({ id }: Place) {
    let timer: ReturnType<typeof setTimeout>;
    return [
      // The list's state doesn't depend on the company that is open. Staff find it as they left it.
      ...this.list.connect({ id, company: UserInfoHelper.helper.getAllClients()[0] }),
      reaction(() => this.list.rows, this.takeReloadedRows),
      reaction(
        () => ({ state: this.list.state, isWaiting: this.list.rows.some(this.isProcessed) }),
        ({ state, isWaiting }) => {
          clearTimeout(timer);
          if (isWaiting && state === 'loaded')
            timer = setTimeout(() => void this.list.reload(), reloadInterval);
        },
      ),
      () => clearTimeout(timer),
    ];
  }

  /** The filters as they are being edited. They apply only after the next search. */
  get criteria(): SearchCriteria {
    return this.list.filters.edited.criteria;
  }
  get isDefaultCriteria(): boolean {
    return isSameSearch(this.criteria, this.defaultCriteria);
  }
  /**
   * Errors in the filters that the list starts with. Nothing is searched until they are corrected.
   */
  get faults(): readonly string[] {
    return validateSearchCriteria(this.list.filters.applied.criteria);
  }
  /** Why the last search was refused. Errors that the user has corrected since are left out. */
  get refusals(): readonly string[] {
    const faults = validateSearchCriteria(this.criteria);
    return this.list.filters.refusals.filter((refusal) => faults.includes(refusal));
  }

  setSearchCriteria(change: Partial<SearchCriteria>): void {
    this.list.filters.edit({
      criteria: { ...this.criteria, quickFilter: emptyCriteria.quickFilter, ...change },
    });
  }
  resetToDefaultCriteria(): SearchCriteria {
    this.searchFor(this.defaultCriteria, 'reset');
    return this.defaultCriteria;
  }
  /** Starts a search. Returns false if the filters have errors. */
  search(initiator = 'search'): boolean {
    const formerFilters = this.list.filters.applied;
    this.initiator = initiator;
    this.messages = [];
    const isComplete = this.list.filters.apply();
    // If the filters haven't changed, the user wants to see the latest state.
    if (isComplete && formerFilters === this.list.filters.applied) void this.list.reload();
    return isComplete;
  }
  searchFor(criteria: SearchCriteria, initiator: string): boolean {
    this.list.filters.edit({ criteria });
    return this.search(initiator);
  }

  refresh(): void {
    this.initiator = 'refresh';
    void this.list.reload();
  }

  async saveFilter(id: string, filterName: string, isDefault: boolean): Promise<void> {
    const { quickFilter: _quick, savedFilter: _saved, ...searchCriteria } = this.criteria;
    const answer = await statusManagerService.saveFilter(
      { userGuid: userInfo().guid },
      { id, filterName, searchCriteria, isDefault },
    );
    // The response may not contain the saved filters. They are then loaded.
    const stored = answer?.filters ? answer : await loadStoredFilters();
    if (!(id in (stored.filters ?? {}))) throw asPayrollError(noAnswer());
    this.setSavedFilters(stored);
    const savedFilter = { criteria: [{ value: id, label: filterName }] };
    this.setSearchCriteria({ savedFilter });
  }
  async deleteFilter(filterId: string): Promise<void> {
    const isStored = async () => {
      const { filters: storedById = {} } = await loadStoredFilters();
      return filterId in storedById;
    };
    const deleting = statusManagerService.deleteFilter({ userGuid: userInfo().guid, filterId });
    await ensureDeleted(deleting, isStored);
    const stored = await loadStoredFilters().catch(
      logAndSwallow('The filter is deleted all the same.'),
    );
    if (stored) this.setSavedFilters(stored);
    else this.savedFilters = this.savedFilters.filter(({ id }) => id !== filterId);
    this.setSearchCriteria({ savedFilter: emptyCriteria.savedFilter });
  }

  /**
   * True while a change of this payroll is sent or processed. It can't be changed again until then.
   */
  isPending(payroll: PayrollInfo): boolean {
    return this.idsBeingSent.has(payroll.uiId) || this.isProcessed(payroll);
  }
  showMessages(messages: readonly ManagerMessage[]): void {
    this.messages = messages;
  }

  /** Rejects if the request failed, so that the dialog can offer to try again. */
  async removeFromPayrolls(removal: Removal, payrolls: readonly PayrollInfo[]): Promise<void> {
    this.showMessages([]);
    const { remove, done } = removals[removal];
    const changed = await this.sendChange(payrolls, () =>
      remove(payrolls, this.user!, this.showMessages).catch((error) =>
        this.findProcessed(payrolls, error),
      ),
    );
    if (!changed?.length) return;
    this.markAsPending('PENDING_STATUS_EVENT', changed);
    const changedIds = new Set(changed.map(({ uiId }) => uiId));
    const changedPayrolls = payrolls.filter(({ uiId }) => changedIds.has(uiId));
    void toast(textOf(done, removedFrom(removal, changedPayrolls).length));
  }
  async putOnReviewHold(payroll: PayrollInfo): Promise<void> {
    this.showMessages([]);
    const uiId = await this.sendChange([payroll], () =>
      putOnReviewHold(payroll, this.user!, this.showMessages),
    );
    if (!uiId) return;
    this.markAsPending('ADD_HOLD_EVENT', [{ uiId }]);
    void toast(textOf('psm.reviewHoldAdded', payroll.client.name));
  }
  async saveHoldComment(
    payroll: PayrollInfo,
    text: string,
    isCopiedToClient: boolean,
  ): Promise<void> {
    const patches = buildHoldCommentPatches(
      payroll,
      payroll.hold?.comment ? 'replace' : 'add',
      text,
      isCopiedToClient,
    );
    await this.sendChange([payroll], async () => {
      await saveComment(patches, this.user!);
      return undefined;
    });
    this.commentDrafts.delete(payroll.hold!.id);
    this.showMessages([]);
    void toast('psm.commentSaved');
  }
  /** Shows the failure on the page, for users who have already closed the dialog. */
  showCommentFailure(payroll: PayrollInfo): void {
    this.showMessages([failureMessageFor('psm.commentNotSavedFor', [payroll])]);
  }

  /**
   * Sends a change. If the response has no changed rows, the list reloads: a colleague may have
   * changed them, or the service did so before it failed.
   */
  private async sendChange<T extends { length: number } | undefined>(
    payrolls: readonly PayrollInfo[],
    send: () => Promise<T>,
  ): Promise<T> {
    const ids = payrolls.map(({ uiId }) => uiId);
    let changedRows: T | undefined;
    for (const id of ids) this.idsBeingSent.add(id);
    try {
      changedRows = await send();
      return changedRows;
    } finally {
      const settle = () => {
        for (const id of ids) this.idsBeingSent.delete(id);
      };
      // The rows stay disabled until the list has reloaded, as they still show the state before the
      // change.
      if (!changedRows?.length) void this.list.reload().then(action(settle));
      else runInAction(settle);
    }
  }

  /**
   * Called when a change failed. If only the response was lost, the list shows which payrolls the
   * service is processing, and this returns them. If there are none, it rejects with the failure.
   */
  private async findProcessed(
    payrolls: readonly PayrollInfo[],
    failure: PortalError,
  ): Promise<ChangedRow[]> {
    if (isRefusal(failure.causedBy)) throw failure;
    await this.list.reload();
    const processedRows = this.list.rows.filter(({ modificationPending }) => modificationPending);
    const processedIds = new Set(processedRows.map(({ uiId }) => uiId));
    const [processed, others] = partition(payrolls, ({ uiId }) => processedIds.has(uiId));
    if (processed.length === 0) throw failure;
    this.showMessages(others.length > 0 ? [failureMessageFor('psm.unknownFor', others)] : []);
    return processed.map(({ uiId, payrollId, hold }) => ({
      uiId,
      payrollId,
      holdTypeId: hold?.type?.id,
    }));
  }

  private isProcessed(payroll: PayrollInfo): boolean {
    return payroll.modificationPending === true || this.idsBeingProcessed.has(payroll.uiId);
  }
  private canSelect(payroll: PayrollInfo): boolean {
    return (
      this.user !== undefined && !this.isProcessed(payroll) && isSelectable(this.user, payroll)
    );
  }

  private markAsPending(kind: PayrollStatusEvent, details: readonly ChangedRow[]) {
    const { rows, selected, tick } = this.list;
    const affected = [...rows, ...selected].filter((row) =>
      isAffectedByStatusEvent(details, kind, row),
    );
    for (const { uiId } of affected) this.idsBeingProcessed.add(uiId);
    tick(affected, false);
  }

  /**
   * Selects the reloaded rows in place of the old ones. The service would refuse changes to an
   * outdated version.
   */
  private takeReloadedRows(rows: readonly PayrollInfo[]) {
    this.idsBeingProcessed.clear();
    const ticked = rows.filter(this.list.isTicked);
    this.list.tick(ticked, false);
    this.list.tick(ticked);
  }

  /** Loads the user with their saved filters. Returns the filters that the list starts with. */
  private async loadUser(): Promise<{ criteria: SearchCriteria }> {
    const user = await this.getUser();
    runInAction(() => {
      this.user = user;
      if (user.filters) {
        this.setSavedFilters(user);
        return;
      }
      const fallback = fallbackFiltersFor(user, textOf('psm.startingFilters'));
      this.setSavedFilters(fallback, new Error('Error retrieving saved filters'));
    });
    return { criteria: this.defaultCriteria };
  }

  /**
   * Some firms have no records of their staff. They can still search, and the service decides what
   * they may change.
   */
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
    const defaultFilter = this.savedFilters.find(({ id }) => id === stored.defaultFilterId);
    this.defaultCriteria = defaultFilter ? criteriaOf(defaultFilter) : emptyCriteria;
  }

  private async load({ page, search, sort, filters: { criteria } }: Query<Filters>) {
    if (validateSearchCriteria(criteria).length > 0) return { rows: [], total: 0 };
    const { initiator } = this;
    const searching = searchPayrolls({
      user: this.user!,
      page,
      criteria,
      clientFilter: search.trim(),
      sort,
      initiator,
    });
    const found = await this.searches.take(searching);
    // A newer search is running, and the list ignores this result.
    if (found === OVERTAKEN) return { rows: [], total: 0 };
    runInAction(() => {
      this.hasTimedOut = found.hasTimedOut;
      this.refreshedAt = new Date();
    });
    return found;
  }
}

const loadStoredFilters = (): Promise<SavedFiltersAnswer> =>
  statusManagerService.user({ userGuid: userInfo().guid });

/**
 * Returns the criteria of a saved filter. They contain its id, so that the panel shows it as
 * selected.
 */
export const criteriaOf = ({ id, filterName, searchCriteria }: SavedFilter): SearchCriteria => ({
  ...searchCriteria,
  quickFilter: emptyCriteria.quickFilter,
  savedFilter: { criteria: [{ value: id, label: filterName }] },
});
