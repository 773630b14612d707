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
  const { edit, choices } = controller;
  const { value, context } = edit;
  const isClosed = value !== undefined && !choices;
  return (
    <EditDrawerFrame
      edit={edit}
      title="people.add.open"
      subtitle={value && controller.company.displayName}
      save={isClosed ? null : 'people.add.save'}
      canSave={!value?.isKnown || controller.knownPerson !== undefined}
    >
      {({ isKnown }) =>
        choices ? (
          <div className="people-adding people-fields">
            {controller.applicationId && !controller.knownPerson && (
              <QelAlert
                status="INFORMATION"
                text={isKnown ? 'people.add.whichOne' : 'people.add.hired'}
                args={[nameOf(context!.worker!)]}
              />
            )}
            <Known controller={controller} />
            {(!isKnown || (controller.knownPerson && hasLeft(controller.knownPerson))) && (
              <WorkerFields edit={edit} choices={choices} />
            )}
          </div>
        ) : (
          <NoAccess />
        )
      }
    </EditDrawerFrame>
  );
});

/**
 * Lets the user choose an existing record if the person worked for the company before, or already
 * works there.
 */
const Known = observer(function Known({ controller }: { controller: AddingController }) {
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
          load={async () => workers.map(picked)}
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

const picked = (person: Person): PickedPerson => {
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
