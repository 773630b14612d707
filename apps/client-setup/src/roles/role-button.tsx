import { openDialog } from '@vandrel/framework/dialogs';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useCompany, usePlace } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { ReactNode } from 'react';
import { administratorsAppId } from '../open';
import { RoleDialog } from './role-dialog';
import { canInvite, ownRoleIdsAt } from './roles';

/**
 * A button that explains to a client's user what their role in the set-up is. Staff don't see it.
 */
export function RoleButton({ autoId = 'vandrel.cso.questions.role' }: { autoId?: string }) {
  const company = useCompany();
  const explain = () => void openDialog(RoleDialog, ownRoleIdsAt(company), { showClose: true });
  return (
    !isStaff() && (
      <QelButton icon="search_people" text="setup.role" onClick={explain} autoId={autoId} />
    )
  );
}

/**
 * A button to invite administrators. Users who can't invite anyone see the `fallback` instead, and
 * staff see nothing.
 */
export function InviteButton({
  fallback,
  autoId = 'vandrel.cso.addAdminButton',
}: {
  fallback?: ReactNode;
  autoId?: string;
}) {
  const { company } = usePlace();
  if (!company || isStaff()) return null;
  if (!canInvite(company)) return fallback;
  return (
    <QelButton
      icon="search_people"
      text="setup.invite"
      onClick={() => openApp(administratorsAppId)}
      autoId={autoId}
    />
  );
}
