import { recordsIn } from '@vandrel/payroll/service';
import { signInToSandbox } from '@vandrel/sandbox/for-tests';

/** Signs somebody in. `alter` gets plain records, in whatever form payroll has answered. */
export function signInToPayroll(...who: Parameters<typeof signInToSandbox>): ReturnType<typeof signInToSandbox> {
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
