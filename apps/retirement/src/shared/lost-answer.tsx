import type { RequestPhase } from '@vandrel/framework/idempotent-requests';
import { Failure } from '@vandrel/framework/kit/failure';

interface LostAnswerProps {
  phase: RequestPhase | undefined;
  /** That nobody knows what has become of it, and that it hasn’t arrived: keys. */
  unknown: string;
  notArrived: string;
  findOut(): Promise<unknown>;
}

/** Money or a return was sent, and no answer came. */
export function LostAnswer({ phase, unknown, notArrived, findOut }: LostAnswerProps) {
  if (phase === 'unknown')
    return <Failure header={unknown} text="retirement.lost.unknown" action={{ text: 'retirement.lost.findOut', run: findOut }} />;
  return phase === 'notArrived' && <Failure header={notArrived} text="retirement.lost.notArrived" />;
}
