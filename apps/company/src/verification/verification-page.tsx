import { QelUnifiedHeader } from '@vandrel/framework/kit/unified-header';
import { useText } from '@vandrel/framework/locale';
import { isStaff } from '@vandrel/framework/runtime-config';
import { useSubappRegistration } from '@vandrel/framework/subapps';
import { OwnLinksList, useOwnLinks } from './own-links';
import { StaffLinks } from './staff-links';
import type { LinkKey } from './texts/en';

/**
 * The page on which users confirm the records that belong to them. Staff see all linked records of
 * a company.
 */
export function VerificationPage() {
  useSubappRegistration();
  return (
    <>
      <QelUnifiedHeader titleKey="companyVerification.title" />
      {isStaff() ? <StaffLinks /> : <Stage />}
    </>
  );
}

function Stage() {
  const text = useText<LinkKey>();
  const links = useOwnLinks('stage');
  return (
    <>
      <p className="company-links-text">{text('companyVerification.text')}</p>
      <OwnLinksList links={links} canChat />
    </>
  );
}
