import { DeviceProfile } from '@vandrel/framework/device';
import { ClientEntitlementsService } from '@vandrel/framework/entitlements';
import { inject } from '@vandrel/framework/injector';
import { htmlregistry } from '@vandrel/framework/page';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { UserInfoHelper } from '@vandrel/framework/user';

type AccountType = 'EMPLOYEE' | 'NONEMPLOYEE' | 'ADMIN';

/** A link to another site, and the conditions under which it is shown. */
export interface LeftNavLink {
  id: string;
  name: string;
  url: string;
  type: 'link';
  /** True if only administrators see the link, and not in employee mode. */
  admin: boolean;
  availableOnNativeIOS: boolean;
  availableOnNativeAndroid: boolean;
  accountType: readonly AccountType[];
  /**
   * The company must use at least one of these products. If the list is empty, there is no
   * condition.
   */
  showProducts: readonly string[];
  donotShowProducts: readonly string[];
  /** The company must have all of these applications. */
  showAppIds?: readonly string[];
  isLinkDisabled: boolean;
  showInternally: boolean;
  groupCode?: number;
}

/** The id that is used for staff without a selected client. They work for the firm itself. */
const internalDisplayId = 'INTERNAL';

/** The permission for this component also allows access to the HR library. */
const userAccessComponent = '00K2YZNBHR0OVC18LK0J';

export class LinkIconService {
  static readonly registeredName = 'LinkIconService';
  private readonly entitlements = inject(ClientEntitlementsService);

  getLinks(
    isAdmin: boolean,
    displayId: string,
    caid: string | undefined,
    helper: UserInfoHelper,
  ): LeftNavLink[] {
    if (caid === undefined) return [];
    const link = this.buildHRLibraryLink(helper, displayId, caid, isStaff());
    const isOffered =
      link !== undefined &&
      link.admin === isAdmin &&
      isForDevice(link) &&
      isForUser(link, helper) &&
      isForCompany(link, displayId, helper) &&
      this.entitlements.getFormSecurity(caid).getCompPerms(userAccessComponent).visible;
    return isOffered ? [link] : [];
  }

  /** Returns undefined if this installation has no URL for the HR library. */
  buildHRLibraryLink(
    helper: UserInfoHelper,
    displayId: string,
    caid: string,
    isInternal: boolean,
  ): LeftNavLink | undefined {
    const isSixFifty = helper
      .getClientPlatformGroupConfigurationsForDisplayId(displayId)
      .includes('AM_SIXFIFTY_RESEARCH');
    const baseAddress =
      htmlregistry.paths[isSixFifty ? 'vandrel.app.sixFifty' : 'vandrel.app.mineral'];
    if (!baseAddress) return undefined;
    const variant = isSixFifty
      ? {
          name: 'Online HR Library SixFifty',
          url: `${baseAddress}?companyId=${encodeURIComponent(caid)}&action=research`,
          showProducts: [],
          showAppIds: ['HR_CTR_HTML'],
        }
      : {
          name: 'Online HR Library Mineral',
          url: `${baseAddress}${encodeURIComponent(displayId)}`,
          showProducts: ['HBE', 'HRE', 'KDSPR', 'PP_PR', 'HRPP'],
        };
    return {
      id: 'LINK_OHRL',
      type: 'link',
      admin: true,
      availableOnNativeIOS: false,
      availableOnNativeAndroid: false,
      accountType: ['EMPLOYEE', 'NONEMPLOYEE', 'ADMIN'],
      donotShowProducts: ['ONBOARDING'],
      ...variant,
      name: isInternal ? variant.name : 'Online HR Library',
      isLinkDisabled: isInternal,
      showInternally: this.handleHRLibraryInteralUser(helper, displayId),
    };
  }

  handleHRLibraryInteralUser(helper: UserInfoHelper, displayId: string): boolean {
    return (
      displayId !== internalDisplayId &&
      helper.clientHasProduct(displayId, ['HBE', 'KDSPR', 'PP_PR'])
    );
  }
}

const isForDevice = (link: LeftNavLink) =>
  !DeviceProfile.isNative ||
  (DeviceProfile.isIPhone ? link.availableOnNativeIOS : link.availableOnNativeAndroid);

const isForUser = (link: LeftNavLink, helper: UserInfoHelper) =>
  isStaff()
    ? link.showInternally
    : link.accountType.some((type) => type === helper.getUserInfo().accountType);

const isForCompany = (
  { showProducts, donotShowProducts, showAppIds = [] }: LeftNavLink,
  displayId: string,
  helper: UserInfoHelper,
) => {
  const company = helper.getClientByDisplayId(displayId);
  return (
    (showProducts.length === 0 || helper.clientHasProduct(displayId, showProducts)) &&
    !helper.clientHasProduct(displayId, donotShowProducts) &&
    (showAppIds.length === 0 ||
      (company !== undefined &&
        showAppIds.every((id) => Object.hasOwn(helper.getApplicationsForClient(company), id))))
  );
};
