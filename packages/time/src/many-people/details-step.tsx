import { EditFields } from '@vandrel/framework/kit/edit-fields';
import { observer } from 'mobx-react-lite';
import { useManyPeople, useManyPeopleRun } from './many-people';
import { ManyPeopleStepFoot } from './step-foot';

/** The step with the fields of the action. If it is the last step, its button sends the request. */
export const DetailsStep = observer(function DetailsStep() {
  const { finish, steps } = useManyPeople();
  const { edit, options, host, action, accept } = useManyPeopleRun();
  const isLast = action.way.at(-1) === 'details';
  return (
    <EditFields edit={edit} save={null} autoId={`${action.testId}.details`}>
      {(details) => (
        <>
          <div className="many-fields" inert={steps.isBusy}>
            <action.Fields edit={edit} details={details} options={options} host={host} />
          </div>
          <ManyPeopleStepFoot
            work={isLast ? finish : async () => accept()}
            text={isLast ? 'vandrel.app.time.many.finish' : undefined}
          />
        </>
      )}
    </EditFields>
  );
});
