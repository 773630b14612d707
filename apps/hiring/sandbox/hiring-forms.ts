import { type OtherForm, usualForms } from '@vandrel/sandbox/other-forms';

/** With which our services know what was sent twice, and what somebody else has changed meanwhile. */
export const onlyOurs = ['requestId', 'version'] as const;

/** Of a change the service may only say that it is done. Outside pages ask only their own sites. */
export const hiringForms: OtherForm = (answer, address) => {
  if (address.includes(' /sandbox/')) return answer;
  return address.startsWith('PUT ') ? undefined : usualForms(answer, address);
};
