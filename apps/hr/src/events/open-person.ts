import type { ClientSelectionItem } from '@vandrel/framework/global-state';
import { useRights } from '@vandrel/framework/rights';
import { isStaff } from '@vandrel/framework/runtime-config';
import { peopleAdministrationRight } from '@vandrel/people/codes';
import { canOpenPerson, openPerson, type PersonView } from '@vandrel/people/drawers';
import type { PersonEvent } from '../data/records';

export function useMayOpenPeople(): boolean {
  const { people } = useRights({ people: peopleAdministrationRight });
  return canOpenPerson() && (people.visible || isStaff());
}

/** Opens the record of an employee. Does nothing if they aren't in the company's payroll. */
export function openPersonOf(
  { workerId, worker }: PersonEvent,
  { caid, displayId }: ClientSelectionItem,
  view: PersonView,
): void {
  if (workerId === undefined || workerId === null || !worker) return;
  const { workerEnterpriseId: weid, user } = worker;
  if (!weid) return;
  void openPerson(
    { ssoCaid: caid, clientId: displayId, weid, workerId: `${workerId}`, ssoGuid: user?.userId },
    view,
  );
}
