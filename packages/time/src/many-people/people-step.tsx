import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelList } from '@vandrel/framework/kit/list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useRef } from 'react';
import { useManyPeopleRun } from './many-people';
import { PeopleNames } from './people-names';
import { ManyPeopleStepFoot } from './step-foot';
import type { Key } from './texts/en';

const textPrefix = 'vandrel.app.time.many.people';

export const PeopleStep = observer(function PeopleStep() {
  const text = useText<Key>();
  const run = useManyPeopleRun();
  const list = useController(() => run.list);
  const { droppedOut } = run;
  const { testId, hint } = run.action;
  const place = useRef<HTMLDivElement>(null);
  const skipList = () => {
    const lastButton = place.current!.querySelector<HTMLElement>('.qel-step-foot > :last-child');
    lastButton!.focus();
  };
  return (
    <div ref={place} className="many-people">
      {/* Each of hundreds of people has a place in the order of the Tab key. */}
      <div className="many-skip">
        <QelButton text={`${textPrefix}.skip`} onClick={skipList} />
      </div>
      {hint && (
        <QelAlert
          status="INFORMATION"
          {...hint(run.details, run.options)}
          autoId={`${testId}.people.hint`}
        />
      )}
      {droppedOut.length > 0 && (
        <QelAlert
          status="WARNING"
          header={text(`${textPrefix}.droppedOut`, droppedOut.length)}
          autoId={`${testId}.people.droppedOut`}
        >
          <PeopleNames people={droppedOut} />
        </QelAlert>
      )}
      <QelList
        list={list}
        label={`${textPrefix}.list`}
        onOpen={(person) => list.tick([person], !list.isTicked(person))}
        empty={<QelEmptyStateMessage title={`${textPrefix}.empty`} />}
        autoId={`${testId}.people`}
      />
      <ManyPeopleStepFoot work={run.mustHaveChosenPeople} />
    </div>
  );
});
