import { recordsIn } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';

/**
 * Signs a user in. `alter` receives plain records, whichever format the sample service uses for its
 * responses.
 */
export function signInToPayroll(
  ...who: Parameters<typeof signInToSandbox>
): ReturnType<typeof signInToSandbox> {
  const visitor = signInToSandbox(...who);
  return {
    ...visitor,
    alter: (address, change) =>
      visitor.alter(address, (answer) => {
        if ('data' in answer) answer.data = recordsIn(answer.data);
        change(answer);
      }),
  };
}
