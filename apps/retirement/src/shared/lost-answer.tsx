import type { RequestPhase } from '@vandrel/framework/idempotent-requests';
import { Failure } from '@vandrel/framework/kit/failure';

interface LostAnswerProps {
  phase: RequestPhase | undefined;
  /** Text keys: one for an unknown result, and one for a request that didn't arrive. */
  unknown: string;
  notArrived: string;
  findOut(): Promise<unknown>;
}

/** Shown if money or a return was sent, but the response was lost. */
export function LostAnswer({ phase, unknown, notArrived, findOut }: LostAnswerProps) {
  if (phase === 'unknown')
    return (
      <Failure
        header={unknown}
        text="retirement.lost.unknown"
        action={{ text: 'retirement.lost.findOut', run: findOut }}
      />
    );
  return (
    phase === 'notArrived' && <Failure header={notArrived} text="retirement.lost.notArrived" />
  );
}
