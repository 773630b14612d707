import '../time-card/time-card.css';
import './mileage.css';
import type { Day } from '@vandrel/core/day';
import { trackOutcome } from '@vandrel/framework/analytics';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { logAndSwallow, objection } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { IdempotentRequest } from '@vandrel/framework/idempotent-requests';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { useText } from '@vandrel/framework/locale';
import { DirtyPromptMessage, VandrelMessage } from '@vandrel/framework/messages';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import type { TimeAccount } from '@vandrel/time/account';
import { dayIn } from '@vandrel/time/clock';
import { statusTypes, tripStates } from '@vandrel/time/codes';
import {
  type LaborLevels,
  loadLaborLevels,
  nothingChosen,
  workDetailsOf,
} from '@vandrel/time/labor-levels';
import {
  loadTripTypes,
  type MileageTripState,
  type RouteStop,
  type TripDetails,
  totalMiles,
} from '@vandrel/time/mileage';
import { sendNotice } from '@vandrel/time/notices';
import type { PayAdjustmentType } from '@vandrel/time/pay-adjustments';
import type { TimePreference, WorkDetails } from '@vandrel/time/records';
import { isEqual, pickBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { ChangeableWorkDetails } from '../time-card/changeable-work-details';
import { mileageAnalytics, mileagePromptTexts } from './mileage-analytics';
import { RouteList } from './route-list';
import type { Key } from './texts/en';
import type { TripCapture } from './trip-capture';

interface TripContext {
  capture: TripCapture;
  state: MileageTripState;
}

declare module '@vandrel/framework/drawers' {
  interface DrawerContexts {
    'vandrel.app.time.employee.drawers.MileageCalculatorTripSummaryDrawer': TripContext;
  }
}

interface EnteredDetails extends WorkDetails {
  /** The id of a pay adjustment type. */
  type: string;
  note: string;
}
interface TripFormOptions {
  types: readonly PayAdjustmentType[];
  preference: TimePreference;
  /** Undefined if they couldn't be loaded. The trip can still be submitted. */
  levels: LaborLevels | undefined;
  /** The day in the company's time zone. */
  day: Day;
}

const area = 'app.time.employee.drawers.MileageCalculator';
const question = new VandrelMessage(
  undefined,
  `${area}.summary.back-warning-prompt-message` satisfies Key,
  'WARNING',
  [
    {
      actionId: DirtyPromptMessage.LEAVE,
      actionName: `${area}.summary.back-warning-prompt-leave`,
      isDefault: false,
    },
    {
      actionId: DirtyPromptMessage.STAY,
      actionName: `${area}.summary.back-warning-prompt-stay`,
      isDefault: true,
    },
  ],
  `${area}.summary.back-warning-prompt-header` satisfies Key,
);

/** The service leaves out details that haven't been entered yet. */
const readDetails = async (
  account: TimeAccount,
  trip: { MileageCalculationDataID: number },
): Promise<TripDetails> => ({
  ...nothingChosen,
  PayAdjustmentID: 0,
  Notes: '',
  ...(await account.call('EMPLOYEE.MILEAGECALCULATOR.GET_TRIP_DETAILS', trip)),
});

/**
 * The route of a trip and its payment details. After the end, the trip can be submitted. Before
 * that, its route can be corrected.
 */
class TripForm {
  context = {} as TripContext;
  options = {} as TripFormOptions;
  route: readonly RouteStop[] = [];
  readonly edit = new EditDrawer<EnteredDetails, TripContext>({
    open: (context) => this.open(context),
    save: (entered) => (this.isSummary ? this.submit(entered) : this.saveDetails(entered)),
    toast: () => `${area}.${this.isSummary ? 'summary.submitted' : 'details.saved'}` satisfies Key,
    message: question,
    onLeaveQuestion: ({ cause }) => {
      if (!this.isSummary) return;
      if (cause === 'back' || cause === 'cancel') mileageAnalytics.leaveSummary(this.route.length);
      mileageAnalytics.leaveQuestionShown(mileagePromptTexts.leave);
    },
    onLeaveAnswer: (stays) =>
      this.isSummary && mileageAnalytics.leaveQuestionAnswered(mileagePromptTexts.leave, stays),
    onLeave: ({ cause }) => {
      if (!cause || cause === 'saved' || !this.edit.value) return;
      if (!this.isSummary)
        return mileageAnalytics.cancelDetails(
          this.route.length,
          totalMiles(this.route),
          this.changes.length > 0,
        );
      // If only the response was lost, the trip is submitted.
      void this.context.capture.reload();
    },
  });
  private savedDetails = {} as TripDetails;
  private hasNewRoute = false;

  constructor() {
    observed(this);
  }

  connect(place: Place) {
    return this.edit.connect(place);
  }

  get isSummary(): boolean {
    const { state } = this.context;
    return state !== undefined && state.TripState !== tripStates.UNDER_WAY;
  }

  /** The names of the changed details, for analytics. */
  get changes(): string[] {
    const { edit, savedDetails } = this;
    const value = edit.value!;
    const hasChanged = {
      'Add a note': value.note.trim() !== savedDetails.Notes,
      'Pay Adjustment': value.type !== '' && Number(value.type) !== savedDetails.PayAdjustmentID,
      Org: value.LaborLevelDetailID !== savedDetails.LaborLevelDetailID,
      'Job Costing': value.JobCostingDetailID !== savedDetails.JobCostingDetailID,
      'Labor Distribution':
        value.LaborDistributionDetailID !== savedDetails.LaborDistributionDetailID,
    };
    return Object.keys(pickBy(hasChanged, Boolean));
  }

  editRoute() {
    mileageAnalytics.editRoute(this.route.length);
    const { capture, state } = this.context;
    const context = {
      account: capture.account,
      trip: state.MileageCalculationDataID,
      route: this.route,
      hasEnded: this.isSummary,
      onSaved: this.receiveRoute,
    };
    this.edit.openDrawer('vandrel.app.time.employee.drawers.MileageCalculatorRouteDrawer', context);
  }

  async cancelTrip() {
    const { capture, state } = this.context;
    const isConfirmed = await capture.confirmCancelling(state);
    if (isConfirmed) await this.edit.send(() => capture.cancel(state));
  }

  private async open(context: TripContext): Promise<EnteredDetails> {
    const { account } = context.capture;
    const trip = { MileageCalculationDataID: context.state.MileageCalculationDataID };
    const day = dayIn(await account.now());
    const [route, savedDetails, types, preference, levels] = await Promise.all([
      account.rows('EMPLOYEE.MILEAGECALCULATOR.GET_ROUTE', trip),
      readDetails(account, trip),
      loadTripTypes(account),
      account.preference(),
      loadLaborLevels(account, day).catch(logAndSwallow('The departments are not known.')),
    ]);
    const [onlyType] = types.length === 1 ? types : [];
    const PayAdjustmentID = savedDetails.PayAdjustmentID || (onlyType?.PayAdjustmentID ?? 0);
    this.receive({
      context,
      route,
      savedDetails: { ...savedDetails, PayAdjustmentID },
      options: { types, preference, levels, day },
    });
    return {
      ...workDetailsOf(savedDetails),
      type: `${PayAdjustmentID || ''}`,
      note: savedDetails.Notes,
    };
  }

  private receive(
    known: Partial<Pick<TripForm, 'context' | 'route' | 'options'>> & { savedDetails: TripDetails },
  ) {
    Object.assign(this, known);
    // A finished trip counts as unsaved until it is submitted, even if nothing has changed in the
    // form.
    if (this.isSummary) inject(FormManager).setDirty(this.edit.formId);
  }

  private receiveRoute(route: readonly RouteStop[]) {
    this.route = route;
    this.hasNewRoute = true;
    void this.context.capture.reload();
    // If only the start is left, the trip continues from there, so the summary closes.
    if (this.isSummary && route.length === 1) void this.edit.send(() => undefined);
  }

  private detailsOf(entered: EnteredDetails): TripDetails & { MileageCalculationDataID: number } {
    return {
      ...workDetailsOf(entered),
      MileageCalculationDataID: this.context.state.MileageCalculationDataID,
      PayAdjustmentID: Number(entered.type),
      Notes: entered.note.trim(),
    };
  }

  private async submit(entered: EnteredDetails) {
    const { capture } = this.context;
    const details = this.detailsOf(entered);
    const stops = this.route.length;
    const miles = totalMiles(this.route);
    const isSubmitted = async () => {
      const { TripState, MileageCalculationDataID: id } = await capture.readState();
      return id === details.MileageCalculationDataID
        ? TripState === tripStates.SUBMITTED
        : objection(`${area}.summary.gone`);
    };
    // The trip may have been submitted on another phone.
    const submitting = new IdempotentRequest({ isShared: true }).send(
      () => capture.account.value('EMPLOYEE.MILEAGECALCULATOR.SUBMIT_TRIP', details),
      isSubmitted,
    );
    await trackOutcome(submitting, (isDone) => mileageAnalytics.saveTrip(isDone, stops, miles));
    sendNotice('EMPLOYEE_HAS_TRAVELED', undefined);
    // Waits for the trip card, which would otherwise offer to submit the trip again.
    await capture.reload();
  }

  private async saveDetails(entered: EnteredDetails) {
    const { account } = this.context.capture;
    const { MileageCalculationDataID, ...details } = this.detailsOf(entered);
    const facts = {
      stops: this.route.length,
      miles: totalMiles(this.route),
      changes: this.changes.join(', '),
      hasNote: details.Notes !== '',
    };
    const report = (isSuccess: boolean) =>
      mileageAnalytics.saveDetails(isSuccess, { ...facts, hasNewRoute: this.hasNewRoute });
    const send = async () => {
      const isSaved = await account.value('EMPLOYEE.MILEAGECALCULATOR.SAVE_TRIP_DETAILS', {
        MileageCalculationDataID,
        ...details,
      });
      if (!isSaved) throw new Error('The details of the trip were not saved.');
    };
    const isStored = async () => {
      const stored = await readDetails(account, { MileageCalculationDataID });
      return isEqual({ ...stored, ...details }, stored);
    };
    await trackOutcome(new IdempotentRequest().send(send, isStored), report);
  }
}

export const MileageCalculatorTripSummaryDrawer = observer(
  function MileageCalculatorTripSummaryDrawer() {
    const text = useText<Key>();
    const form = useController(() => new TripForm());
    const { edit, isSummary, route, editRoute, cancelTrip } = form;
    return (
      <EditDrawerFrame
        edit={edit}
        title={`${area}.${isSummary ? 'summary' : 'details'}.title` satisfies Key}
        subtitle={edit.value && text(`${area}.miles`, totalMiles(route).toFixed(2))}
        save={isSummary ? `${area}.summary.submit` : undefined}
        cancel={isSummary ? `${area}.summary.back` : undefined}
        canSave={isSummary || edit.isUnsaved}
        actions={
          isSummary && (
            <QelButton
              kind="tertiary"
              destructive
              text="app.time.employee.mileageCalculator.add-stop.trip-controls.cancel-trip"
              autoId={`${area}.summary.cancel-trip`}
              onClick={() => void cancelTrip()}
            />
          )
        }
      >
        {() => (
          <>
            <QelCard
              header={`${area}.route`}
              headerActions={
                <QelButton
                  kind="tertiary"
                  text={`${area}.edit`}
                  autoId={`${area}.routeEdit`}
                  onClick={editRoute}
                />
              }
            >
              <RouteList route={route} hasEnded={isSummary} preference={form.options.preference} />
            </QelCard>
            <Details form={form} />
          </>
        )}
      </EditDrawerFrame>
    );
  },
);

const Details = observer(function Details({ form: { edit, options } }: { form: TripForm }) {
  const text = useText<Key>();
  const { types, levels, preference, day } = options;
  const value = edit.value!;
  // Without a choice, the trip is booked to the employee's own department.
  const details = value.LaborLevelDetailID
    ? value
    : { ...value, LaborLevelDetailID: levels?.homeUnit?.DetailID ?? 0 };
  const choose = () =>
    edit.openDrawer('vandrel.app.time.employee.drawers.LaborLevelPickerDrawer', {
      details: workDetailsOf(details),
      day,
      location: 'Mileage Calculator',
      status: statusTypes.OUT,
    });
  return (
    <>
      <QelField
        {...edit.field('type')}
        label={`${area}.type`}
        required
        error={`${area}.typeMissing`}
        empty=""
        options={types.map(({ PayAdjustmentID, PayAdjustmentName = '' }) => [
          PayAdjustmentID,
          PayAdjustmentName,
        ])}
        autoId={`${area}.details.pay-adjustment`}
      />
      <ChangeableWorkDetails
        levels={levels}
        details={details}
        preference={preference}
        autoId={`${area}.details.where`}
        onClick={choose}
      />
      <QelField {...edit.field('note')} label={`${area}.note.label`} autoId={`${area}.note`}>
        {(control) => (
          <textarea {...control} rows={3} placeholder={text(`${area}.note.place-holder`)} />
        )}
      </QelField>
    </>
  );
});
