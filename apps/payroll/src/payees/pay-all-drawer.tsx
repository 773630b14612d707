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
  whyUnpaid,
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
  cards: TimeCardApprovals | undefined;
}

function personOf(item: PayrollPayee, cards: TimeCardApprovals | undefined): PickedPerson {
  const why = whyUnpaid(item, cards);
  const details = [item.getEmploymentId(), why && textOf(`payroll.why.${why}`)];
  return {
    id: item.id,
    name: item.getFullNameV2(),
    detail: compact(details).join(' · '),
    picture: item.worker?.workerImgGuid,
  };
}

/** Sorts payees as in the list from which the user comes. */
const inOrder = (items: readonly PayrollPayee[]) =>
  [...items].sort(
    inject(WorkerChecksItemHelper).getDisplayItemsComparator(
      inject(PayrollState).payrollPreferences.sort_order,
    ),
  );

/**
 * Returns the payees who are selected at the start. Workers on leave and former employees are not.
 * In a payroll outside the schedule nobody is, because it would pay their wages twice.
 */
const usual = (
  items: readonly PayrollPayee[],
  cards: TimeCardApprovals | undefined,
  { frequencyType }: PayPeriod,
) =>
  items
    .filter((item) => frequencyType && !isOnUnpaidLeave(item, cards) && !hasLeft(item.worker))
    .map((item) => personOf(item, cards));

function paying() {
  const edit: EditDrawer<Choice, PayAllContext> = new EditDrawer({
    async open(context) {
      // Loads the payees again. Checks that were saved since the payroll was opened may pay only
      // extras.
      const [cards] = await Promise.all([
        loadTimeCardApprovals(),
        inject(PayEntryStateManager).renewPayees(),
      ]);
      return {
        who: 'unpaid',
        people: mapValues(payAllCandidatesOf(context), (items) =>
          usual(items, cards, context.payPeriod),
        ),
        cards,
      };
    },
    save: ({ who, people }, context) =>
      payAll(
        who,
        people[who].map(({ id }) => id),
        context,
      ),
    handsBack: true,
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
  const edit = useController(paying);
  const context: PayAllContext = useDrawer()!.context;
  const paid = payAllCandidatesOf(context);
  const { all, unpaid, changed } = paid;
  const option = (value: WhoIsPaid, header: Key, description: string) => ({
    value,
    header,
    description,
    autoId: `${autoId}.${value}`,
  });
  return (
    <EditDrawerFrame
      edit={edit}
      title="payroll.payees.all"
      subtitle="payroll.payees.all.text"
      save="payroll.payees.all.save"
      canSave={edit.value && edit.value.people[edit.value.who].length > 0}
    >
      {({ who, people, cards }) => (
        <div className="payroll-pay-all">
          <div>
            <QelVisualPickerGroup
              {...edit.field('who')}
              label="payroll.payees.all.who"
              columns={1}
              options={[
                option(
                  'unpaid',
                  'payroll.payees.all.unpaid',
                  text('payroll.payees.all.unpaidText', countText(unpaid.length)),
                ),
                // After a lost response the list may be empty, but the selected option must stay.
                ...(changed.length > 0 || who === 'changed'
                  ? [
                      option(
                        'changed',
                        'payroll.payees.all.changed',
                        text('payroll.payees.all.changedText', countText(changed.length)),
                      ),
                    ]
                  : []),
                option(
                  'all',
                  'payroll.payees.all.everybody',
                  text('payroll.payees.all.everybodyText', countText(all.length)),
                ),
              ]}
            />
            <Replaced who={who} people={people[who]} paid={paid} />
          </div>
          {paid[who].length === 0 ? (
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
              load={async () => inOrder(paid[who]).map((item) => personOf(item, cards))}
            />
          )}
        </div>
      )}
    </EditDrawerFrame>
  );
});

/** Warns about entries that will be replaced. Unpaid payees may have a bonus, which is kept. */
function Replaced({
  who,
  people,
  paid,
}: {
  who: WhoIsPaid;
  people: readonly PickedPerson[];
  paid: PayAllCandidates;
}) {
  const text = useText<Key>();
  const chosen = new Set(people.map(({ id }) => id));
  const count =
    who === 'unpaid'
      ? 0
      : paid[who].filter(({ id, totals }) => chosen.has(id) && totals.checkCount > 0).length;
  if (count === 0) return null;
  return (
    <QelAlert
      status="WARNING"
      text={text('payroll.payees.all.replaced', countText(count))}
      autoId={`${autoId}.replaced`}
    />
  );
}
