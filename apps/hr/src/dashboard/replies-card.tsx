import { QelZrtLazyload } from '@vandrel/framework/kit/zrt-lazyload';
import { findScreen, useManifestUpdates } from '@vandrel/framework/manifests';
import { usePlace } from '@vandrel/framework/place';
import { UserInfoHelper } from '@vandrel/framework/user';

const HR_REPLIES_APPCODE = 'HR_REPLIES';
const component = 'HrRepliesComponent';

/** Shown only to companies whose HR questions are answered by the firm's experts. */
export function HrRepliesCard() {
  const { company } = usePlace();
  useManifestUpdates();
  const hasReplies =
    company &&
    Object.hasOwn(UserInfoHelper.helper.getApplicationsForClient(company), HR_REPLIES_APPCODE);
  if (!hasReplies || !findScreen('components', component)) return null;
  return (
    <QelZrtLazyload
      component={component}
      loadArguments={[{ caid: company.caid, dashboard: 'HR_DASHBOARD' }]}
    />
  );
}
