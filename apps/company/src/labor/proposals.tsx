import { LABOR } from '@vandrel/company/client';
import type { LaborAssignment } from '@vandrel/company/records';
import { unitTree } from '@vandrel/company/units';
import { Action } from '@vandrel/framework/action';
import { useController } from '@vandrel/framework/controller';
import { type DialogProps, IVandrelDialogService } from '@vandrel/framework/dialogs';
import { ErrorHandler } from '@vandrel/framework/error-displays';
import { onChanges } from '@vandrel/framework/eventing';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { type Option, QelOptionSelector } from '@vandrel/framework/kit/selector';
import { Load } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { M3Service } from '@vandrel/framework/server-messages';
import { ToastFactory } from '@vandrel/framework/toasts';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import { laborReports } from './labor-analytics';
import { LaborService } from './labor-service';

type Kind = 'location' | 'organization';
interface Proposed {
  assignments: readonly LaborAssignment[];
  options: readonly Option[];
}

const placeOf = (one: LaborAssignment, kind: Kind) => one[kind]?.primaryId?.entityKey;
/** Where it is told what the service says of those that were taken over. */
export const messages = 'labor-proposals';
const errorDisplay = (kind: Kind) => `qel-option-list-error-${kind}`;

/** Nothing is proposed for some: they can be seen, but not chosen. */
const openTo = (options: readonly Option[], free: ReadonlySet<unknown>): Option[] =>
  options.map((one) => ({ ...one, disabled: !free.has(one.id), ...(one.children && { children: openTo(one.children, free) }) }));

const withChildren = (options: readonly Option[]): Option[] => options.flatMap((one) => [one, ...withChildren(one.children ?? [])]);

class ProposalsController {
  readonly location = this.loadOf('location');
  readonly organization = this.loadOf('organization');
  readonly taking = new Action((kind: Kind, chosen: readonly Option[]) => this.take(kind, chosen), messages);
  /** What has been proposed stays so until assignments change. */
  private readonly known = new Set<Kind>();
  private company: ClientSelectionItem | undefined = undefined;

  constructor(private readonly service = inject(LaborService)) {}

  connect({ company }: Place) {
    this.company = company;
    return [onChanges(LABOR, () => this.known.clear()), this.location.end, this.organization.end];
  }

  async open(kind: Kind): Promise<void> {
    laborReports.propose(kind);
    if (this.known.has(kind)) return;
    const load = this[kind];
    await load.run(this.company!);
    if (load.state === 'loaded') this.known.add(kind);
    else inject(ErrorHandler).displays.show(errorDisplay(kind), load.error);
  }

  cancel(kind: Kind): void {
    const { assignments = [], options = [] } = this[kind].value ?? {};
    laborReports.take('CANCEL', kind, 0, assignments.length, withChildren(options).length);
  }

  private async take(kind: Kind, chosen: readonly Option[]) {
    const ids = new Set(chosen.map(({ id }) => id));
    const wanted = this[kind].value!.assignments.filter((one) => ids.has(placeOf(one, kind) ?? ''));
    if (wanted.length === 0) return;
    const counts = [chosen.length, wanted.length, withChildren(this[kind].value!.options).length] as const;
    laborReports.take('APPLY', kind, ...counts);
    if (!(await isWanted(wanted))) return;
    const said = await this.service.take(this.company!, wanted);
    laborReports.take('ADD_SAVE_SUCCESS', kind, ...counts);
    if (said?.messages.length) inject(M3Service).areas.show(messages, said);
    else await inject(ToastFactory).showSimpleToast('company.labor.taken' satisfies Key);
  }

  private loadOf(kind: Kind): Load<Proposed, [ClientSelectionItem]> {
    return new Load(async (company) => {
      const { laborAssignments, locations, organizations } = await this.service.load(company);
      const assignments = await this.service.propose(company, laborAssignments, kind === 'location');
      const free = new Set(compact(assignments.map((one) => placeOf(one, kind))));
      const options =
        kind === 'organization'
          ? unitTree(organizations)
          : locations.flatMap(({ primaryId, locationName }) => (primaryId ? [{ id: primaryId.entityKey, displayName: locationName }] : []));
      return { assignments, options: openTo(options, free) };
    });
  }
}

/** Assignments as they follow from who works where: whoever chooses a place takes over what is proposed for it. */
export const Proposals = observer(function Proposals() {
  const controller = useController(() => new ProposalsController());
  return (
    <>
      {(['location', 'organization'] as const).map((kind) => (
        <QelOptionSelector
          key={kind}
          header={`company.labor.propose.${kind}` satisfies Key}
          launcher={<QelButton text={`company.labor.propose.${kind}` satisfies Key} loading={controller.taking.isOn} />}
          multiple
          options={controller[kind].value?.options ?? []}
          loading={controller[kind].state === 'loading'}
          value={[]}
          errorDisplayId={errorDisplay(kind)}
          onOpen={() => void controller.open(kind)}
          onCancel={() => controller.cancel(kind)}
          onApply={(chosen) => void controller.taking.run(kind, chosen)}
        />
      ))}
    </>
  );
});

const namedAtMost = 5;

async function isWanted(assignments: readonly LaborAssignment[]): Promise<boolean> {
  const dialog = inject(IVandrelDialogService).open<true>({
    view: Confirmation,
    data: assignments,
    name: 'company.labor.create',
    closeByEscape: true,
  });
  return (await dialog.closePromise).value === true;
}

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
