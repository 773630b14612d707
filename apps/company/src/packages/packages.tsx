import './packages.css';
import { addressText } from '@vandrel/company/address';
import { settings } from '@vandrel/company/codes';
import { getDeliveryMethodName, inOneLine } from '@vandrel/company/delivery';
import type { DeliveryItem, DeliveryPackage } from '@vandrel/company/records';
import { useController } from '@vandrel/framework/controller';
import { isMissing } from '@vandrel/framework/errors';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { QelRows } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import type { DeliveryContext } from './delivery-drawer';
import { isSent } from './delivery-form';
import { daysOf, type OverrideSet, type PackagesContext, PackagesController } from './packages-controller';

interface PackagesProps {
  context?: PackagesContext;
  onEdit(context: DeliveryContext): unknown;
}

/** What the firm sends to the company: how it always goes out, and how for single check dates. */
export const Packages = observer(function Packages({ context = {}, onEdit }: PackagesProps) {
  const controller = useController(() => new PackagesController(context, onEdit));
  return (
    <div className="company-packages">
      <QelLoad load={controller.packages} skeleton={<QelSkeleton />}>
        {(packages) =>
          packages.length === 0 ? (
            <QelEmptyStateMessage title="company.packages.none" description="company.packages.noneText" />
          ) : (
            packages.map((one) => <Package key={one.deliveryPackageId} of={one} controller={controller} />)
          )
        }
      </QelLoad>
    </div>
  );
});

interface PackageProps {
  of: DeliveryPackage;
  controller: PackagesController;
}

const Package = observer(function Package({ of, controller }: PackageProps) {
  const text = useText<Key>();
  const { packages } = useRights(settings);
  const mayChange = packages.isEnabled && isSent(of);
  const { deliveryPackageId: id, deliveryPackageName, deliveryInstruction } = of;
  const isOpen = controller.opened.has(id);
  return (
    <QelCard
      header={deliveryPackageName}
      description={controller.hasChecks(of) && 'company.packages.hasChecks'}
      headerActions={
        mayChange && (
          <QelButton kind="tertiary" size="small" onClick={() => controller.change(of)}>
            {text('company.packages.change')}
            <span className="sr-only"> {deliveryPackageName}</span>
          </QelButton>
        )
      }
    >
      <Facts>
        <Fact label="company.packages.method">{getDeliveryMethodName(of)}</Fact>
        <Fact label="company.packages.address">{receiverIn(of)}</Fact>
        <Fact label="company.packages.instruction">{inOneLine(deliveryInstruction)}</Fact>
      </Facts>
      {isSent(of) && <Overrides of={of} controller={controller} mayChange={mayChange} />}
      <div className="company-package-foot">
        <QelButton kind="tertiary" size="small" onClick={() => controller.toggle(of)}>
          {text(isOpen ? 'company.packages.hideContents' : 'company.packages.showContents')}
        </QelButton>
        {mayChange && !isMissing(controller.overrides.error) && (
          <QelButton size="small" text="company.packages.addOnce" onClick={() => controller.change(of, 'new')} />
        )}
      </div>
      {isOpen && (
        <QelLoad load={controller.contents}>
          {(contents) => (
            <ul>
              {contents.get(id)?.map((item) => (
                <li key={`${item.reportCode} ${item.clientProductId}`}>{itemText(item)}</li>
              ))}
            </ul>
          )}
        </QelLoad>
      )}
    </QelCard>
  );
});

const receiverIn = ({ deliveryAddress: { locAttnTo, postalAddress } }: DeliveryPackage) =>
  [locAttnTo, postalAddress && addressText(postalAddress)].filter(Boolean).join(' · ');

/** Reports come as codes. One that has no name here is called by its own. */
function itemText({ reportCode, quantity }: DeliveryItem) {
  const locale = inject(LocaleService);
  const key = `company.packages.report.${reportCode}`;
  const name = locale.has(key) ? locale.text(key) : reportCode;
  return quantity > 1 ? `${name} (${quantity})` : name;
}

const Overrides = observer(function Overrides({ of, controller, mayChange }: PackageProps & { mayChange: boolean }) {
  const text = useText<Key>();
  if (isMissing(controller.overrides.error)) return null;
  return (
    <QelLoad load={controller.overrides} header="company.packages.overridesFailed" skeleton={null}>
      {() => {
        const sets = controller.setsOf(of);
        return (
          sets.length > 0 && (
            <section className="company-overrides">
              <strong>{text('company.packages.once')}</strong>
              <QelRows>
                {sets.map((set) => (
                  <Override key={set.id} of={of} set={set} controller={controller} mayChange={mayChange} />
                ))}
              </QelRows>
            </section>
          )
        );
      }}
    </QelLoad>
  );
});

const Override = observer(function Override({ of, set, controller, mayChange }: PackageProps & { set: OverrideSet; mayChange: boolean }) {
  const text = useText<Key>();
  const first = set.entries[0]!;
  const days = daysOf(set.entries);
  const instruction = inOneLine(first.deliveryInstruction);
  return (
    <li data-current={set.id === `${controller.context.temporaryDeliveryOverrideId}` || undefined}>
      <div>
        <strong>{days}</strong>
        <br />
        {receiverIn(first)}
        <br />
        {getDeliveryMethodName(first)}
        {instruction && (
          <>
            <br />
            {instruction}
          </>
        )}
      </div>
      {mayChange && (
        <QelRowMenu
          label={text('company.packages.options', days)}
          options={() => [
            { text: 'company.packages.change', onClick: () => controller.change(of, set) },
            { text: 'company.packages.asAlways', disabled: controller.removing.isOn, onClick: () => controller.removing.run(of, set) },
          ]}
        />
      )}
    </li>
  );
});
