import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCard } from '@vandrel/framework/kit/card';
import { QelCardList, QelRow } from '@vandrel/framework/kit/rows';
import { useText } from '@vandrel/framework/locale';
import { scrollerOf } from '@vandrel/framework/scroller';
import { groupBy } from 'es-toolkit';
import { observer } from 'mobx-react-lite';
import { type ReactNode, useLayoutEffect, useRef } from 'react';
import type { ManyPeople } from './many-people';
import { PeopleNames } from './people-names';
import type { ManyPeopleOutcome, ManyPeopleRun } from './run';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.many';

interface ManyPeopleResultProps {
  many: ManyPeople;
  run: ManyPeopleRun;
  outcome: ManyPeopleOutcome;
  children: ReactNode;
}

/** The result: who was changed, who wasn't and why, and a button to retry. */
export const ManyPeopleResult = observer(function ManyPeopleResult({
  many,
  run,
  outcome,
  children,
}: ManyPeopleResultProps) {
  const text = useText<Key>();
  const place = useRef<HTMLDivElement>(null);
  // The pressed button has disappeared. So the focus moves to the top, where the result begins.
  useLayoutEffect(() => {
    scrollerOf(place.current).scrollTo({ top: 0 });
    place.current!.focus({ preventScroll: true });
  }, []);
  const { action } = run;
  const { changedPeople, refusedPeople, leftOutPeople, isEarlier } = outcome;
  const refusedByReason = groupBy(
    refusedPeople,
    ({ reason }) => reason || text(`${textPrefix}.refused.noReason`),
  );
  const id = `${action.testId}.result`;
  return (
    <div ref={place} tabIndex={-1} className="qel-steps" data-vndlautoid={id}>
      {children}
      <QelAlert
        status={changedPeople.length > 0 ? 'SUCCESS' : 'ERROR'}
        text={run.outcomeText}
        autoId={`${id}.summary`}
      />
      {isEarlier && (
        <QelAlert status="WARNING" text={`${textPrefix}.earlier`} autoId={`${id}.earlier`} />
      )}
      {refusedPeople.length > 0 && (
        <QelCard
          header={text(`${textPrefix}.refused`, refusedPeople.length)}
          autoId={`${id}.refused`}
        >
          <QelCardList>
            {Object.entries(refusedByReason).map(([reason, refusedPeople]) => (
              <QelRow key={reason}>
                <div className="many-refused">
                  <strong>{reason}</strong>
                  <PeopleNames people={refusedPeople.map(({ person }) => person)} />
                </div>
              </QelRow>
            ))}
          </QelCardList>
        </QelCard>
      )}
      {leftOutPeople.length > 0 && (
        <QelCard
          header={text(`${textPrefix}.leftOut`, leftOutPeople.length)}
          autoId={`${id}.leftOut`}
        >
          <PeopleNames people={leftOutPeople} />
        </QelCard>
      )}
      {changedPeople.length > 0 && (
        <QelCard
          header={text(`${textPrefix}.changed`, changedPeople.length)}
          autoId={`${id}.changed`}
        >
          <PeopleNames people={changedPeople} />
        </QelCard>
      )}
      <div className="qel-step-foot">
        {run.canTryAgain && (
          <QelButton
            text={text(`${textPrefix}.tryAgain`, refusedPeople.length)}
            autoId={`${id}.tryAgain`}
            onClick={run.tryAgain}
          />
        )}
        <QelButton
          kind="primary"
          text={`${textPrefix}.ready`}
          autoId={`${id}.done`}
          onClick={many.leave}
        />
      </div>
    </div>
  );
});
