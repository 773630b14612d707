import './packages.css';
import { addressText } from '@vandrel/company/address';
import { settingsRights } from '@vandrel/company/codes';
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
import { QelCardList } from '@vandrel/framework/kit/rows';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { LocaleService, useText } from '@vandrel/framework/locale';
import { useRights } from '@vandrel/framework/rights';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import type { DeliveryDrawerContext } from './delivery-drawer';
import { isShippedByCarrier } from './delivery-form';
import {
  checkDatesText,
  type OverrideSet,
  PackagesController,
  type PackagesDrawerContext,
} from './packages-controller';

interface PackagesProps {
  context?: PackagesDrawerContext;
  onEdit(context: DeliveryDrawerContext): unknown;
}

/**
 * Lists the packages that the firm sends to the company, with their default delivery and the
 * overrides for single check dates.
 */
export const Packages = observer(function Packages({ context = {}, onEdit }: PackagesProps) {
  const controller = useController(() => new PackagesController(context, onEdit));
  return (
    <div className="company-packages">
      <QelLoad load={controller.packages} skeleton={<QelSkeleton />}>
        {(packages) =>
          packages.length === 0 ? (
            <QelEmptyStateMessage
              title="company.packages.none"
              description="company.packages.noneText"
            />
          ) : (
            packages.map((one) => (
              <Package key={one.deliveryPackageId} deliveryPackage={one} controller={controller} />
            ))
          )
        }
      </QelLoad>
    </div>
  );
});

interface PackageProps {
  deliveryPackage: DeliveryPackage;
  controller: PackagesController;
}

const Package = observer(function Package({ deliveryPackage, controller }: PackageProps) {
  const text = useText<Key>();
  const { packages } = useRights(settingsRights);
  const canChange = packages.isEnabled && isShippedByCarrier(deliveryPackage);
  const { deliveryPackageId: id, deliveryPackageName, deliveryInstruction } = deliveryPackage;
  const isOpen = controller.openedPackageIds.has(id);
  return (
    <QelCard
      header={deliveryPackageName}
      description={controller.hasChecks(deliveryPackage) && 'company.packages.hasChecks'}
      headerActions={
        canChange && (
          <QelButton
            kind="tertiary"
            size="small"
            onClick={() => controller.change(deliveryPackage)}
          >
            {text('company.packages.change')}
            <span className="sr-only"> {deliveryPackageName}</span>
          </QelButton>
        )
      }
    >
      <Facts>
        <Fact label="company.packages.method">{getDeliveryMethodName(deliveryPackage)}</Fact>
        <Fact label="company.packages.address">{receiverIn(deliveryPackage)}</Fact>
        <Fact label="company.packages.instruction">{inOneLine(deliveryInstruction)}</Fact>
      </Facts>
      {isShippedByCarrier(deliveryPackage) && (
        <Overrides
          deliveryPackage={deliveryPackage}
          controller={controller}
          canChange={canChange}
        />
      )}
      <div className="company-package-foot">
        <QelButton kind="tertiary" size="small" onClick={() => controller.toggle(deliveryPackage)}>
          {text(isOpen ? 'company.packages.hideContents' : 'company.packages.showContents')}
        </QelButton>
        {canChange && !isMissing(controller.overrides.error) && (
          <QelButton
            size="small"
            text="company.packages.addOnce"
            onClick={() => controller.change(deliveryPackage, 'new')}
          />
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

/** Returns the name of a report, or its code if the portal has no name for it. */
function itemText({ reportCode, quantity }: DeliveryItem) {
  const locale = inject(LocaleService);
  const key = `company.packages.report.${reportCode}`;
  const name = locale.has(key) ? locale.text(key) : reportCode;
  return quantity > 1 ? `${name} (${quantity})` : name;
}

const Overrides = observer(function Overrides({
  deliveryPackage,
  controller,
  canChange,
}: PackageProps & { canChange: boolean }) {
  const text = useText<Key>();
  if (isMissing(controller.overrides.error)) return null;
  return (
    <QelLoad load={controller.overrides} header="company.packages.overridesFailed" skeleton={null}>
      {() => {
        const sets = controller.setsOf(deliveryPackage);
        return (
          sets.length > 0 && (
            <section className="company-overrides">
              <strong>{text('company.packages.once')}</strong>
              <QelCardList>
                {sets.map((set) => (
                  <Override
                    key={set.id}
                    deliveryPackage={deliveryPackage}
                    set={set}
                    controller={controller}
                    canChange={canChange}
                  />
                ))}
              </QelCardList>
            </section>
          )
        );
      }}
    </QelLoad>
  );
});

const Override = observer(function Override({
  deliveryPackage,
  set,
  controller,
  canChange,
}: PackageProps & { set: OverrideSet; canChange: boolean }) {
  const text = useText<Key>();
  const first = set.entries[0]!;
  const days = checkDatesText(set.entries);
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
      {canChange && (
        <QelRowMenu
          label={text('company.packages.options', days)}
          options={() => [
            {
              text: 'company.packages.change',
              onClick: () => controller.change(deliveryPackage, set),
            },
            {
              text: 'company.packages.asAlways',
              disabled: controller.removing.isRunning,
              onClick: () => controller.removing.run(deliveryPackage, set),
            },
          ]}
        />
      )}
    </li>
  );
});
