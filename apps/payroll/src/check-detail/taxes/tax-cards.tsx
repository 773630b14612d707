import './taxes.css';
import { useController } from '@vandrel/framework/controller';
import type { DrawerBase } from '@vandrel/framework/drawer-base';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelField } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { PayrollCheck } from '../../model/payroll-check';
import { TaxCardsController as Controller, taxFrequencies } from './tax-cards-controller';
import { TaxRowView } from './tax-row-view';
import type { TaxCardName } from './tax-rules';
import type { Key } from './texts/en';

/** Which cards are collapsed. The drawer keeps this while the user changes between checks. */
export type CollapsedTaxCards = Record<TaxCardName, boolean>;

interface TaxCardsProps {
  check: PayrollCheck;
  drawer: Pick<DrawerBase, 'open'>;
  collapsed: CollapsedTaxCards;
  onToggle(card: TaxCardName, isOpen: boolean): void;
}

const autoId = 'vandrel.app.payroll.drawer.checkDetail';
const cards = ['federal', 'state', 'local'] as const;

/** The taxes of a check. Render it with the check as its `key`. */
export const TaxCards = observer(function TaxCards({
  check,
  drawer,
  collapsed,
  onToggle,
}: TaxCardsProps) {
  const controller = useController(() => new Controller(check, drawer));
  const renderCards = () =>
    cards.map((card) => (
      <Card
        key={card}
        card={card}
        controller={controller}
        collapsed={collapsed}
        onToggle={onToggle}
      />
    ));
  return (
    <>
      {controller.frequency && <Frequency controller={controller} />}
      {check.checkWithholdings ? (
        renderCards()
      ) : (
        <QelLoad load={controller.loading} header="payroll.tax.failed">
          {renderCards}
        </QelLoad>
      )}
    </>
  );
});

interface CardProps extends Pick<TaxCardsProps, 'collapsed' | 'onToggle'> {
  card: TaxCardName;
  controller: Controller;
}

const Card = observer(function Card({ card, controller, collapsed, onToggle }: CardProps) {
  const text = useText<Key>();
  const taxes = controller.taxesOf(card);
  const id = `${autoId}.${card}`;
  const toggle = (isOpen: boolean) => {
    controller.trackCard(card, isOpen);
    onToggle(card, isOpen);
  };
  return (
    <QelCard
      header={`payroll.tax.${card}` satisfies Key}
      autoId={id}
      collapsible
      open={!collapsed[card]}
      onToggle={toggle}
    >
      {taxes.length === 0 && <p>{text('payroll.tax.none')}</p>}
      <ul className="payroll-taxes">
        {taxes.map((tax, index) => (
          <TaxRowView
            key={tax.id}
            tax={tax}
            cards={controller}
            card={card}
            autoId={`${id}.withholding.${index}`}
          />
        ))}
      </ul>
    </QelCard>
  );
});

const Frequency = observer(function Frequency({ controller }: { controller: Controller }) {
  const { isPEO, isEditable, check } = controller.settingOf('federal');
  return (
    <QelField
      name="taxFrequency"
      label="payroll.tax.frequency"
      autoId={`${autoId}.taxFrequency`}
      value={controller.frequency}
      disabled={isPEO || !isEditable || check.getIsOtherCheck() || check.isOnPaper}
      onChange={controller.chooseFrequency}
      options={taxFrequencies.map((frequency) => [
        frequency,
        `payroll.tax.frequency.${frequency}` satisfies Key,
      ])}
    />
  );
});
