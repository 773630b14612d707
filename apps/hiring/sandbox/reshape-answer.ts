import { type AnswerReshaper, reshapeByDefault } from '@vandrel/sandbox/other-forms';

/**
 * Another form in which the service may answer. The response to a change may have no body. The
 * pages of other companies always get the same form.
 */
export const reshapeHiringAnswer: AnswerReshaper = (answer, address) => {
  if (address.includes(' /sandbox/')) return answer;
  return address.startsWith('PUT ') ? undefined : reshapeByDefault(answer, address);
};
