import { queryOptions } from '@tanstack/react-query';
import type { DataDefinition } from '@vandrel/core/data';
import { data } from '@vandrel/quon/data';

export interface Contact {
  name: string;
  relation: 'partner' | 'parent' | 'friend';
  phone: string;
}
export interface Worker {
  caid: string;
  workerId: string;
}

const contact: DataDefinition = {
  path: '/v1/companies/:caid/workers/:workerId/emergency-contact',
  // The gallery answers its own requests. Leave this line out in a real application.
  adapter: 'gallery',
};

export const contactQuery = (worker: Worker) =>
  queryOptions({
    queryKey: ['emergency-contact', worker],
    queryFn: () => data.rest<Contact>(data.createRequest(contact, { ...worker })),
  });

export const saveContact = (worker: Worker, changed: Contact) =>
  data.rest<Contact>(data.createRequest({ ...contact, method: 'PUT' }, { ...worker }, changed));

export function sendTestMessage(worker: Worker) {
  const message = { ...contact, path: `${contact.path}/test-messages`, method: 'POST' } as const;
  return data.rest<{ time: string }>(data.createRequest(message, { ...worker }));
}
