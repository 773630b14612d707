import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelCard } from '@vandrel/framework/kit/card';
import { Fact, Facts } from '@vandrel/framework/kit/facts';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { useManyPeople, useManyPeopleRun } from './many-people';
import { PeopleNames } from './people-names';
import { ManyPeopleStepFoot } from './step-foot';

const textPrefix = 'vandrel.app.time.many';

/** The step that shows what will be changed, for whom, and who is left out. */
export const ReviewStep = observer(function ReviewStep() {
  const text = useText();
  const { finish } = useManyPeople();
  const { action, details, options, host, people, leftOutPeople } = useManyPeopleRun();
  return (
    <>
      {leftOutPeople.length > 0 && (
        <QelAlert
          status="WARNING"
          header={text(`${textPrefix}.closed`, leftOutPeople.length)}
          text={`${textPrefix}.closed.text`}
          autoId={`${action.testId}.closed`}
        >
          <PeopleNames people={leftOutPeople} />
        </QelAlert>
      )}
      <QelCard className="many-review" autoId={`${action.testId}.review`}>
        <Facts>
          {action.reviewLines(details, options, host).map(([label, value]) => (
            <Fact key={label} label={label}>
              {typeof value === 'string' ? text(value) : value}
            </Fact>
          ))}
          <Fact label={`${textPrefix}.people`}>{people.length}</Fact>
        </Facts>
        {action.Review ? (
          <action.Review details={details} options={options} host={host} people={people} />
        ) : (
          <PeopleNames people={people} />
        )}
      </QelCard>
      <ManyPeopleStepFoot work={finish} text={`${textPrefix}.finish`} />
    </>
  );
});
