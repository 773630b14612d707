import { PACKAGES_CHANGED } from '@vandrel/company/client';
import type { DeliveryPackage, PackageOverride } from '@vandrel/company/records';
import { type Day, today } from '@vandrel/core/day';
import { Action } from '@vandrel/framework/action';
import type { CalendarDate } from '@vandrel/framework/calendar-date';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { dates } from '@vandrel/framework/kit/dates';
import { Load } from '@vandrel/framework/load';
import { agreedTo } from '@vandrel/framework/notifications';
import { observed } from '@vandrel/framework/observed';
import type { Place } from '@vandrel/framework/place';
import { toast } from '@vandrel/framework/toasts';
import { groupBy, sortBy, uniq } from 'es-toolkit';
import { observable } from 'mobx';
import type { DeliveryDrawerContext } from './delivery-drawer';
import { packageService } from './package-service';
import { packageAnalytics } from './packages-analytics';

/**
 * The context with which the drawer with packages is opened. Without `drawerLocation`, it counts as
 * opened from the company's settings.
 */
export interface PackagesDrawerContext {
  /** The company whose packages are shown. If missing, the current company. */
  selectedClient?: ClientSelectionItem;
  drawerLocation?: string;
  clientType?: string;
  /** The name of an area of the portal, for analytics. */
  dimension31?: string;
  /** The check date of the current payroll, and the packages that contain its checks. */
  checkDate?: CalendarDate;
  temporaryDeliveryOverrideId?: string;
  packagesIdWithChecks?: readonly (string | number | undefined)[];
}

/** An override: another delivery of one package for some check dates. */
export interface OverrideSet {
  id: string;
  /** Sorted by check date. Never empty. */
  entries: readonly PackageOverride[];
}

/** Returns a text such as "Dec 31, 2026 · Jan 6, 2027". */
export const checkDatesText = (entries: readonly PackageOverride[]): string =>
  uniq(entries.map(({ checkDate }) => dates.day(checkDate))).join(' · ');

export class PackagesController {
  readonly packages = new Load(packageService.packages, { follows: PACKAGES_CHANGED });
  readonly contents = new Load(packageService.contents, { follows: PACKAGES_CHANGED });
  readonly overrides = new Load(packageService.overrides, { follows: PACKAGES_CHANGED });
  /** The ids of the packages whose contents are visible. */
  readonly openedPackageIds = observable.set<number>();
  readonly removing = new Action(
    (deliveryPackage: DeliveryPackage, set: OverrideSet) => this.remove(deliveryPackage, set),
    ({ deliveryPackageName }) => ({ id: '', about: deliveryPackageName }),
  );
  private company: ClientSelectionItem | undefined = undefined;

  constructor(
    readonly context: PackagesDrawerContext,
    /** Opens the drawer to edit the delivery of a package. */
    private readonly edit: (context: DeliveryDrawerContext) => unknown,
  ) {
    observed(this);
  }

  connect({ company }: Place) {
    this.company = company;
    if (!company) return [];
    const { dimension31 } = this.context;
    if (dimension31) packageAnalytics.enter(this.context, dimension31);
    void this.start(company);
    return [this.packages.end, this.contents.end, this.overrides.end];
  }

  /**
   * The day from which overrides are loaded: the check date of the current payroll if it is in the
   * past, else today.
   */
  get asOf(): Day {
    const { checkDate } = this.context;
    return checkDate && checkDate.day < today() ? checkDate.day : today();
  }

  /**
   * Returns the overrides of one package, the oldest first. They are found by the package's id,
   * because several packages may have the same position in the list.
   */
  setsOf({ deliveryPackageId }: DeliveryPackage): OverrideSet[] {
    const all = this.overrides.value ?? [];
    const ofPackage = all.filter((one) => one.deliveryPackageId === deliveryPackageId);
    const byId = groupBy(
      sortBy(ofPackage, ['checkDate']),
      ({ temporaryDeliveryOverrideId }) => temporaryDeliveryOverrideId,
    );
    const sets = Object.entries(byId).map(([id, entries]) => ({ id, entries }));
    return sortBy(sets, [({ entries }) => entries[0]!.checkDate]);
  }
  /** True if the package contains the checks of the current payroll. */
  hasChecks({ deliveryPackageId }: DeliveryPackage): boolean {
    return (
      this.context.packagesIdWithChecks?.some((id) => Number(id) === deliveryPackageId) ?? false
    );
  }

  toggle(deliveryPackage: DeliveryPackage): void {
    const { deliveryPackageId: id } = deliveryPackage;
    const isOpening = !this.openedPackageIds.has(id);
    const itemCount = this.contents.value?.get(id)?.length;
    packageAnalytics.toggle(this.context, deliveryPackage, { isOpening, itemCount });
    if (isOpening) this.openedPackageIds.add(id);
    else this.openedPackageIds.delete(id);
  }

  /** Opens the drawer for the default delivery, for an override, or for a new override. */
  change(deliveryPackage: DeliveryPackage, set?: OverrideSet | 'new'): void {
    const overrides = set === 'new' ? [] : set?.entries;
    void this.edit({
      company: this.company!,
      deliveryPackage: overrides?.[0] ?? deliveryPackage,
      overrides,
      asOf: this.asOf,
      packagesContext: this.context,
    });
  }

  private async remove(
    { deliveryPackageName }: DeliveryPackage,
    { entries }: OverrideSet,
  ): Promise<void> {
    const isAgreed = await agreedTo({
      id: 'vandrel.app.company.drawers.packages.tempOverrideDeleteMessage',
      header: 'company.packages.removeHeader',
      text: 'company.packages.removeText',
      args: [deliveryPackageName, checkDatesText(entries)],
      yes: 'company.packages.asAlways',
    });
    if (!isAgreed) return;
    await packageService.removeOverride(this.company!, entries, this.asOf);
    await toast('company.packages.removed');
  }

  private async start(company: ClientSelectionItem) {
    packageAnalytics.load();
    const overrides = this.overrides.clearAndLoad(company, this.asOf);
    await this.packages.clearAndLoad(company);
    if (this.packages.value) await this.contents.clearAndLoad(company, this.packages.value);
    packageAnalytics.packagesLoaded();
    await overrides;
    packageAnalytics.overridesLoaded();
  }
}
