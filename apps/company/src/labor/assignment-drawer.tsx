import { settingsRights } from '@vandrel/company/codes';
import { customPayRateId } from '@vandrel/company/organizations';
import type {
  EntityKey,
  Figure,
  LaborAssignment,
  LaborDistribution,
} from '@vandrel/company/records';
import { unitOptionsFromList } from '@vandrel/company/units';
import type { Day } from '@vandrel/core/day';
import { BigDecimal } from '@vandrel/framework/big-decimal';
import { useController } from '@vandrel/framework/controller';
import { DrawerManager } from '@vandrel/framework/drawers';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentSave } from '@vandrel/framework/idempotent-save';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { Fact } from '@vandrel/framework/kit/facts';
import { QelField } from '@vandrel/framework/kit/field';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { figureText, rateText, typedFigure } from '@vandrel/framework/money';
import type { Place } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { isEqual, unionBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { ChargeFacts, ChargeFields, DateRangeFields } from '../charges/charge-fields';
import {
  type ChargeForm,
  chargeChoicesFor,
  chargeOf,
  classCodeResetFor,
  dateStatusOf,
  formOf,
  hiddenAmount,
  startDateToday,
  withoutPastEnd,
} from '../charges/charge-form';
import { agreedToEnd, endCharge } from '../charges/end-charge';
import { type Outcome, outcomeOf } from '../charges/outcome';
import { PayFields } from '../charges/pay-fields';
import type { Key } from '../texts/en';
import { laborAnalytics } from './labor-analytics';
import { keyOf, LaborService } from './labor-service';

export interface LaborAssignmentDrawerContext {
  /** Missing for a new assignment. */
  assignment?: LaborAssignment;
  /** True if `assignment` is only the template for a new one. */
  isCopy?: boolean;
  /** Called after an assignment was added. */
  onAdded?(name: string): void;
}

interface AssignmentForm extends ChargeForm {
  name: string;
  /** This field and the next two contain ids, or an empty text for none. */
  location: string;
  organization: string;
  position: string;
  /** The code of a rate type, or `customPayRateId`. Empty for none. */
  rate: string;
  amount: string;
}

const idOf = (one: { primaryId?: EntityKey } | null | undefined) => one?.primaryId?.entityKey ?? '';
const find = <T extends { primaryId: EntityKey }>(all: readonly T[], id: string): T | null =>
  all.find((one) => idOf(one) === id) ?? null;

function assignmentForm(one: Partial<LaborAssignment>, lists: LaborDistribution): AssignmentForm {
  const { name = '', location, organization, position, rate } = one;
  const custom = rate && 'amount' in rate ? rate : undefined;
  const known = rate && 'reportCode' in rate ? rate.reportCode : '';
  const amountIn = (amount: Figure | null) =>
    amount === null ? hiddenAmount : figureText(new BigDecimal(amount));
  return {
    ...formOf(one, lists),
    name,
    location: idOf(location),
    organization: idOf(organization),
    position: idOf(position),
    rate: custom ? customPayRateId : known,
    amount: custom ? amountIn(custom.amount) : '',
  };
}

/**
 * Works like `chargeChoicesFor`: closed locations and old rate types stay if the assignment has
 * them. Entries without an id can't be chosen.
 */
const choicesFor = (
  lists: LaborDistribution,
  { location, organization, position, rate }: Partial<LaborAssignment>,
): LaborDistribution => ({
  ...lists,
  rateTypes: unionBy(
    lists.rateTypes ?? [],
    rate && 'reportCode' in rate ? [rate] : [],
    ({ reportCode }) => reportCode,
  ),
  locations: unionBy(lists.locations ?? [], location ? [location] : [], idOf).filter(idOf),
  organizations: unionBy(
    lists.organizations ?? [],
    organization ? [organization] : [],
    idOf,
  ).filter(idOf),
  positions: unionBy(lists.positions ?? [], position ? [position] : [], idOf).filter(idOf),
});

const placesOf = (
  { location, organization, position }: AssignmentForm,
  lists: LaborDistribution,
) => ({
  location: find(lists.locations, location),
  organization: find(lists.organizations, organization),
  position: find(lists.positions, position),
});

function assignmentOf(
  form: AssignmentForm,
  lists: LaborDistribution,
  { rate = null }: Partial<LaborAssignment>,
): LaborAssignment {
  const known = lists.rateTypes.find(({ reportCode }) => reportCode === form.rate) ?? null;
  const custom = form.amount === hiddenAmount ? rate : { amount: Number(typedFigure(form.amount)) };
  return {
    name: form.name.trim(),
    ...placesOf(form, lists),
    rate: form.rate === customPayRateId ? custom : known,
    ...chargeOf(form, lists),
  };
}

/**
 * Returns the earliest start of the assignment. Its location, organization and position have to
 * exist by then.
 */
const earliestOf = (form: AssignmentForm, lists: LaborDistribution): Day | undefined =>
  Object.values(placesOf(form, lists))
    .flatMap((one) => one?.startDate?.day ?? [])
    .toSorted()
    .at(-1);

const assignmentDrawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';

class AssignmentController {
  private readonly service = inject(LaborService);
  lists: LaborDistribution | undefined = undefined;
  readonly edit = new EditDrawer<AssignmentForm, LaborAssignmentDrawerContext>({
    open: ({ assignment, isCopy }) =>
      isCopy ? this.open(assignment).then(withoutPastEnd) : this.open(assignment),
    now: ({ assignment, isCopy }) => (assignment && !isCopy ? this.open(assignment) : undefined),
    ruledOut: (form, before) => classCodeResetFor(form, before, this.lists!),
    perChoice: () => ({ rate: { amount: '' } }),
    save: (form, context) => this.save(form, context),
    toast: 'company.labor.saved',
    onLeft: ({ cause }) => cause === 'cancel' && this.report('CANCEL'),
  });
  /** The assignment as it was stored when it was last loaded. */
  private present: Partial<LaborAssignment> = {};
  private readonly added = new IdempotentSave<
    AssignmentForm,
    (LaborAssignment & { requestId?: string }) | undefined
  >({
    create: (form) => this.send(form),
    find: async () => (await this.service.load(this.edit.company)).laborAssignments,
    isIt: (one, form) => {
      const entered = { ...form, name: form.name.trim() };
      const found = assignmentForm(one, this.lists!);
      // The user may be able to enter a rate, but not to see the stored one. It then counts as
      // equal.
      return isEqual(
        { ...found, ...(found.amount === hiddenAmount && { amount: entered.amount }) },
        entered,
      );
    },
    change: (stored, form) => this.send(form, stored),
  });

  connect(place: Place) {
    return this.edit.connect(place);
  }

  async end(): Promise<void> {
    // Ending the assignment would discard unsaved changes.
    await inject(FormManager).dirtyPrompt(this.edit.formId);
    const assignment = this.edit.context!.assignment!;
    const isAgreed = await agreedToEnd(
      'company.labor.endHeader',
      'company.labor.endText',
      assignment.name,
    );
    laborAnalytics.end(isAgreed ? 'SUB_MENU_END_CONFIRM' : 'SUB_MENU_END_CANCEL', assignment);
    const read = () => this.read(assignment) as Promise<LaborAssignment>;
    const save = (ended: LaborAssignment) => this.service.save(this.edit.company, ended);
    if (isAgreed)
      await this.edit.send(() => endCharge(read, save), {
        toast: 'company.labor.ended' satisfies Key,
      });
  }
  copy(): void {
    const { assignment, onAdded } = this.edit.context!;
    void inject(DrawerManager).openDrawer(assignmentDrawer, 'appDrawer', {
      assignment,
      isCopy: true,
      onAdded,
    });
  }

  private async read(assignment?: LaborAssignment): Promise<Partial<LaborAssignment>> {
    const lists = await this.service.load(this.edit.company);
    // A colleague may have changed the assignment since the list was loaded.
    const found =
      assignment && lists.laborAssignments.find((one) => keyOf(one) === keyOf(assignment));
    this.present = found ?? assignment ?? startDateToday();
    this.lists = choicesFor(chargeChoicesFor(lists, this.present), this.present);
    return this.present;
  }
  private async open(assignment?: LaborAssignment): Promise<AssignmentForm> {
    const present = await this.read(assignment);
    const lists = this.lists!;
    // Only new assignments start with a rate. Existing ones without a rate stay that way.
    return assignmentForm(assignment ? present : { ...present, rate: lists.rateTypes[0] }, lists);
  }
  private async save(
    form: AssignmentForm,
    { assignment, isCopy = false, onAdded }: LaborAssignmentDrawerContext,
  ): Promise<void> {
    const isThere = assignment !== undefined && !isCopy;
    try {
      await (isThere ? this.send(form, this.present) : this.added.save(form));
    } catch (error) {
      this.report('SAVE', outcomeOf(false, error));
      throw error;
    }
    this.report('SAVE', outcomeOf(true, this.service.lastAnswer));
    if (!isThere) onAdded?.(form.name.trim());
  }
  private report(buttonAction: 'SAVE' | 'CANCEL', outcome?: Outcome) {
    const { edit, lists } = this;
    if (!edit.value || !lists) return;
    laborAnalytics.save(
      buttonAction,
      assignmentOf(edit.value, lists, this.present),
      edit.context?.isCopy ?? false,
      lists.laborAssignments.length,
      outcome,
    );
  }
  private send(
    form: AssignmentForm,
    former?: Partial<LaborAssignment>,
  ): Promise<LaborAssignment | undefined> {
    return this.service.save(this.edit.company, {
      ...former,
      ...assignmentOf(form, this.lists!, this.present),
    });
  }
}

/**
 * The drawer for a labor assignment: a combination of location, organization and position to which
 * pay is charged.
 */
export const AssignmentDrawer = observer(function AssignmentDrawer() {
  const controller = useController(() => new AssignmentController());
  const { edit } = controller;
  const { isEnabled } = useRights(settingsRights).laborAssignments;
  const { assignment, isCopy } = edit.context ?? {};
  const isThere = assignment !== undefined && !isCopy;
  const actions = isThere && isEnabled && edit.value && (
    <>
      <QelButton kind="tertiary" text="company.charge.copy" onClick={() => controller.copy()} />
      {dateStatusOf(assignment) !== 'ended' && (
        <QelButton
          kind="tertiary"
          text="company.charge.end"
          onClick={() => void controller.end()}
        />
      )}
    </>
  );
  return (
    <EditDrawerFrame
      edit={edit}
      title={isThere ? assignment.name : 'company.labor.add'}
      save={isEnabled ? undefined : null}
      actions={actions}
    >
      {() =>
        isEnabled ? (
          <Fields edit={edit} lists={controller.lists!} />
        ) : (
          <AssignmentFacts of={assignment!} />
        )
      }
    </EditDrawerFrame>
  );
});

interface FieldsProps {
  edit: EditDrawer<AssignmentForm>;
  lists: LaborDistribution;
}

const Fields = observer(function Fields({ edit, lists }: FieldsProps) {
  const text = useText<Key>();
  const form = edit.value!;
  const { location, organization, position } = form;
  const unit = find(lists.organizations, organization);
  const none = text('company.charge.none');
  const missing = text('company.labor.oneMissing');
  return (
    <>
      <QelField
        {...edit.field('name')}
        label="company.labor.name"
        required
        error="company.labor.nameMissing"
      />
      <QelField
        {...edit.field('location')}
        label="company.labor.location"
        required={!organization && !position}
        error={missing}
        empty={none}
        options={lists.locations.map((one) => [idOf(one), one.locationName])}
      />
      <div className="company-choice">
        <strong>
          {text('company.labor.organization')}
          {!location && !position && <span aria-hidden="true"> *</span>}
        </strong>
        <QelOptionSelector
          header="company.labor.organization"
          options={[{ id: '', displayName: none }, ...unitOptionsFromList(lists.organizations)]}
          value={
            unit
              ? [{ id: idOf(unit), displayName: unit.fullName }]
              : [{ id: '', displayName: none }]
          }
          onApply={([option]) => edit.change({ organization: `${option?.id ?? ''}` })}
        />
      </div>
      <QelField
        {...edit.field('position')}
        label="company.labor.position"
        required={!organization && !location}
        error={missing}
        empty={none}
        options={lists.positions.map((one) => [idOf(one), one.name])}
      />
      <DateRangeFields edit={edit} earliestStart={earliestOf(form, lists)} />
      <PayFields
        edit={edit}
        names={['rate', 'amount']}
        label={text('company.labor.rate')}
        empty={none}
        options={[
          ...lists.rateTypes.map(({ reportCode, name }) => [reportCode, name] as const),
          [customPayRateId, text('company.labor.customRate')],
        ]}
      />
      <ChargeFields edit={edit} lists={lists} />
    </>
  );
});

const AssignmentFacts = observer(function AssignmentFacts({ of }: { of: LaborAssignment }) {
  const text = useText<Key>();
  const { location, organization, position, rate } = of;
  const amountText = (amount: Figure | null) =>
    amount === null ? text('company.labor.customRate') : rateText(amount);
  return (
    <ChargeFacts charge={of}>
      <Fact label="company.labor.location">{location?.locationName}</Fact>
      <Fact label="company.labor.organization">{organization?.fullName}</Fact>
      <Fact label="company.labor.position">{position?.name}</Fact>
      <Fact label="company.labor.rate">
        {rate && ('amount' in rate ? amountText(rate.amount) : rate.name)}
      </Fact>
    </ChargeFacts>
  );
});
