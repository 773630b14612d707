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
import { agreedToEnd, endJobOrAssignment } from '../charges/end-job-or-assignment';
import {
  DateRangeFields,
  JobOrAssignmentFacts,
  JobOrAssignmentFields,
} from '../charges/job-or-assignment-fields';
import {
  classCodeResetFor,
  dateStatusOf,
  formOf,
  hiddenAmount,
  type JobOrAssignmentForm,
  jobOrAssignmentChoicesFor,
  jobOrAssignmentOf,
  startDateToday,
  withoutPastEnd,
} from '../charges/job-or-assignment-form';
import { failureOutcome, type Outcome, successOutcome } from '../charges/outcome';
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

interface AssignmentForm extends JobOrAssignmentForm {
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

function assignmentForm(
  assignment: Partial<LaborAssignment>,
  lists: LaborDistribution,
): AssignmentForm {
  const { name = '', location, organization, position, rate } = assignment;
  const customRate = rate && 'amount' in rate ? rate : undefined;
  const rateTypeCode = rate && 'reportCode' in rate ? rate.reportCode : '';
  const amountText = (amount: Figure | null) =>
    amount === null ? hiddenAmount : figureText(new BigDecimal(amount));
  return {
    ...formOf(assignment, lists),
    name,
    location: idOf(location),
    organization: idOf(organization),
    position: idOf(position),
    rate: customRate ? customPayRateId : rateTypeCode,
    amount: customRate ? amountText(customRate.amount) : '',
  };
}

const withCurrent = <T extends { primaryId: EntityKey }>(
  listed: readonly T[] | undefined,
  current: T | null | undefined,
): T[] => unionBy(listed ?? [], current ? [current] : [], idOf).filter(idOf);

/**
 * Works like `jobOrAssignmentChoicesFor`: closed locations and old rate types stay if the assignment has
 * them. Entries without an id can't be chosen.
 */
function choicesFor(
  lists: LaborDistribution,
  { location, organization, position, rate }: Partial<LaborAssignment>,
): LaborDistribution {
  const currentRateType = rate && 'reportCode' in rate ? [rate] : [];
  return {
    ...lists,
    rateTypes: unionBy(lists.rateTypes ?? [], currentRateType, ({ reportCode }) => reportCode),
    locations: withCurrent(lists.locations, location),
    organizations: withCurrent(lists.organizations, organization),
    positions: withCurrent(lists.positions, position),
  };
}

/** Returns the chosen location, organization and position. At least one of them is chosen. */
const combinationIn = (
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
  const rateType = lists.rateTypes.find(({ reportCode }) => reportCode === form.rate) ?? null;
  const customRate =
    form.amount === hiddenAmount ? rate : { amount: Number(typedFigure(form.amount)) };
  return {
    name: form.name.trim(),
    ...combinationIn(form, lists),
    rate: form.rate === customPayRateId ? customRate : rateType,
    ...jobOrAssignmentOf(form, lists),
  };
}

/**
 * Returns the earliest start of the assignment. Its location, organization and position have to
 * exist by then.
 */
function earliestStartOf(form: AssignmentForm, lists: LaborDistribution): Day | undefined {
  const chosen = Object.values(combinationIn(form, lists));
  const startDays = chosen.flatMap((one) => one?.startDate?.day ?? []);
  return startDays.toSorted().at(-1);
}

const assignmentDrawer = 'vandrel.app.company.drawers.laborDistribution.laborAssignment';

class AssignmentController {
  private readonly service = inject(LaborService);
  lists: LaborDistribution | undefined = undefined;
  readonly edit = new EditDrawer<AssignmentForm, LaborAssignmentDrawerContext>({
    open: async ({ assignment, isCopy }) => {
      const form = await this.open(assignment);
      return isCopy ? withoutPastEnd(form) : form;
    },
    loadCurrent: ({ assignment, isCopy }) =>
      assignment && !isCopy ? this.open(assignment) : undefined,
    ruledOut: (form, before) => classCodeResetFor(form, before, this.lists!),
    perChoice: () => ({ rate: { amount: '' } }),
    save: (form, context) => this.save(form, context),
    toast: 'company.labor.saved',
    onLeave: ({ cause }) => cause === 'cancel' && this.report('CANCEL'),
  });
  /** The assignment as it was stored when it was last loaded. */
  private presentAssignment: Partial<LaborAssignment> = {};
  private readonly creation = new IdempotentSave<
    AssignmentForm,
    (LaborAssignment & { requestId?: string }) | undefined
  >({
    create: (form) => this.send(form),
    find: async () => {
      const { laborAssignments } = await this.service.load(this.edit.company);
      return laborAssignments;
    },
    isIt: (one, form) => {
      const stored = assignmentForm(one, this.lists!);
      // The user may be able to enter a rate, but not to see the stored one. It then counts as
      // equal.
      const amount = stored.amount === hiddenAmount ? form.amount : stored.amount;
      return isEqual({ ...stored, amount }, { ...form, name: form.name.trim() });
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
    if (!isAgreed) return;
    const read = () => this.read(assignment) as Promise<LaborAssignment>;
    const save = (ended: LaborAssignment) => this.service.save(this.edit.company, ended);
    await this.edit.send(() => endJobOrAssignment(read, save), {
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
    this.presentAssignment = found ?? assignment ?? startDateToday();
    this.lists = choicesFor(
      jobOrAssignmentChoicesFor(lists, this.presentAssignment),
      this.presentAssignment,
    );
    return this.presentAssignment;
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
    const isExisting = assignment !== undefined && !isCopy;
    try {
      await (isExisting ? this.send(form, this.presentAssignment) : this.creation.save(form));
    } catch (error) {
      this.report('SAVE', failureOutcome(error));
      throw error;
    }
    this.report('SAVE', successOutcome(this.service.lastAnswer));
    if (!isExisting) onAdded?.(form.name.trim());
  }
  private report(buttonAction: 'SAVE' | 'CANCEL', outcome?: Outcome) {
    const { edit, lists } = this;
    if (!edit.value || !lists) return;
    const assignment = assignmentOf(edit.value, lists, this.presentAssignment);
    laborAnalytics.save(buttonAction, assignment, {
      isDuplicateAssignment: edit.context?.isCopy ?? false,
      assignmentsSize: lists.laborAssignments.length,
      outcome,
    });
  }
  private send(
    form: AssignmentForm,
    former?: Partial<LaborAssignment>,
  ): Promise<LaborAssignment | undefined> {
    return this.service.save(this.edit.company, {
      ...former,
      ...assignmentOf(form, this.lists!, this.presentAssignment),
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
  const isExisting = assignment !== undefined && !isCopy;
  const actions = isExisting && isEnabled && edit.value && (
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
      title={isExisting ? assignment.name : 'company.labor.add'}
      save={isEnabled ? undefined : null}
      actions={actions}
    >
      {() =>
        isEnabled ? (
          <Fields edit={edit} lists={controller.lists!} />
        ) : (
          <AssignmentFacts assignment={assignment!} />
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
          value={[{ id: idOf(unit), displayName: unit ? unit.fullName : none }]}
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
      <DateRangeFields edit={edit} earliestStart={earliestStartOf(form, lists)} />
      <PayFields
        edit={edit}
        rateName="rate"
        amountName="amount"
        label={text('company.labor.rate')}
        empty={none}
        options={[
          ...lists.rateTypes.map(({ reportCode, name }) => [reportCode, name] as const),
          [customPayRateId, text('company.labor.customRate')],
        ]}
      />
      <JobOrAssignmentFields edit={edit} lists={lists} />
    </>
  );
});

const AssignmentFacts = observer(function AssignmentFacts({
  assignment,
}: {
  assignment: LaborAssignment;
}) {
  const text = useText<Key>();
  const { location, organization, position, rate } = assignment;
  const amountText = (amount: Figure | null) =>
    amount === null ? text('company.labor.customRate') : rateText(amount);
  return (
    <JobOrAssignmentFacts record={assignment}>
      <Fact label="company.labor.location">{location?.locationName}</Fact>
      <Fact label="company.labor.organization">{organization?.fullName}</Fact>
      <Fact label="company.labor.position">{position?.name}</Fact>
      <Fact label="company.labor.rate">
        {rate && ('amount' in rate ? amountText(rate.amount) : rate.name)}
      </Fact>
    </JobOrAssignmentFacts>
  );
});
