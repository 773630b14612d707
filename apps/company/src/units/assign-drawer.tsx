import { organizationService, workerKeyOf } from '@vandrel/company/organizations';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { DataError, isRefusal, objection } from '@vandrel/framework/errors';
import { sendEvent } from '@vandrel/framework/eventing';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { list } from '@vandrel/framework/list';
import { joinNames, useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { Tracker } from '@vandrel/framework/tracking';
import { differenceBy, uniq } from 'es-toolkit';
import { reaction } from 'mobx';
import { observer } from 'mobx-react-lite';
import { useEffect } from 'react';
import { listUseOf, useListTracking } from '../charges/list-use';
import { failureOutcome, type Outcome, successOutcome } from '../charges/outcome';
import { minRowsForSearch } from '../min-rows-for-search';
import type { Key } from '../texts/en';
import { type Candidate, loadCandidates } from './candidates';
import { candidateAnalytics } from './unit-analytics';

export interface AssignPeopleDrawerContext {
  id: string;
  name: string;
}

const assignDrawer = 'vandrel.app.company.drawers.organizations.organizationsEmployeesAssignDrawer';

class AssignController {
  readonly edit = new EditDrawer<{ people: readonly Candidate[] }, AssignPeopleDrawerContext>({
    open: () => ({ people: [] }),
    save: ({ people }, { id }) => this.save(people, id),
    onLeave: ({ cause }) => {
      const payload = { outgoingDrawerContext: { messageGroup: this.messageGroup } };
      if (cause === 'saved') sendEvent(assignDrawer, 'EVENT_ORG_SAVED', payload);
    },
    toast: 'company.unit.assigned',
  });
  private messageGroup: unknown = undefined;
  /**
   * The people that `checkDeselected` has already checked. The user gets its message only once.
   */
  private checkedPeople: readonly Candidate[] = [];
  readonly candidates = list<Candidate>()({
    key: ({ id }) => id,
    load: (company) => loadCandidates(company, this.edit.context!.id),
    columns: {
      name: { text: 'qel.core.label.name', sort: 'asc', search: true },
      location: { text: 'company.unit.place', sort: 'asc', search: true },
    },
    sortedBy: 'name',
    select: 'many',
    size: 50,
    minRowsForSearch,
  });

  connect(place: Place) {
    return this.edit.connect(place);
  }
  /** Assigns only the selected people, including those that a search currently hides. */
  private async save(people: readonly Candidate[], organizationId: string): Promise<void> {
    if (people.length === 0) throw objection('company.unit.nobodyChosen');
    await this.checkDeselected(people, organizationId);
    const items = people.map(({ workerId, locationId }) => ({
      orgUnitId: { entityKey: organizationId },
      workerId,
      locationId: { entityKey: locationId },
    }));
    try {
      const ids = { caid: this.edit.company.caid, organizationId };
      const answer = await organizationService.assign(ids, { items }).catch((error) => {
        if (isRefusal(error)) throw error;
        Tracker.errors.log(error);
        return { messageGroup: undefined };
      });
      const { messageGroup } = answer;
      const messages = messageGroup?.messages ?? [];
      const refusals = messages.filter(({ messageStatus }) => messageStatus === 'ERROR');
      if (refusals.length > 0) throw objection(refusals);
      // The response may be lost, may contain nothing but the success, or may not come from the
      // service at all.
      if (!messageGroup) await this.checkAssigned(people, organizationId);
      this.messageGroup = messageGroup;
      this.report(people, successOutcome({ messageGroup }));
    } catch (error) {
      this.report(people, failureOutcome(error));
      throw error;
    }
  }
  private report(people: readonly Candidate[], outcome: Outcome) {
    candidateAnalytics.save(listUseOf(this.candidates), people.length, outcome);
  }
  /**
   * If a response was lost and the user then deselected people, these may have been assigned
   * anyway. The service doesn't know their previous unit, so the user gets an error with their
   * names.
   */
  private async checkDeselected(
    people: readonly Candidate[],
    organizationId: string,
  ): Promise<void> {
    const sentPeople = this.edit.knownRecord.unanswered.flatMap((one) => one.people);
    const deselected = differenceBy(sentPeople, [...people, ...this.checkedPeople], ({ id }) => id);
    if (deselected.length === 0) return;
    const assigned = await this.assignedAmong(deselected, organizationId);
    this.checkedPeople = [...this.checkedPeople, ...deselected];
    const names = uniq(assigned.map(({ name }) => name));
    if (names.length > 0) throw objection('company.unit.movedBefore', joinNames(names));
  }
  private async checkAssigned(people: readonly Candidate[], organizationId: string): Promise<void> {
    const assigned = await this.assignedAmong(people, organizationId);
    if (assigned.length < people.length) throw new DataError('Not all of them have been assigned.');
  }
  private async assignedAmong(
    people: readonly Candidate[],
    organizationId: string,
  ): Promise<Candidate[]> {
    const { partyItems = [] } = await organizationService.employees({
      caid: this.edit.company.caid,
      organizationId,
      filter: 'CURRENT',
    });
    const present = new Set(partyItems.map(workerKeyOf));
    return people.filter(({ id }) => present.has(id));
  }
}

/** The drawer to assign more people to a unit. */
export const AssignDrawer = observer(function AssignDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new AssignController());
  const { edit } = controller;
  return (
    <EditDrawerFrame
      edit={edit}
      title={text('company.unit.assignTo', edit.context?.name ?? '')}
      subtitle="company.unit.assignText"
      save="company.unit.assign"
      canSave={Boolean(edit.value?.people.length)}
    >
      {() => <Candidates controller={controller} />}
    </EditDrawerFrame>
  );
});

function Candidates({ controller: { edit, candidates } }: { controller: AssignController }) {
  const candidateList = useController(() => candidates);
  useListTracking(candidateList, candidateAnalytics);
  useEffect(
    () =>
      reaction(
        () => candidateList.selected,
        (people) => edit.change({ people }),
      ),
    [candidateList, edit],
  );
  return (
    <QelList
      list={candidateList}
      label="company.unit.people"
      empty={
        <QelEmptyStateMessage
          title="company.unit.nobodyElse"
          description="company.unit.nobodyElseText"
        />
      }
    />
  );
}
