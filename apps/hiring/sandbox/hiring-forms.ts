import { type OtherForm, usualForms } from '@vandrel/sandbox/other-forms';

/** Of a change the service may only say that it is done. Outside pages ask only their own sites. */
export const hiringForms: OtherForm = (answer, address) => {
  if (address.includes(' /sandbox/')) return answer;
  return address.startsWith('PUT ') ? undefined : usualForms(answer, address);
};
