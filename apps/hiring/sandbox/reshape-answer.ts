import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';

/** Of a change the service may only say that it is done. Outside pages ask only their own sites. */
export const reshapeHiringAnswer: AnswerReshaper = (answer, address) => {
  if (address.includes(' /sandbox/')) return answer;
  return address.startsWith('PUT ') ? undefined : reshapeByDefault(answer, address);
};
