import './payees.css';
import { useController } from '@vandrel/framework/controller';
import { useDrawer } from '@vandrel/framework/drawers';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { translator, useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import type { PayPeriod } from '@vandrel/payroll/records';
import { compact, mapValues } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { WorkerChecksItemHelper } from '../model/payee-order';
import type { PayrollPayee } from '../model/payroll-payee';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { Key as SharedKey } from '../texts/en';
import {
  hasLeft,
  isOnUnpaidLeave,
  loadTimeCardApprovals,
  type TimeCardApprovals,
  unpaidReasonOf,
} from '../time-cards/time-cards';
import type { PayAllContext } from './drawer-contexts';
import { type PayAllCandidates, payAll, payAllCandidatesOf, type WhoIsPaid } from './pay-all';
import type { Key } from './texts/en';

const textOf = translator<SharedKey>();

const autoId = 'vandrel.app.payroll.drawer.payAll';

interface Choice {
  who: WhoIsPaid;
  /** The payees for each option. */
  people: Readonly<Record<WhoIsPaid, readonly PickedPerson[]>>;
  approvals: TimeCardApprovals | undefined;
}

function personOf(payee: PayrollPayee, approvals: TimeCardApprovals | undefined): PickedPerson {
  const reason = unpaidReasonOf(payee, approvals);
  const details = [payee.getEmploymentId(), reason && textOf(`payroll.why.${reason}`)];
  return {
    id: payee.id,
    name: payee.getFullNameV2(),
    detail: compact(details).join(' · '),
    picture: payee.worker?.workerImgGuid,
  };
}

/** Sorts payees as in the list from which the user comes. */
function sortedPayees(payees: readonly PayrollPayee[]): PayrollPayee[] {
  const { sort_order } = inject(PayrollState).payrollPreferences;
  return payees.toSorted(inject(WorkerChecksItemHelper).getDisplayItemsComparator(sort_order));
}

/**
 * Returns the payees who are selected at the start. Workers on leave and former employees are not.
 * In a payroll outside the schedule nobody is, because it would pay their wages twice.
 */
function selectedAtStart(
  payees: readonly PayrollPayee[],
  approvals: TimeCardApprovals | undefined,
  { frequencyType }: PayPeriod,
): PickedPerson[] {
  if (!frequencyType) return [];
  const selected = payees.filter(
    (payee) => !isOnUnpaidLeave(payee, approvals) && !hasLeft(payee.worker),
  );
  return selected.map((payee) => personOf(payee, approvals));
}

function createEdit() {
  const edit: EditDrawer<Choice, PayAllContext> = new EditDrawer({
    async open(context) {
      // Loads the payees again. Checks that were saved since the payroll was opened may pay only
      // extras.
      const [approvals] = await Promise.all([
        loadTimeCardApprovals(),
        inject(PayEntryStateManager).reloadPayees(),
      ]);
      return {
        who: 'unpaid',
        people: mapValues(payAllCandidatesOf(context), (payees) =>
          selectedAtStart(payees, approvals, context.payPeriod),
        ),
        approvals,
      };
    },
    save({ who, people }, context) {
      const chosenIds = people[who].map(({ id }) => id);
      return payAll(who, chosenIds, context);
    },
    returnsResult: true,
    toast: 'payroll.payees.all.done',
    // Closing the drawer loses nothing, so it doesn't ask.
    askToLeave: async () => inject(FormManager).setPristine(edit.formId),
  });
  return edit;
}

/**
 * Enters standard pay for many payees at once: salary or usual hours. Existing entries are replaced
 * only if the user chooses that, and they see whose.
 */
export const PayAllDrawer = observer(function PayAllDrawer() {
  const text = useText<Key>();
  const edit = useController(createEdit);
  const context: PayAllContext = useDrawer()!.context;
  const candidates = payAllCandidatesOf(context);
  const { all, unpaid, changed } = candidates;
  const unpaidOption = {
    value: 'unpaid',
    header: 'payroll.payees.all.unpaid',
    description: text('payroll.payees.all.unpaidText', countText(unpaid.length)),
    autoId: `${autoId}.unpaid`,
  };
  const changedOption = {
    value: 'changed',
    header: 'payroll.payees.all.changed',
    description: text('payroll.payees.all.changedText', countText(changed.length)),
    autoId: `${autoId}.changed`,
  };
  const allOption = {
    value: 'all',
    header: 'payroll.payees.all.everybody',
    description: text('payroll.payees.all.everybodyText', countText(all.length)),
    autoId: `${autoId}.all`,
  };
  const optionsFor = (chosen: WhoIsPaid) => {
    // After a lost response the list may be empty, but the selected option must stay.
    const hasChangedOption = changed.length > 0 || chosen === 'changed';
    return hasChangedOption ? [unpaidOption, changedOption, allOption] : [unpaidOption, allOption];
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.payees.all"
      subtitle="payroll.payees.all.text"
      save="payroll.payees.all.save"
      canSave={edit.value && edit.value.people[edit.value.who].length > 0}
    >
      {({ who, people, approvals }) => (
        <div className="payroll-pay-all">
          <div>
            <QelVisualPickerGroup
              {...edit.field('who')}
              label="payroll.payees.all.who"
              columns={1}
              options={optionsFor(who)}
            />
            <ReplacedChecksWarning who={who} people={people[who]} candidates={candidates} />
          </div>
          {candidates[who].length === 0 ? (
            <p>
              {text(
                who === 'changed'
                  ? 'payroll.payees.all.nobodyChanged'
                  : 'payroll.payees.all.nobody',
              )}
            </p>
          ) : (
            <PersonPicker
              key={who}
              value={people[who]}
              onChange={(chosen) => edit.change({ people: { ...people, [who]: chosen } })}
              multiple
              autoId={`${autoId}.people`}
              label="payroll.payees.all.people"
              load={async () =>
                sortedPayees(candidates[who]).map((payee) => personOf(payee, approvals))
              }
            />
          )}
        </div>
      )}
    </EditDrawerFrame>
  );
});

/** Warns about entries that will be replaced. Unpaid payees may have a bonus, which is kept. */
function ReplacedChecksWarning({
  who,
  people,
  candidates,
}: {
  who: WhoIsPaid;
  people: readonly PickedPerson[];
  candidates: PayAllCandidates;
}) {
  const text = useText<Key>();
  const chosenIds = new Set(people.map(({ id }) => id));
  const payeesWithChecks = candidates[who].filter(
    ({ id, totals }) => chosenIds.has(id) && totals.checkCount > 0,
  );
  if (who === 'unpaid' || payeesWithChecks.length === 0) return null;
  return (
    <QelAlert
      status="WARNING"
      text={text('payroll.payees.all.replaced', countText(payeesWithChecks.length))}
      autoId={`${autoId}.replaced`}
    />
  );
}
