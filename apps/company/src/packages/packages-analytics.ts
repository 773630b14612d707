import type { DeliveryPackage } from '@vandrel/company/records';
import { analytics } from '@vandrel/framework/analytics';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type DeliveryForm, methodOf } from './delivery-form';
import type { PackagesDrawerContext } from './packages-controller';

const SETTINGS = 'Company Settings';
const UNKNOWN = 'Unknown';
/** The area and the breadcrumb for analytics, by the place where the packages were opened. */
const origins: Record<string, { area: string; breadcrumb: string }> = {
  [SETTINGS]: { area: 'COMPANY_SETTINGS_PAYROLL', breadcrumb: 'COMPANY_SETTINGS_BREADCRUMB' },
  PAYROLL_CENTER: { area: 'PAYROLL_CENTER', breadcrumb: 'PAYROLL_CENTER_BREADCRUMB' },
  PAY_ENTRY: { area: 'QUICK_PAYROLL', breadcrumb: 'QUICK_PAYROLL_BREADCRUMB' },
  REVIEW_AND_SUBMIT: { area: UNKNOWN, breadcrumb: 'REVIEW_AND_SUBMIT_BREADCRUMB' },
  REVIEW_SUBMIT_PAYROLL: { area: 'QUICK_PAYROLL', breadcrumb: 'REVIEW_AND_SUBMIT_BREADCRUMB' },
};

interface Entry {
  tag: string;
  where: string;
  leadsTo: string;
  control: string;
}
/** The links that open the packages, by area. */
const entries: Record<string, Entry> = {
  COMPANY_SETTINGS_PAYROLL: {
    tag: 'PYQ:4172:20210316',
    where: SETTINGS,
    leadsTo: 'COMPANY_SETTINGS_BREADCRUMB',
    control: 'PACKAGE_AND_DELIVERY',
  },
  QUICK_PAYROLL: {
    tag: 'PYQ:4173:20210413',
    where: 'PAYROLL_ENTRY_MORE_OPTIONS',
    leadsTo: 'PAYROLL_ENTRY_MORE_OPTIONS_PKG_DLVRY',
    control: 'PACKAGE_AND_DELIVERY',
  },
  PAYROLL_CENTER: {
    tag: 'PYQ:4174:20210413',
    where: 'PAYROLL_CENTER_LIST_MORE_OPTIONS',
    leadsTo: 'PAYROLL_CENTER_LIST_MORE_OPTIONS_PKG_DLVRY',
    control: 'PACKAGE_AND_DELIVERY',
  },
  PAYROLL_ENTRY: {
    tag: 'PYQ:4192:20210413',
    where: 'PAYROLL_ENTRY_REVIEW_PAYROLL',
    leadsTo: 'PAYROLL_ENTRY_REVIEW_PAYROLL_PKG_DLVRY',
    control: 'MANAGE_PACKAGE_AND_DELIVERY',
  },
};

/** The tags of the events, in the company's settings and in payroll. */
const tags = {
  details: { inSettings: 'PYQ:4179:20210316', inPayroll: 'PYQ:4187:20210316' },
  cancel: { inSettings: 'PYQ:4176:20210316', inPayroll: 'PYQ:4184:20210316' },
  addAddress: { inSettings: 'PYQ:4180:20210412', inPayroll: 'PYQ:4188:20210412' },
  cancelAddress: { inSettings: 'PYQ:4181:20210412', inPayroll: 'PYQ:4189:20210412' },
} as const;

/**
 * Dimensions 31 and 32: the place. 117 and 141: the type of client. 170: the control that was used.
 * 177: the number of selected companies.
 */
function baseline(
  { drawerLocation = SETTINGS, clientType = UNKNOWN }: PackagesDrawerContext,
  control = '',
) {
  const { area = UNKNOWN, breadcrumb = UNKNOWN } = origins[drawerLocation] ?? {};
  // If a link opens the packages, the portal's state isn't final yet.
  const { clients, clientAccessData } = inject(GlobalStateService).getComingState();
  return {
    category: drawerLocation === SETTINGS ? 'Company' : 'Payroll',
    area,
    where: breadcrumb,
    117: clientType,
    141: clientType,
    140: clientAccessData?.clientId,
    178: clientAccessData?.clientId,
    153: 1,
    controlText: control,
    177: clients.length,
    179: 1,
  };
}
const tagOf = (event: keyof typeof tags, { drawerLocation = SETTINGS }: PackagesDrawerContext) =>
  drawerLocation === SETTINGS ? tags[event].inSettings : tags[event].inPayroll;

interface Edited {
  deliveryPackage: DeliveryPackage;
  packagesContext: PackagesDrawerContext;
  /** Missing if the default delivery is changed. */
  overrides?: readonly unknown[];
}
/** Dimension 64: the package. 127: whether its default delivery or an override is edited. */
const edited = (
  { deliveryPackage, packagesContext, overrides }: Edited,
  control: string,
  event?: keyof typeof tags,
) => ({
  ...baseline(packagesContext, control),
  '05': event && tagOf(event, packagesContext),
  64: deliveryPackage.deliveryPackageName,
  detail: overrides ? 'EDIT_PACKAGE_TEMPORARY_ADDRESS' : 'EDIT_PACKAGE_DEFAULT_ADDRESS',
});

export const packageAnalytics = analytics(
  {},
  {
    enter(context: PackagesDrawerContext, area: string) {
      const action = 'Sub-Navigation';
      const entry = entries[area];
      if (!entry) return { action, ...baseline(context), '05': '' };
      const { tag, where, leadsTo, control } = entry;
      return {
        action,
        ...baseline(context, control),
        '05': tag,
        label: 'PACKAGE_AND_DELIVERY',
        eventId: tag,
        area,
        where,
        leadsTo,
      };
    },
    load: [{ start: 'Load Packages And Overrides' }, { start: 'Load Packages' }],
    packagesLoaded: { stop: 'Load Packages' },
    overridesLoaded: { stop: 'Load Packages And Overrides' },
    toggle: (
      packagesContext: PackagesDrawerContext,
      deliveryPackage: DeliveryPackage,
      { isOpening, itemCount = 0 }: { isOpening: boolean; itemCount: number | undefined },
    ) => ({
      action: isOpening ? 'View Payroll Package Details' : 'Hide Payroll Package Details',
      label: deliveryPackage.deliveryPackageName,
      ...edited(
        { deliveryPackage, packagesContext },
        isOpening ? 'SHOW_DETAILS' : 'HIDE_DETAILS',
        'details',
      ),
      shown: itemCount,
    }),
    cancel: (about: Edited) => ({
      action: 'EDIT_PACKAGE_CANCEL',
      label: '',
      ...edited(about, 'Cancel', 'cancel'),
    }),
    /** Dimension 35: the number of check dates. 124: the delivery method. */
    save(about: Edited, { dates, method }: DeliveryForm) {
      const { deliveryMethodName, deliveryMethodType } = methodOf(method, about.deliveryPackage);
      const sent = {
        chosen: `${dates.length} Check Dates Overridden`,
        124: `${deliveryMethodName} ${deliveryMethodType}`,
      };
      return [
        { action: 'EDIT_PACKAGE_SAVE', label: '', ...edited(about, 'SAVE'), ...sent },
        { start: 'Save Package' },
      ];
    },
    saved: { stop: 'Save Package' },
    /** Dimension 172: the package. */
    selectAddress: (about: Edited) => ({
      action: 'EDIT_PACKAGE_SELECTIONS',
      label: 'ADDRESS',
      ...edited(about, UNKNOWN),
      option: about.deliveryPackage.deliveryPackageName,
    }),
    selectMethod: (about: Edited, method: string) => ({
      action: 'EDIT_PACKAGE_SELECTIONS',
      label: `DELIVERY_METHOD ${methodOf(method, about.deliveryPackage).deliveryMethodName}`,
      ...edited(about, UNKNOWN),
      option: about.deliveryPackage.deliveryPackageName,
    }),
    addAddress: (about: Edited) => ({
      action: 'ADD_ADDRESS_INITIATE',
      label: about.overrides ? 'ADD_TEMP_ADDRESS' : 'ADD_DEF_ADDRESS',
      ...edited(about, 'ADD_NEW_ADDRESS_LINK', 'addAddress'),
      shown: 'ADD_ADDRESS',
    }),
    cancelAddress: (about: Edited) => ({
      action: 'ADD_ADDRESS_CANCEL',
      label: '',
      ...edited(about, 'Cancel', 'cancelAddress'),
    }),
  },
);
