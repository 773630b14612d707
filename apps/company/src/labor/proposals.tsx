import { LABOR_CHANGED } from '@vandrel/company/client';
import type { LaborAssignment } from '@vandrel/company/records';
import { unitOptionsFromList } from '@vandrel/company/units';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, openDialog } from '@vandrel/framework/dialogs';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { onChanges } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { PlaceInCompany } from '@vandrel/framework/place';
import { ServerMessageService } from '@vandrel/framework/server-messages';
import { toast } from '@vandrel/framework/toasts';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { SelectorUsageTracker } from '../charges/selector-use';
import type { Key } from '../texts/en';
import { laborAnalytics } from './labor-analytics';
import { LaborService, type ProposalKind } from './labor-service';

interface ProposedAssignments {
  assignments: readonly LaborAssignment[];
  options: readonly Option[];
}

/** Returns the id of the assignment's location or organization. */
const placeIdOf = (assignment: LaborAssignment, kind: ProposalKind) =>
  assignment[kind]?.primaryId?.entityKey;
/** The message area for the service's messages about added proposals. */
export const proposalMessageArea = 'labor-proposals';
const errorDisplay = (kind: ProposalKind) => `qel-option-list-error-${kind}`;

/** Disables the options for which there are no proposals. They stay visible. */
const withDisabled = (
  options: readonly Option[],
  idsWithProposals: ReadonlySet<unknown>,
): Option[] =>
  options.map((one) => ({
    ...one,
    disabled: !idsWithProposals.has(one.id),
    ...(one.children && { children: withDisabled(one.children, idsWithProposals) }),
  }));

class ProposalsController {
  private readonly service = inject(LaborService);
  readonly location = this.loadOf('location');
  readonly organization = this.loadOf('organization');
  readonly adding = new Action(
    (kind: ProposalKind, chosen: readonly Option[]) => this.add(kind, chosen),
    proposalMessageArea,
  );
  /** The kinds of proposals that are already loaded. They stay valid until assignments change. */
  private readonly loadedKinds = new Set<ProposalKind>();
  private readonly trackers = {
    location: this.trackerOf('location'),
    organization: this.trackerOf('organization'),
  };
  private company!: ClientSelectionItem;

  constructor(private readonly onAdded: (names: readonly string[]) => void) {}

  connect({ company }: PlaceInCompany) {
    this.company = company;
    return [
      onChanges(LABOR_CHANGED, () => this.loadedKinds.clear()),
      this.location.end,
      this.organization.end,
    ];
  }

  async open(kind: ProposalKind): Promise<void> {
    laborAnalytics.openProposals(kind);
    this.trackers[kind].trackOpening();
    if (this.loadedKinds.has(kind)) return;
    const load = this[kind];
    await load.clearAndLoad(this.company);
    if (load.state === 'loaded') this.loadedKinds.add(kind);
    else inject(ErrorHandler).displays.show(errorDisplay(kind), load.error);
  }

  write(kind: ProposalKind, text: string): void {
    this.trackers[kind].trackText(text, this.optionsOf(kind));
  }
  cancel(kind: ProposalKind): void {
    this.trackers[kind].trackEvent('CANCEL', this.optionsOf(kind), 0);
  }
  optionsOf(kind: ProposalKind): readonly Option[] {
    return this[kind].value?.options ?? [];
  }

  private trackerOf(kind: ProposalKind) {
    return new SelectorUsageTracker((event, use) =>
      laborAnalytics.selectProposals(event, kind, this[kind].value?.assignments.length ?? 0, use),
    );
  }

  private async add(kind: ProposalKind, chosen: readonly Option[]) {
    const chosenIds = new Set(chosen.map(({ id }) => id));
    const assignments = this[kind].value!.assignments.filter((one) =>
      chosenIds.has(placeIdOf(one, kind) ?? ''),
    );
    if (assignments.length === 0) return;
    const use = this.trackers[kind].currentUse(this.optionsOf(kind), chosen.length);
    laborAnalytics.selectProposals('APPLY', kind, assignments.length, use);
    const isConfirmed = await confirmAdding(assignments);
    if (!isConfirmed) return;
    const { addedAssignments, messageGroup } = await this.service.addProposed(
      this.company,
      assignments,
    );
    laborAnalytics.selectProposals('ADD_SAVE_SUCCESS', kind, assignments.length, use);
    this.onAdded(addedAssignments.map(({ name }) => name));
    if (messageGroup?.messages?.length)
      inject(ServerMessageService).areas.show(proposalMessageArea, messageGroup);
    else await toast('company.labor.taken');
  }

  private loadOf(kind: ProposalKind): Load<ProposedAssignments, [ClientSelectionItem]> {
    return new Load(async (company) => {
      const { laborAssignments, locations, organizations } = await this.service.load(company);
      const assignments = await this.service.propose(company, laborAssignments, kind);
      const idsWithProposals = new Set(compact(assignments.map((one) => placeIdOf(one, kind))));
      const options =
        kind === 'organization'
          ? unitOptionsFromList(organizations)
          : locations.flatMap(({ primaryId, locationName }) =>
              primaryId ? [{ id: primaryId.entityKey, displayName: locationName }] : [],
            );
      return { assignments, options: withDisabled(options, idsWithProposals) };
    });
  }
}

/**
 * Buttons to add the proposed assignments. The user chooses a location or an organization, and gets
 * its assignments.
 */
export const Proposals = observer(function Proposals({
  onAdded,
}: {
  onAdded(names: readonly string[]): void;
}) {
  const controller = useController(() => new ProposalsController(onAdded));
  return (
    <>
      {(['location', 'organization'] as const).map((kind) => (
        <QelOptionSelector
          key={kind}
          header={`company.labor.propose.${kind}` satisfies Key}
          launcher={
            <QelButton
              text={`company.labor.propose.${kind}` satisfies Key}
              loading={controller.adding.isRunning}
            />
          }
          multiple
          options={controller.optionsOf(kind)}
          loading={controller[kind].state === 'loading'}
          value={[]}
          errorDisplayId={errorDisplay(kind)}
          onOpen={() => void controller.open(kind)}
          onWrite={(text) => controller.write(kind, text)}
          onCancel={() => controller.cancel(kind)}
          onApply={(chosen) => void controller.adding.run(kind, chosen)}
        />
      ))}
    </>
  );
});

/** The number of assignments that the confirmation lists by name. */
const maxNames = 5;

async function confirmAdding(assignments: readonly LaborAssignment[]): Promise<boolean> {
  const answer = await openDialog(Confirmation, assignments, { name: 'company.labor.create' });
  return answer === true;
}

function Confirmation({ data: assignments, hide }: DialogProps<readonly LaborAssignment[], true>) {
  const text = useText<Key>();
  const unnamedCount = assignments.length - maxNames;
  return (
    <DialogFrame
      title={text('company.labor.create', assignments.length)}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => hide()} />
          <QelButton kind="primary" text="qel.core.label.apply" onClick={() => hide(true)} />
        </>
      }
    >
      <p>{text('company.labor.createText')}</p>
      <ul>
        {assignments.slice(0, maxNames).map(({ name }) => (
          <li key={name}>{name}</li>
        ))}
      </ul>
      {unnamedCount > 0 && <p>{text('company.labor.andMore', unnamedCount)}</p>}
    </DialogFrame>
  );
}
