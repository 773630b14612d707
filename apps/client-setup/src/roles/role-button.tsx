import { openDialog } from '@vandrel/framework/dialogs';
import { openApp } from '@vandrel/framework/global-state';
import { QelButton } from '@vandrel/framework/kit/button';
import { useCompany, usePlace } from '@vandrel/framework/place';
import { isStaff } from '@vandrel/framework/runtime-config';
import type { ReactNode } from 'react';
import { administrators } from '../open';
import { RoleDialog } from './role-dialog';
import { mayInvite, rolesOf } from './roles';

/** Tells a client’s user what they are there for. */
export function RoleButton({ autoId = 'vandrel.cso.questions.role' }: { autoId?: string }) {
  const company = useCompany();
  const explain = () => void openDialog(RoleDialog, rolesOf(company), { showClose: true });
  return !isStaff() && <QelButton icon="search_people" text="setup.role" onClick={explain} autoId={autoId} />;
}

/** For a client’s user who may; all others get what stands there `otherwise`. */
export function InviteButton({ otherwise, autoId = 'vandrel.cso.addAdminButton' }: { otherwise?: ReactNode; autoId?: string }) {
  const { company } = usePlace();
  if (!company || isStaff()) return null;
  if (!mayInvite(company)) return otherwise;
  return <QelButton icon="search_people" text="setup.invite" onClick={() => openApp(administrators)} autoId={autoId} />;
}
