import './taxes.css';
import { settingsRights } from '@vandrel/company/codes';
import type { ClientTax } from '@vandrel/company/taxes';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { useDates } from '@vandrel/framework/kit/dates';
import { DrawerFrame } from '@vandrel/framework/kit/drawer-frame';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelMessages } from '@vandrel/framework/kit/messages';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelOptionSelector } from '@vandrel/framework/kit/selector';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { QelTabs } from '@vandrel/framework/kit/tabs';
import { useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import { useMemo } from 'react';
import { LedgerNotice } from '../ledger/ledger-notice';
import type { Key } from '../texts/en';
import { localTaxOptionsOf } from './local-choice';
import { haveMissingIds, type TaxPart, taxesOf, visibleTaxes } from './state-taxes';
import { StateTaxesController } from './state-taxes-controller';
import { fieldsOf } from './tax-fields';

const parts: Record<TaxPart, Key> = {
  state: 'company.taxes.ofState',
  local: 'company.taxes.local',
};

export const TaxDrawer = observer(function TaxDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new StateTaxesController());
  const { isEnabled } = useRights(settingsRights).taxes;
  const { drawer, load, part, state, deleting } = controller;
  const taxes = load.value ? visibleTaxes(taxesOf(load.value, part)) : [];
  const canChange = isEnabled && taxes.every(({ taxId }) => taxId);
  const actions = canChange && taxes.length > 0 && (
    <>
      {drawer.context?.allowDeleteAll && (
        <QelButton
          kind="tertiary"
          destructive
          text="company.taxes.deleteAll"
          loading={deleting.isRunning}
          onClick={controller.deleteAll}
        />
      )}
      <QelButton kind="primary" text="company.taxes.edit" onClick={controller.edit} />
    </>
  );
  return (
    <DrawerFrame title={text('company.taxes.in', state?.name ?? '')} actions={actions}>
      <QelMessages id="company.taxes" />
      <QelLoad load={load} skeleton={<QelSkeleton tabs={2} rows={6} />}>
        {(group) => (
          <QelTabs
            label="company.taxes.kinds"
            tabs={(Object.keys(parts) as TaxPart[]).map((id) => ({
              id,
              text: parts[id],
              autoId: `vandrel.app.company.taxes.${id}`,
              mark: id !== part && haveMissingIds(visibleTaxes(taxesOf(group, id))) && (
                <QelStatusIndicator statusType="WARNING" text="company.taxes.idMissing" />
              ),
            }))}
            value={part}
            onChange={controller.turnTo}
          >
            <div className="company-taxes">
              {haveMissingIds(taxes) && (
                <QelAlert
                  status="WARNING"
                  text={canChange ? 'company.taxes.idsMissing' : 'company.taxes.idsMissingText'}
                />
              )}
              {part === 'local' && isEnabled && <LocalChoice controller={controller} />}
              <LedgerNotice
                kind="taxes"
                names={controller.addedTaxNames}
                onDismiss={controller.forgetAdded}
              />
              {taxes.length === 0 && (
                <QelEmptyStateMessage
                  title={part === 'state' ? 'company.taxes.noState' : 'company.taxes.noLocal'}
                />
              )}
              {taxes.map((tax) => (
                <TaxCard
                  key={tax.taxId ?? tax.taxName}
                  tax={tax}
                  onDelete={canChange ? () => controller.deleteOne(tax) : undefined}
                />
              ))}
            </div>
          </QelTabs>
        )}
      </QelLoad>
    </DrawerFrame>
  );
});

export function TaxCard({ tax, onDelete }: { tax: ClientTax; onDelete?(): void }) {
  const text = useText<Key>();
  const dates = useDates();
  const history = tax.scheduleHistory ?? [];
  const remove = { text: 'qel.core.label.delete', onClick: () => onDelete!() };
  const menu = onDelete && (
    <QelRowMenu label={text('company.taxes.more', tax.taxName)} options={() => [remove]} />
  );
  const isMissing = haveMissingIds([tax]);
  return (
    <QelCard header={tax.taxName} headerActions={menu}>
      <Facts>
        {isMissing && (
          <Fact label="company.tax.id">
            <em>{text('company.tax.id.missing')}</em>
          </Fact>
        )}
        {fieldsOf(tax).map(({ label, displayedValue }) => {
          const value = displayedValue?.(tax);
          return (
            <Fact key={label} label={label}>
              {value && text(value as Key)}
            </Fact>
          );
        })}
      </Facts>
      {history.length > 0 && (
        <details>
          <summary>{text('vandrel.app.company.companyStateTaxDetailCard.history')}</summary>
          <Facts>
            {history.map(({ date, filingSchedule, reason }) => (
              <Fact key={`${date} ${filingSchedule.id}`} label={dates.day(date)}>
                {[filingSchedule.name, reason].filter(Boolean).join(': ')}
              </Fact>
            ))}
          </Facts>
        </details>
      )}
    </QelCard>
  );
}

const LocalChoice = observer(function LocalChoice({
  controller,
}: {
  controller: StateTaxesController;
}) {
  const text = useText<Key>();
  const { addableTaxes, offering, adding, state } = controller;
  const options = useMemo(() => localTaxOptionsOf(addableTaxes), [addableTaxes]);
  return (
    <QelOptionSelector
      className="company-actions"
      launcher={<QelButton text="company.taxes.addLocal" loading={adding.isRunning} />}
      header={text(
        'vandrel.app.company.withholdingsAndTaxes.addLocalTaxesSelector.title',
        state?.name ?? '',
      )}
      multiple
      options={options}
      value={[]}
      loading={offering.isRunning}
      errorDisplayId="company.taxes.choice"
      empty={<QelEmptyStateMessage title="company.taxes.noChoice" />}
      onOpen={() => void offering.run()}
      onApply={(chosen) => void adding.run(chosen.map(({ id }) => `${id}`))}
    />
  );
});
