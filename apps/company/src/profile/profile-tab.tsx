import { isAppAvailable } from '@vandrel/framework/global-state';
import './profile.css';
import { settingsRights } from '@vandrel/company/codes';
import { companyProfile, PROFILE_CHANGED } from '@vandrel/company/profile';
import { useController } from '@vandrel/framework/controller';
import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { loadOnce } from '@vandrel/framework/load';
import { useCompany } from '@vandrel/framework/place';
import { useRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { observer } from 'mobx-react-lite';
import { ClientInfo } from './client-info';
import { openEdit } from './edit-page-controller';
import { ProfileTabContentsReadOnly } from './profile-contents';

async function profileOf({ caid }: ClientSelectionItem) {
  const [profile, legalAddress] = await Promise.all([
    companyProfile.demographics({ caid }),
    companyProfile.legalAddress({ caid }),
  ]);
  return { profile, legalAddress };
}

/** The tab with the company's profile. Staff also see the firm's own record of the client. */
export const ProfileTab = observer(function ProfileTab() {
  const company = useCompany();
  const { isEnabled } = useRights(settingsRights).profile;
  const { load } = useController(() => loadOnce(profileOf, { follows: PROFILE_CHANGED }));
  return (
    <div className="company-profile-tab">
      <QelLoad load={load} skeleton={<QelSkeleton className="zrt-container" rows={6} />}>
        {(loaded) => (
          <ProfileTabContentsReadOnly
            {...loaded}
            caid={company.caid}
            isOpen={isEnabled}
            onOpen={
              isEnabled && isAppAvailable('CompanyProfileEdit')
                ? () => openEdit('CompanyProfileEdit')
                : undefined
            }
          />
        )}
      </QelLoad>
      {isStaff() && <ClientInfo canEdit={isEnabled} />}
    </div>
  );
});
