import './adding.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { EditDrawerFrame } from '@vandrel/framework/kit/edit-drawer-frame';
import { QelCheck } from '@vandrel/framework/kit/field';
import { PersonPicker, type PickedPerson } from '@vandrel/framework/kit/person-picker';
import { translator } from '@vandrel/framework/locale';
import { nameOf, type Person } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { NoAccess } from '../person/no-access';
import { statusText } from '../person/status';
import type { Key } from '../texts/en';
import { AddingController } from './adding-controller';
import { hasLeft } from './namesakes';
import { WorkerFields } from './worker-fields';

const textOf = translator<Key>();

/**
 * The drawer that adds an employee or a contractor to a company, including a person who was hired
 * in the hiring application.
 */
export const AddWorkerDrawer = observer(function AddWorkerDrawer() {
  const controller = useController(() => new AddingController());
  const { edit, choices, knownPerson } = controller;
  const { value, context } = edit;
  const isForbidden = value !== undefined && !choices;
  const isRehire = knownPerson !== undefined && hasLeft(knownPerson);
  return (
    <EditDrawerFrame
      edit={edit}
      title="people.add.open"
      subtitle={value && controller.company.displayName}
      save={isForbidden ? null : 'people.add.save'}
      canSave={!value?.isKnown || knownPerson !== undefined}
    >
      {({ isKnown }) => {
        if (!choices) return <NoAccess />;
        return (
          <div className="people-adding people-fields">
            {controller.applicationId && !knownPerson && (
              <QelAlert
                status="INFORMATION"
                text={isKnown ? 'people.add.whichOne' : 'people.add.hired'}
                args={[nameOf(context!.worker!)]}
              />
            )}
            <ExistingPerson controller={controller} />
            {(!isKnown || isRehire) && <WorkerFields edit={edit} choices={choices} />}
          </div>
        );
      }}
    </EditDrawerFrame>
  );
});

/**
 * Lets the user choose an existing record if the person worked for the company before, or already
 * works there.
 */
const ExistingPerson = observer(function ExistingPerson({
  controller,
}: {
  controller: AddingController;
}) {
  const { edit, knownPerson, workers } = controller;
  const { isKnown } = edit.value!;
  if (workers.length === 0) return null;
  const label: Key = controller.applicationId ? 'people.add.isKnown' : 'people.add.wasHere';
  return (
    <>
      <QelCheck
        {...edit.field('isKnown')}
        label={label}
        onChange={(next) => edit.change({ isKnown: next, weid: '' })}
      />
      {isKnown && !knownPerson && (
        <PersonPicker
          label="people.add.whoIsIt"
          load={async () => workers.map(pickedPersonOf)}
          onChange={({ id }) => controller.choosePerson(id)}
        />
      )}
      {knownPerson && (
        <QelAlert
          status="INFORMATION"
          text={hasLeft(knownPerson) ? 'people.add.rehire' : 'people.add.stays'}
          args={[nameOf(knownPerson.names)]}
        >
          <QelButton
            kind="tertiary"
            size="small"
            text="people.add.another"
            onClick={() => edit.change({ weid: '' })}
          />
        </QelAlert>
      )}
    </>
  );
});

const pickedPersonOf = (person: Person): PickedPerson => {
  const { key, names, worker, photoId } = person;
  const details = [
    worker?.jobTitle,
    hasLeft(person) && textOf(statusText(person) as Key),
    worker?.employeeId,
  ];
  return {
    id: key.weid,
    name: nameOf(names),
    detail: details.filter(Boolean).join(' · '),
    picture: photoId,
  };
};
