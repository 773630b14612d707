import { securityRoles } from '@vandrel/company/codes';
import { companyIdPattern } from '@vandrel/company/user-access';
import { useController } from '@vandrel/framework/controller';
import { logAndSwallow } from '@vandrel/framework/errors';
import { FormManager } from '@vandrel/framework/forms';
import { inject } from '@vandrel/framework/injector';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelField } from '@vandrel/framework/kit/field';
import { reloadPage } from '@vandrel/framework/open-outside';
import { observer } from 'mobx-react-lite';
import type { ApprovalKey } from '../texts/en';
import { AccessController } from './access-controller';

const roles = Object.values(securityRoles).map(
  (role) =>
    [role, `qel.landing.companyLinkRequestDrawer.role.${role}` satisfies ApprovalKey] as const,
);

export const AccessDrawer = observer(function AccessDrawer() {
  const access = useController(() => new AccessController());
  const { edit, alert, faultText, canStaffApprove } = access;
  const reload = () => {
    // The request has to be sent from the reloaded page, so the reload doesn't ask about unsaved
    // changes.
    inject(FormManager).setPristine(edit.formId);
    void reloadPage().catch(logAndSwallow('The user stays.'));
  };
  return (
    <EditDrawerFrame
      edit={edit}
      title="qel.landing.companyLinkRequestDrawer.title"
      subtitle="qel.landing.companyLinkRequestDrawer.text"
      save="qel.landing.companyLinkRequestDrawer.send"
    >
      {() => (
        <>
          {alert && (
            <QelAlert {...alert}>
              {access.isMerged && (
                <QelButton
                  kind="tertiary"
                  size="small"
                  text="qel.landing.companyLinkRequestDrawer.reloadLinkText"
                  onClick={reload}
                />
              )}
            </QelAlert>
          )}
          <QelField
            {...edit.field('companyId')}
            label="qel.landing.companyLinkRequestDrawer.companyId"
            required
            error={faultText ?? 'qel.landing.companyLinkRequestDrawer.companyIdValidation'}
          >
            {(control) => (
              <input
                {...control}
                inputMode="numeric"
                pattern={companyIdPattern}
                onBlur={() => void access.leaveCompanyId()}
              />
            )}
          </QelField>
          {canStaffApprove !== undefined && (
            <OnBehalf access={access} canStaffApprove={canStaffApprove} />
          )}
          <QelField
            {...edit.field('message')}
            label="qel.landing.companyLinkRequestDrawer.message"
            rows={3}
          />
        </>
      )}
    </EditDrawerFrame>
  );
});

/** The fields in which staff enter who has asked them for access. */
const OnBehalf = observer(function OnBehalf({
  access,
  canStaffApprove,
}: {
  access: AccessController;
  canStaffApprove: boolean;
}) {
  const { edit } = access;
  return (
    <>
      <QelAlert
        status="INFORMATION"
        text={
          canStaffApprove
            ? 'qel.landing.companyLinkRequestDrawer.staffDecide'
            : 'qel.landing.companyLinkRequestDrawer.clientDecides'
        }
      />
      <QelField
        {...edit.field('role')}
        label="qel.landing.companyLinkRequestDrawer.role"
        required
        error="qel.landing.companyLinkRequestDrawer.roleMissing"
        empty="qel.landing.companyLinkRequestDrawer.chooseRole"
        options={roles}
      />
      <QelField
        {...edit.field('contact')}
        label="qel.landing.companyLinkRequestDrawer.contact"
        required
        error="qel.landing.companyLinkRequestDrawer.contactMissing"
      />
      <QelField {...edit.field('file')} label="qel.landing.companyLinkRequestDrawer.file" />
    </>
  );
});
