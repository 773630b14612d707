import './payees.css';
import { useController } from '@vandrel/framework/controller';
import { useDrawer } from '@vandrel/framework/drawers';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { QelVisualPickerGroup } from '@vandrel/framework/kit/visual-picker-group';
import { textBy, useText } from '@vandrel/framework/locale';
import { countText } from '@vandrel/framework/money';
import type { PayPeriod } from '@vandrel/payroll/records';
import { compact } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { ChecksItem } from '../model/checks-item';
import { WorkerChecksItemHelper } from '../model/payee-order';
import { payrollDrawer } from '../services/payroll-drawer-helper';
import { PayEntryStateManager } from '../state/pay-entry-state-manager';
import { PayrollState } from '../state/payroll-state';
import type { Key as SharedKey } from '../texts/en';
import {
  hasLeft,
  isAway,
  isPaidByTime,
  isPaidByTimeCards,
  openPayrollsTimeCards,
  type TimeCards,
  whyUnpaid,
} from '../time-cards/time-cards';
import { TimeCardsButton } from '../time-cards/time-cards-button';
import type { PayAllContext } from './drawer-contexts';
import { paidBy, payAll, type WhoIsPaid, withoutTimeCard } from './pay-all';
import type { Key } from './texts/en';

const textOf = textBy<SharedKey>();

const autoId = payrollDrawer('payAll');
/** So many names are read; all others stand in the list below, each with the reason. */
const MOST_NAMED = 5;

interface Choice {
  who: WhoIsPaid;
  people: readonly PickedPerson[];
  cards: TimeCards | undefined;
}

function personOf(item: ChecksItem, cards: TimeCards | undefined): PickedPerson {
  const why = whyUnpaid(item, cards);
  const details = [item.getEmploymentId(), why && textOf(`payroll.why.${why}`)];
  return { id: item.id, name: item.getFullNameV2(), detail: compact(details).join(' · '), picture: item.worker?.workerImgGuid };
}

/** As in the list that the user comes from. */
const inOrder = (items: readonly ChecksItem[]) =>
  [...items].sort(inject(WorkerChecksItemHelper).getDisplayItemsComparator(inject(PayrollState).payrollPreferences.sort_order));

/** Nobody who is on leave or has left is paid unasked, and outside the schedule nobody at all: it would be their wages a second time. */
const usual = (items: readonly ChecksItem[], cards: TimeCards | undefined, { frequencyType }: PayPeriod) =>
  items.filter((item) => frequencyType && !isAway(item, cards) && !hasLeft(item.worker)).map((item) => personOf(item, cards));

function paying() {
  const edit: EditDrawer<Choice, PayAllContext> = new EditDrawer<Choice, PayAllContext>({
    async open(context) {
      // What has been saved since the payroll was opened may be extra pay only.
      const [cards] = await Promise.all([openPayrollsTimeCards(), inject(PayEntryStateManager).renewPayees()]);
      return { who: 'unpaid', people: usual(paidBy(context).unpaid, cards, context.payPeriod), cards };
    },
    save: ({ who, people }, context) =>
      payAll(
        who,
        people.map(({ id }) => id),
        context,
      ),
    handsBack: true,
    toast: 'payroll.payees.all.done' satisfies Key,
    // Who leaves loses nothing: that would be asked in vain.
    settle: async () => inject(FormManager).setPristine(edit.form),
  });
  return edit;
}

/**
 * Enters the salary or the usual hours for many at once. What somebody has entered by hand goes only if the user chooses that, and
 * is told whom it concerns.
 */
export const PayAllDrawer = observer(function PayAllDrawer() {
  const text = useText<Key>();
  const edit = useController(paying);
  const context: PayAllContext = useDrawer()!.context;
  const { payPeriod } = context;
  const paid = paidBy(context);
  const { all, unpaid, changed, unrated } = paid;
  const option = (value: WhoIsPaid, header: Key, description: string) => ({ value, header, description, autoId: `${autoId}.${value}` });
  return (
    <EditFrame
      edit={edit}
      title={text('payroll.payees.all')}
      subtitle={text('payroll.payees.all.text')}
      save="payroll.payees.all.save"
      canSave={Boolean(edit.value?.people.length)}
    >
      {({ who, people, cards }) => (
        <div className="payroll-pay-all">
          <div>
            <QelVisualPickerGroup
              name="who"
              label="payroll.payees.all.who"
              columns={1}
              value={who}
              options={[
                option('unpaid', 'payroll.payees.all.unpaid', text('payroll.payees.all.unpaidText', countText(unpaid.length))),
                // After a lost answer nobody may be left: it stays chosen all the same.
                ...(changed.length > 0 || who === 'changed'
                  ? [option('changed', 'payroll.payees.all.changed', text('payroll.payees.all.changedText', countText(changed.length)))]
                  : []),
                option('all', 'payroll.payees.all.everybody', text('payroll.payees.all.everybodyText', countText(all.length))),
              ]}
              onSelect={(chosen) => edit.change({ who: chosen as WhoIsPaid, people: usual(paid[chosen as WhoIsPaid], cards, payPeriod) })}
            />
            {!payPeriod.frequencyType && (
              <QelAlert
                status="WARNING"
                header={'payroll.payees.all.extraWages' satisfies Key}
                text={'payroll.payees.all.extraWagesText' satisfies Key}
                autoId={`${autoId}.extraWages`}
              />
            )}
            <Warnings who={who} chosen={chosenIn(paid[who], people)} cards={cards} />
            {unrated.length > 0 && <Names about="unrated" status="INFORMATION" items={unrated} />}
          </div>
          {paid[who].length === 0 ? (
            <p>{text(who === 'changed' ? 'payroll.payees.all.nobodyChanged' : 'payroll.payees.all.nobody')}</p>
          ) : (
            <PersonPicker
              key={who}
              several
              autoId={`${autoId}.people`}
              label="payroll.payees.all.people"
              load={async () => inOrder(paid[who]).map((item) => personOf(item, cards))}
              value={people}
              onChange={(chosen) => edit.change({ people: chosen })}
            />
          )}
        </div>
      )}
    </EditFrame>
  );
});

function chosenIn(items: readonly ChecksItem[], people: readonly PickedPerson[]): ChecksItem[] {
  const ids = new Set(people.map(({ id }) => id));
  return items.filter(({ id }) => ids.has(id));
}

interface WarningsProps {
  who: WhoIsPaid;
  chosen: readonly ChecksItem[];
  cards: TimeCards | undefined;
}

/** What is lost, and who gets something that they may not have earned. */
function Warnings({ who, chosen, cards }: WarningsProps) {
  const text = useText<Key>();
  const withCheck = chosen.filter(({ totals }) => totals.checkCount > 0);
  const [added, replaced] = who === 'unpaid' ? [withCheck, []] : [[], withCheck];
  // The page can't tell on which of them the service puts standard pay.
  const withSeveral = replaced.filter(({ totals }) => totals.checkCount > 1);
  const onLeave = chosen.filter((item) => isAway(item, cards));
  const standard = withoutTimeCard(chosen, cards);
  const isUnknown = !cards && isPaidByTimeCards() && chosen.some(isPaidByTime);
  return (
    <>
      {added.length > 0 && <Names about="withExtraPay" status="INFORMATION" items={added} />}
      {replaced.length > 0 && (
        <QelAlert
          status="WARNING"
          header={text('payroll.payees.all.replaced', countText(replaced.length))}
          text={text('payroll.payees.all.replacedText')}
          autoId={`${autoId}.replaced`}
        />
      )}
      {withSeveral.length > 0 && <Names about="withSeveral" status="WARNING" items={withSeveral} />}
      {onLeave.length > 0 && <Names about="onLeave" status="WARNING" items={onLeave} />}
      {standard.length > 0 && (
        <Names about="withoutTimeCard" status="WARNING" items={standard}>
          {standard.some((item) => whyUnpaid(item, cards) === 'openTimeCard') && <TimeCardsButton />}
        </Names>
      )}
      {isUnknown && (
        <QelAlert
          status="WARNING"
          header={'payroll.payees.all.unknownTimeCards' satisfies Key}
          text={'payroll.payees.all.unknownTimeCardsText' satisfies Key}
          autoId={`${autoId}.unknownTimeCards`}
        />
      )}
    </>
  );
}

interface NamesProps {
  about: 'onLeave' | 'unrated' | 'withExtraPay' | 'withSeveral' | 'withoutTimeCard';
  status: 'WARNING' | 'INFORMATION';
  items: readonly ChecksItem[];
  children?: React.ReactNode;
}

function Names({ about, status, items, children }: NamesProps) {
  const text = useText<Key>();
  const names = items.map((item) => item.getFullNameV2(true));
  // One more name is as short as the words for it.
  const isWhole = names.length <= MOST_NAMED + 1;
  const more = countText(names.length - MOST_NAMED);
  return (
    <QelAlert
      status={status}
      header={`payroll.payees.all.${about}` satisfies Key}
      text={isWhole ? names.join(', ') : text('payroll.payees.all.more', names.slice(0, MOST_NAMED).join(', '), more)}
      autoId={`${autoId}.${about}`}
    >
      {children}
    </QelAlert>
  );
}
