import type { PlanContacts } from '../src/shared/records';
import type { Employer } from './plans';

/** By the id of the parent company. Companies without a specialist ask in the chat. */
const specialists: Readonly<Record<string, PlanContacts['specialist']>> = {
  A10071: {
    specialistType: '1',
    name: 'Henrike Solberg',
    phoneNumber: '6145550188',
    email: 'henrike.solberg@example.com',
  },
  A10140: { specialistType: '2', phoneNumber: '8005550142', email: 'pooled.plans@example.com' },
};
export const contactsOf = ({ parent }: Employer): PlanContacts => {
  const specialist = specialists[parent.caid];
  return specialist ? { specialist } : {};
};
