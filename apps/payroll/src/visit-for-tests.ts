import { recordsIn } from '@vandrel/payroll/service';
import { signIn } from '@vandrel/sandbox/for-tests';

/** Signs somebody in. `alter` gets plain records, in whatever form payroll has answered. */
export function visit(...who: Parameters<typeof signIn>): ReturnType<typeof signIn> {
  const visitor = signIn(...who);
  return {
    ...visitor,
    alter: (address, change) =>
      visitor.alter(address, (answer) => {
        if ('data' in answer) answer.data = recordsIn(answer.data);
        change(answer);
      }),
  };
}
