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
   * The exceptions to edit, each for one check date. Empty for a new one. If missing, the drawer
   * changes the default delivery of the package.
   */
  overrides?: readonly PackageOverride[];
  asOf: Day;
  /** The context with which the list of packages was opened. */
  packagesContext: PackagesDrawerContext;
}

/** Returns the delivery method if only one is possible for the address. */
function onlyMethod(of: DeliveryPackage, to: ReceivingAddress | undefined): Partial<DeliveryForm> {
  const [only, ...others] = methodsFor(of, to);
  return others.length > 0 ? {} : { method: only!.deliveryMethodCode };
}

class DeliveryController {
  readonly edit: EditDrawer<DeliveryForm, DeliveryDrawerContext> = new EditDrawer({
    open: (context) => this.open(context),
    ruledOut: ({ to }, before) =>
      isEqual(to, before.to) ? {} : onlyMethod(this.edit.context!.deliveryPackage, to),
    now: (context) => (context.overrides ? undefined : this.readAnew(context)),
    save: (delivery, context) => this.save(delivery, context).finally(packageAnalytics.saved),
    toast: 'company.packages.saved',
    onLeft: ({ cause }, context) => cause !== 'saved' && packageAnalytics.cancel(context),
  });
  payDates: readonly Day[] = [];
  /** The check dates for which the package already has another exception. */
  taken: ReadonlySet<Day> = new Set();
  private items: readonly DeliveryItem[] = [];
  /** The default delivery as it is stored now. */
  private present: DeliveryPackage | undefined = undefined;

  connect(place: Place) {
    return this.edit.connect(place);
  }

  chooseMethod(method: string): void {
    packageAnalytics.select(this.edit.context!, 'DELIVERY_METHOD', method);
    this.edit.change({ method });
    void this.markMethod(true);
  }
  choose(to: ReceivingAddress): void {
    packageAnalytics.select(this.edit.context!, 'ADDRESS');
    this.edit.change({ to });
    void this.markMethod(true);
  }
  async addAddress(): Promise<void> {
    const { context } = this.edit;
    packageAnalytics.addAddress(context!);
    const answer = await this.edit.ask('vandrel.app.company.drawers.packages.addAddress', context!);
    if (answer) this.choose(answer.to);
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
    const own = overrides.map(({ checkDate }) => checkDate);
    const isOther = ({ deliveryPackageId, checkDate }: PackageOverride) =>
      deliveryPackageId === deliveryPackage.deliveryPackageId && !own.includes(checkDate);
    this.taken = new Set(allOverrides.filter(isOther).map(({ checkDate }) => checkDate));
    this.items = contents.get(deliveryPackage.deliveryPackageId) ?? [];
    return {
      ...deliveryFormOf(deliveryPackage),
      dates: payDates.filter((day) => own.includes(day)),
    };
  }

  private async readAnew({
    company,
    deliveryPackage,
  }: DeliveryDrawerContext): Promise<DeliveryForm> {
    const packages = await packageService.packages(company);
    const present =
      packages.find(
        ({ deliveryPackageId }) => deliveryPackageId === deliveryPackage.deliveryPackageId,
      ) ?? deliveryPackage;
    this.present = present;
    // The service stores a sent address under a new id. If the response was lost, the stored
    // address may be the user's own, so it doesn't count as a colleague's change.
    const arrived = this.edit.known.unanswered.findLast((sent) =>
      goesTo(present, destinationOf(sent)),
    );
    return { ...deliveryFormOf(present), ...(arrived && { to: arrived.to }), dates: [] };
  }
  private async save(
    delivery: DeliveryForm,
    { company, deliveryPackage, overrides, asOf }: DeliveryDrawerContext,
  ): Promise<void> {
    packageAnalytics.save(this.edit.context!, delivery);
    if (!overrides) return packageService.change(company, this.present!, delivery);
    // Deliveries that were already sent can't be changed any more.
    const before = overrides.filter(({ checkDate }) => this.payDates.includes(checkDate));
    const payDates = this.payDates.filter((day) => delivery.dates.includes(day));
    await packageService
      .override(company, { deliveryPackage, items: this.items, before, delivery, payDates, asOf })
      .catch((error) => {
        if (error.isMethodRefused) void this.markMethod(false);
        throw error;
      });
  }
  /**
   * Shows an error at the delivery method if the service has refused it. The error disappears when
   * the user chooses another method or address.
   */
  private async markMethod(isGood: boolean) {
    const forms = inject(FormManager);
    const { controls } = await forms.getFormController(this.edit.formId);
    controls['method']?.setValidity('refused', isGood);
    if (!isGood) forms.checkForm(this.edit.formId);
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
function methodOptions(of: DeliveryPackage, to: ReceivingAddress | undefined, method: string) {
  const open = methodsFor(of, to).map(
    (one) =>
      [one.deliveryMethodCode, `${one.deliveryMethodName} ${one.deliveryMethodType}`] as const,
  );
  return open.some(([code]) => code === method)
    ? open
    : [[method, getDeliveryMethodName(of)] as const, ...open];
}

/** The number of check dates that are shown at first. Users rarely need later ones. */
const fewDates = 6;

const PayDates = observer(function PayDates({
  controller: { edit, payDates, taken },
}: {
  controller: DeliveryController;
}) {
  const text = useText<Key>();
  const dates = useDates();
  const { dates: chosen } = edit.value!;
  const shown = payDates.filter((day, index) => index < fewDates || chosen.includes(day));
  return (
    <fieldset className="company-dates">
      <legend>{text('company.packages.dates')}</legend>
      {shown.map((day) => (
        <QelCheck
          key={day}
          {...edit.member('dates', day)}
          label={
            taken.has(day)
              ? text('company.packages.taken.date', dates.day(day, 'full'))
              : dates.day(day, 'full')
          }
          disabled={taken.has(day)}
        />
      ))}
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
        const addresses = await packageService.addresses(company, search);
        return {
          rows: addresses.map(optionOf),
          hasMore: false,
        };
      }),
  );
  const chosen = to && {
    id: to.postalAddressId || to.accountAddressId || 'new',
    displayName: addressText(to.address),
    receiver: to,
  };
  return (
    <div className="company-address">
      <span>
        <strong>{text('company.packages.address')}</strong>
        {chosen?.displayName ?? text('company.packages.noAddress')}
      </span>
      <div>
        <QelProgressiveSelector
          header="company.packages.address"
          launcher={<QelButton size="small" text="company.packages.chooseAddress" />}
          pages={addresses}
          value={chosen ? [chosen] : []}
          onApply={([option]) => option && controller.choose((option as AddressOption).receiver)}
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
