import { DrawerManager, type OpenDrawer } from '@vandrel/framework/drawers';
import { tellChange } from '@vandrel/framework/eventing';
import { inject } from '@vandrel/framework/injector';
import { ADD_WORKER_DRAWER, type AddWorkerContext, addTypes } from '@vandrel/people/adding';
import { CANDIDATES } from '../client';
import type { Subject } from '../opened/subject';
import type { Candidate, HireOptions } from '../records';
import { hireEvents } from './hire-events';

/**
 * Who is hired stands among nobody's people yet: this leads to where they are added to those of the company that has hired them. It takes
 * the place of `instead`, if that is given.
 */
export async function openAdding(
  { applicant, applicationId, jobPostTitle }: Candidate,
  subject: Subject,
  company: HireOptions['companies'][number],
  hireType?: string,
  instead?: OpenDrawer,
): Promise<void> {
  const { firstName, lastName, email, phone, address } = applicant;
  const context: AddWorkerContext = {
    ssoCaid: company.caid,
    clientId: company.clientId,
    addType: Object.values(addTypes).find((one) => one === hireType),
    worker: { firstName, lastName, email, phone, address, jobTitle: jobPostTitle, applicationId },
    // The candidate shows that it is done.
    onAdded: () => tellChange(CANDIDATES),
  };
  hireEvents.addPerson(subject);
  const drawers = inject(DrawerManager);
  const target = instead?.target ?? drawers.getCurrentDrawerDirectiveId() ?? 'appDrawer';
  await drawers[instead ? 'popPushDrawer' : 'pushDrawer'](ADD_WORKER_DRAWER, target, { incomingDrawerContext: context });
  hireEvents.openPeople(subject);
}
