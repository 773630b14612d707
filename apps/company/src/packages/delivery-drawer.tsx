import './packages.css';
import { addressText } from '@vandrel/company/address';
import { getDeliveryMethodName } from '@vandrel/company/delivery';
import type {
  AccountAddress,
  DeliveryItem,
  DeliveryPackage,
  PackageOverride,
} from '@vandrel/company/records';
import type { Day } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { FormManager } from '@vandrel/framework/forms';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { QelButton } from '@vandrel/framework/kit/button';
import { useDates } from '@vandrel/framework/kit/dates';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck, QelField } from '@vandrel/framework/kit/field';
import { QelProgressiveSelector } from '@vandrel/framework/kit/progressive-selector';
import type { Option } from '@vandrel/framework/kit/selector';
import { useText } from '@vandrel/framework/locale';
import { Pages } from '@vandrel/framework/pages';
import type { Place } from '@vandrel/framework/place';
import { isEqual } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import type { Key } from '../texts/en';
import {
  type DeliveryForm,
  deliveryFormOf,
  destinationOf,
  goesTo,
  methodsFor,
  type ReceivingAddress,
} from './delivery-form';
import { packageService } from './package-service';
import { packageAnalytics } from './packages-analytics';
import type { PackagesDrawerContext } from './packages-controller';

export interface DeliveryDrawerContext {
  company: ClientSelectionItem;
  /** The package with its delivery before the change. */
  deliveryPackage: DeliveryPackage;
  /**
   * The overrides to edit, each for one check date. Empty for a new one. If missing, the drawer
   * changes the default delivery of the package.
   */
  overrides?: readonly PackageOverride[];
  asOf: Day;
  /** The context with which the list of packages was opened. */
  packagesContext: PackagesDrawerContext;
}

/** Returns the delivery method if only one is possible for the address. */
function onlyMethod(
  deliveryPackage: DeliveryPackage,
  to: ReceivingAddress | undefined,
): Partial<DeliveryForm> {
  const [first, ...others] = methodsFor(deliveryPackage, to);
  return others.length > 0 ? {} : { method: first!.deliveryMethodCode };
}

class DeliveryController {
  readonly edit: EditDrawer<DeliveryForm, DeliveryDrawerContext> = new EditDrawer({
    open: (context) => this.open(context),
    ruledOut: ({ to }, before) =>
      isEqual(to, before.to) ? {} : onlyMethod(this.edit.context!.deliveryPackage, to),
    loadCurrent: (context) => (context.overrides ? undefined : this.loadDefaultDelivery(context)),
    save: (delivery, context) => this.save(delivery, context).finally(packageAnalytics.saved),
    toast: 'company.packages.saved',
    onLeave: ({ cause }, context) => cause !== 'saved' && packageAnalytics.cancel(context),
  });
  payDates: readonly Day[] = [];
  /** The check dates for which the package already has another override. */
  takenDates: ReadonlySet<Day> = new Set();
  private items: readonly DeliveryItem[] = [];
  /** The default delivery as it is stored now. */
  private presentPackage: DeliveryPackage | undefined = undefined;

  connect(place: Place) {
    return this.edit.connect(place);
  }

  chooseMethod(method: string): void {
    packageAnalytics.selectMethod(this.edit.context!, method);
    this.edit.change({ method });
    void this.clearMethodError();
  }
  chooseAddress(to: ReceivingAddress): void {
    packageAnalytics.selectAddress(this.edit.context!);
    this.edit.change({ to });
    void this.clearMethodError();
  }
  async addAddress(): Promise<void> {
    const { context } = this.edit;
    packageAnalytics.addAddress(context!);
    const answer = await this.edit.openDrawer(
      'vandrel.app.company.drawers.packages.addAddress',
      context!,
    );
    if (answer) this.chooseAddress(answer.to);
  }

  private async open({
    company,
    deliveryPackage,
    overrides,
    asOf,
  }: DeliveryDrawerContext): Promise<DeliveryForm> {
    if (!overrides) return { ...deliveryFormOf(deliveryPackage), dates: [] };
    const [payDates, contents, allOverrides] = await Promise.all([
      packageService.payDates(company),
      packageService.contents(company, [deliveryPackage]),
      packageService.overrides(company, asOf),
    ]);
    this.payDates = payDates;
    const { deliveryPackageId } = deliveryPackage;
    const editedDates = overrides.map(({ checkDate }) => checkDate);
    const others = allOverrides.filter(
      (one) => one.deliveryPackageId === deliveryPackageId && !editedDates.includes(one.checkDate),
    );
    this.takenDates = new Set(others.map(({ checkDate }) => checkDate));
    this.items = contents.get(deliveryPackageId) ?? [];
    return {
      ...deliveryFormOf(deliveryPackage),
      dates: payDates.filter((day) => editedDates.includes(day)),
    };
  }

  private async loadDefaultDelivery({
    company,
    deliveryPackage,
  }: DeliveryDrawerContext): Promise<DeliveryForm> {
    const packages = await packageService.packages(company);
    const { deliveryPackageId } = deliveryPackage;
    const found = packages.find((one) => one.deliveryPackageId === deliveryPackageId);
    const present = found ?? deliveryPackage;
    this.presentPackage = present;
    // The service stores a sent address under a new id. If the response was lost, the stored
    // address may be the user's own, so it doesn't count as a colleague's change.
    const storedSave = this.edit.knownRecord.unanswered.findLast((sent) =>
      goesTo(present, destinationOf(sent)),
    );
    return { ...deliveryFormOf(present), ...(storedSave && { to: storedSave.to }), dates: [] };
  }
  private async save(
    delivery: DeliveryForm,
    { company, deliveryPackage, overrides, asOf }: DeliveryDrawerContext,
  ): Promise<void> {
    packageAnalytics.save(this.edit.context!, delivery);
    if (!overrides) return packageService.change(company, this.presentPackage!, delivery);
    // Deliveries that were already sent can't be changed any more.
    const overridesBefore = overrides.filter(({ checkDate }) => this.payDates.includes(checkDate));
    const payDates = this.payDates.filter((day) => delivery.dates.includes(day));
    await packageService
      .override(company, {
        deliveryPackage,
        items: this.items,
        overridesBefore,
        delivery,
        payDates,
        asOf,
      })
      .catch((error) => {
        if (error.isMethodRefused) void this.showMethodError();
        throw error;
      });
  }
  /** Shows at the delivery method that the service has refused it. */
  private async showMethodError() {
    const method = await this.methodControl();
    method?.setValidity('refused', false);
    inject(FormManager).checkForm(this.edit.formId);
  }
  /** Called when the user chooses another method or address. */
  private async clearMethodError() {
    const method = await this.methodControl();
    method?.setValidity('refused', true);
  }
  private async methodControl() {
    const { controls } = await inject(FormManager).getFormController(this.edit.formId);
    return controls['method'];
  }
}

export const DeliveryDrawer = observer(function DeliveryDrawer() {
  const controller = useController(() => new DeliveryController());
  const { edit } = controller;
  const { deliveryPackage, overrides } = edit.context ?? {};
  return (
    <EditDrawerFrame
      edit={edit}
      title={deliveryPackage?.deliveryPackageName}
      subtitle={overrides ? 'company.packages.once' : 'company.packages.always'}
      canSave={!overrides || Boolean(edit.value?.dates.length)}
    >
      {({ to, method }) => (
        <>
          {overrides && <PayDates controller={controller} />}
          <Address controller={controller} />
          <QelField
            {...edit.field('method')}
            onChange={(next) => controller.chooseMethod(next)}
            label="company.packages.method"
            error="company.packages.methodRefused"
            options={methodOptions(deliveryPackage!, to, method)}
          />
          <QelField {...edit.field('attention')} label="company.packages.attention" />
          <QelField {...edit.field('instruction')} label="company.packages.instruction" />
        </>
      )}
    </EditDrawerFrame>
  );
});

/**
 * Returns the methods to choose from, including the current one, even if it can't be chosen for
 * others.
 */
function methodOptions(
  deliveryPackage: DeliveryPackage,
  to: ReceivingAddress | undefined,
  current: string,
) {
  const options = methodsFor(deliveryPackage, to).map((one) => {
    const name = `${one.deliveryMethodName} ${one.deliveryMethodType}`;
    return [one.deliveryMethodCode, name] as const;
  });
  const hasCurrent = options.some(([code]) => code === current);
  if (hasCurrent) return options;
  return [[current, getDeliveryMethodName(deliveryPackage)] as const, ...options];
}

/** The number of check dates that are shown at first. Users rarely need later ones. */
const fewDates = 6;

const PayDates = observer(function PayDates({
  controller: { edit, payDates, takenDates },
}: {
  controller: DeliveryController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { dates: chosenDates } = edit.value!;
  const visibleDates = payDates.filter(
    (day, index) => index < fewDates || chosenDates.includes(day),
  );
  return (
    <fieldset className="company-dates">
      <legend>{text('company.packages.dates')}</legend>
      {visibleDates.map((day) => {
        const isTaken = takenDates.has(day);
        const dateText = dates.day(day, 'full');
        return (
          <QelCheck
            key={day}
            {...edit.member('dates', day)}
            label={isTaken ? text('company.packages.taken.date', dateText) : dateText}
            disabled={isTaken}
          />
        );
      })}
      {payDates.length === 0 && <p>{text('company.packages.noDates')}</p>}
    </fieldset>
  );
});

interface AddressOption extends Option {
  receiver: ReceivingAddress;
}
const optionOf = ({ id, name, clientPostalAddress: address }: AccountAddress): AddressOption => ({
  id: address.postalAddressId || id,
  displayName: name,
  secondaryText: addressText(address),
  receiver: { postalAddressId: address.postalAddressId, accountAddressId: id, address },
});

const Address = observer(function Address({ controller }: { controller: DeliveryController }) {
  const text = useText<Key>();
  const { edit } = controller;
  const { company } = edit.context!;
  const { to } = edit.value!;
  const addresses = useController(
    () =>
      new Pages(async ({ search }) => {
        const found = await packageService.addresses(company, search);
        return { rows: found.map(optionOf), hasMore: false };
      }),
  );
  const chosenAddress = to && {
    id: to.postalAddressId || to.accountAddressId || 'new',
    displayName: addressText(to.address),
    receiver: to,
  };
  return (
    <div className="company-address">
      <span>
        <strong>{text('company.packages.address')}</strong>
        {chosenAddress?.displayName ?? text('company.packages.noAddress')}
      </span>
      <div>
        <QelProgressiveSelector
          header="company.packages.address"
          launcher={<QelButton size="small" text="company.packages.chooseAddress" />}
          pages={addresses}
          value={chosenAddress ? [chosenAddress] : []}
          onApply={([option]) =>
            option && controller.chooseAddress((option as AddressOption).receiver)
          }
        />
        <QelButton
          size="small"
          kind="tertiary"
          text="company.packages.addAddress"
          onClick={() => void controller.addAddress()}
        />
      </div>
    </div>
  );
});
