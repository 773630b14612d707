import type { DeliveryPackage } from '@vandrel/company/records';
import { analytics } from '@vandrel/framework/analytics';
import { GlobalStateService } from '@vandrel/framework/global-state';
import { inject } from '@vandrel/framework/injector';
import { type DeliveryForm, methodOf } from './delivery-form';
import type { PackagesDrawerContext } from './packages-controller';

const SETTINGS = 'Company Settings';
const UNKNOWN = 'Unknown';
/**
 * The names of the area and of the breadcrumb for analytics, by the place where the packages were
 * opened.
 */
const ways: Record<string, readonly [area: string, way: string]> = {
  [SETTINGS]: ['COMPANY_SETTINGS_PAYROLL', 'COMPANY_SETTINGS_BREADCRUMB'],
  PAYROLL_CENTER: ['PAYROLL_CENTER', 'PAYROLL_CENTER_BREADCRUMB'],
  PAY_ENTRY: ['QUICK_PAYROLL', 'QUICK_PAYROLL_BREADCRUMB'],
  REVIEW_AND_SUBMIT: [UNKNOWN, 'REVIEW_AND_SUBMIT_BREADCRUMB'],
  REVIEW_SUBMIT_PAYROLL: ['QUICK_PAYROLL', 'REVIEW_AND_SUBMIT_BREADCRUMB'],
};

const entries: Record<string, readonly [tag: string, place: string, way: string, control: string]> =
  {
    COMPANY_SETTINGS_PAYROLL: [
      'PYQ:4172:20210316',
      SETTINGS,
      'COMPANY_SETTINGS_BREADCRUMB',
      'PACKAGE_AND_DELIVERY',
    ],
    QUICK_PAYROLL: [
      'PYQ:4173:20210413',
      'PAYROLL_ENTRY_MORE_OPTIONS',
      'PAYROLL_ENTRY_MORE_OPTIONS_PKG_DLVRY',
      'PACKAGE_AND_DELIVERY',
    ],
    PAYROLL_CENTER: [
      'PYQ:4174:20210413',
      'PAYROLL_CENTER_LIST_MORE_OPTIONS',
      'PAYROLL_CENTER_LIST_MORE_OPTIONS_PKG_DLVRY',
      'PACKAGE_AND_DELIVERY',
    ],
    PAYROLL_ENTRY: [
      'PYQ:4192:20210413',
      'PAYROLL_ENTRY_REVIEW_PAYROLL',
      'PAYROLL_ENTRY_REVIEW_PAYROLL_PKG_DLVRY',
      'MANAGE_PACKAGE_AND_DELIVERY',
    ],
  };

type Tags = readonly [settings: string, payroll: string];
const tags = {
  details: ['PYQ:4179:20210316', 'PYQ:4187:20210316'],
  cancel: ['PYQ:4176:20210316', 'PYQ:4184:20210316'],
  addAddress: ['PYQ:4180:20210412', 'PYQ:4188:20210412'],
  cancelAddress: ['PYQ:4181:20210412', 'PYQ:4189:20210412'],
} as const satisfies Record<string, Tags>;

/**
 * Dimensions 31 and 32: the place. 117 and 141: the type of client. 170: the control that was used.
 * 177: the number of selected companies.
 */
function baseline(
  { drawerLocation = SETTINGS, clientType = UNKNOWN }: PackagesDrawerContext,
  control = '',
) {
  const [area, way] = ways[drawerLocation] ?? [UNKNOWN, UNKNOWN];
  // If a link opens the packages, the portal's state isn't final yet.
  const { clients, clientAccessData } = inject(GlobalStateService).getComingState();
  return {
    category: drawerLocation === SETTINGS ? 'Company' : 'Payroll',
    area,
    where: way,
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
const tagOf = (
  [inSettings, inPayroll]: Tags,
  { drawerLocation = SETTINGS }: PackagesDrawerContext,
) => (drawerLocation === SETTINGS ? inSettings : inPayroll);

interface Edited {
  deliveryPackage: DeliveryPackage;
  packagesContext: PackagesDrawerContext;
  /** Missing if the default delivery is changed. */
  overrides?: readonly unknown[];
}
/** Dimension 64: the package. 127: whether its default delivery or an exception is edited. */
const edited = (
  { deliveryPackage, packagesContext, overrides }: Edited,
  control: string,
  which?: keyof typeof tags,
) => ({
  ...baseline(packagesContext, control),
  '05': which && tagOf(tags[which], packagesContext),
  64: deliveryPackage.deliveryPackageName,
  detail: overrides ? 'EDIT_PACKAGE_TEMPORARY_ADDRESS' : 'EDIT_PACKAGE_DEFAULT_ADDRESS',
});

export const packageAnalytics = analytics(
  {},
  {
    enter(context: PackagesDrawerContext, area: string) {
      const [tag = '', place, way, control] = entries[area] ?? [];
      const from = place && {
        label: 'PACKAGE_AND_DELIVERY',
        eventId: tag,
        area,
        where: place,
        leadsTo: way,
      };
      return { action: 'Sub-Navigation', ...baseline(context, control), '05': tag, ...from };
    },
    load: (hasOverrides: boolean) => ({
      start: hasOverrides ? 'Load Packages And Overrides' : 'Load Packages',
    }),
    loaded: (hasOverrides: boolean) => ({
      stop: hasOverrides ? 'Load Packages And Overrides' : 'Load Packages',
    }),
    toggle: (
      packagesContext: PackagesDrawerContext,
      deliveryPackage: DeliveryPackage,
      shows: boolean,
      count = 0,
    ) => ({
      action: shows ? 'View Payroll Package Details' : 'Hide Payroll Package Details',
      label: deliveryPackage.deliveryPackageName,
      ...edited(
        { deliveryPackage, packagesContext },
        shows ? 'SHOW_DETAILS' : 'HIDE_DETAILS',
        'details',
      ),
      shown: count,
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
    select: (about: Edited, what: 'ADDRESS' | 'DELIVERY_METHOD', method = '') => ({
      action: 'EDIT_PACKAGE_SELECTIONS',
      label:
        `${what} ${method && methodOf(method, about.deliveryPackage).deliveryMethodName}`.trim(),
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
