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
import { LaborService } from './labor-service';

type Kind = 'location' | 'organization';
interface Proposed {
  assignments: readonly LaborAssignment[];
  options: readonly Option[];
}

const placeOf = (one: LaborAssignment, kind: Kind) => one[kind]?.primaryId?.entityKey;
/** The message area for the service's messages about added proposals. */
export const proposalMessageArea = 'labor-proposals';
const errorDisplay = (kind: Kind) => `qel-option-list-error-${kind}`;

/** Disables the options for which there are no proposals. They stay visible. */
const openTo = (options: readonly Option[], free: ReadonlySet<unknown>): Option[] =>
  options.map((one) => ({
    ...one,
    disabled: !free.has(one.id),
    ...(one.children && { children: openTo(one.children, free) }),
  }));

class ProposalsController {
  private readonly service = inject(LaborService);
  readonly location = this.loadOf('location');
  readonly organization = this.loadOf('organization');
  readonly taking = new Action(
    (kind: Kind, chosen: readonly Option[]) => this.take(kind, chosen),
    proposalMessageArea,
  );
  /** The kinds of proposals that are already loaded. They stay valid until assignments change. */
  private readonly known = new Set<Kind>();
  private readonly watches = {
    location: this.watch('location'),
    organization: this.watch('organization'),
  };
  private company!: ClientSelectionItem;

  constructor(private readonly onAdded: (names: readonly string[]) => void) {}

  connect({ company }: PlaceInCompany) {
    this.company = company;
    return [
      onChanges(LABOR_CHANGED, () => this.known.clear()),
      this.location.end,
      this.organization.end,
    ];
  }

  async open(kind: Kind): Promise<void> {
    laborAnalytics.propose(kind);
    this.watches[kind].trackOpening();
    if (this.known.has(kind)) return;
    const load = this[kind];
    await load.run(this.company);
    if (load.state === 'loaded') this.known.add(kind);
    else inject(ErrorHandler).displays.show(errorDisplay(kind), load.error);
  }

  write(kind: Kind, text: string): void {
    this.watches[kind].trackText(text, this.optionsOf(kind));
  }
  cancel(kind: Kind): void {
    this.watches[kind].trackEvent('CANCEL', this.optionsOf(kind), 0);
  }
  optionsOf(kind: Kind): readonly Option[] {
    return this[kind].value?.options ?? [];
  }

  private watch(kind: Kind) {
    return new SelectorUsageTracker((deed, use) =>
      laborAnalytics.take(deed, kind, this[kind].value?.assignments.length ?? 0, use),
    );
  }

  private async take(kind: Kind, chosen: readonly Option[]) {
    const ids = new Set(chosen.map(({ id }) => id));
    const wanted = this[kind].value!.assignments.filter((one) => ids.has(placeOf(one, kind) ?? ''));
    if (wanted.length === 0) return;
    const use = this.watches[kind].look(this.optionsOf(kind), chosen.length);
    laborAnalytics.take('APPLY', kind, wanted.length, use);
    const isNeeded = await isWanted(wanted);
    if (!isNeeded) return;
    const { added, messageGroup } = await this.service.addProposed(this.company, wanted);
    laborAnalytics.take('ADD_SAVE_SUCCESS', kind, wanted.length, use);
    this.onAdded(added.map(({ name }) => name));
    if (messageGroup?.messages?.length)
      inject(ServerMessageService).areas.show(proposalMessageArea, messageGroup);
    else await toast('company.labor.taken');
  }

  private loadOf(kind: Kind): Load<Proposed, [ClientSelectionItem]> {
    return new Load(async (company) => {
      const { laborAssignments, locations, organizations } = await this.service.load(company);
      const assignments = await this.service.propose(
        company,
        laborAssignments,
        kind === 'location',
      );
      const free = new Set(compact(assignments.map((one) => placeOf(one, kind))));
      const options =
        kind === 'organization'
          ? unitOptionsFromList(organizations)
          : locations.flatMap(({ primaryId, locationName }) =>
              primaryId ? [{ id: primaryId.entityKey, displayName: locationName }] : [],
            );
      return { assignments, options: openTo(options, free) };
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
              loading={controller.taking.isRunning}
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
          onApply={(chosen) => void controller.taking.run(kind, chosen)}
        />
      ))}
    </>
  );
});

const namedAtMost = 5;

const isWanted = async (assignments: readonly LaborAssignment[]): Promise<boolean> =>
  (await openDialog(Confirmation, assignments, { name: 'company.labor.create' })) === true;

function Confirmation({ data, hide }: DialogProps<readonly LaborAssignment[], true>) {
  const text = useText<Key>();
  const more = data.length - namedAtMost;
  return (
    <DialogFrame
      title={text('company.labor.create', data.length)}
      actions={
        <>
          <QelButton kind="tertiary" text="qel.core.label.cancel" onClick={() => hide()} />
          <QelButton kind="primary" text="qel.core.label.apply" onClick={() => hide(true)} />
        </>
      }
    >
      <p>{text('company.labor.createText')}</p>
      <ul>
        {data.slice(0, namedAtMost).map(({ name }) => (
          <li key={name}>{name}</li>
        ))}
      </ul>
      {more > 0 && <p>{text('company.labor.andMore', more)}</p>}
    </DialogFrame>
  );
}
