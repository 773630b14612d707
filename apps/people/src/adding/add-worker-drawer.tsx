import './adding.css';
import { useController } from '@vandrel/framework/controller';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { useText } from '@vandrel/framework/locale';
import { nameOf } from '@vandrel/people/person';
import { observer } from 'mobx-react-lite';
import { Closed } from '../person/closed';
import type { Key } from '../texts/en';
import { AddingController } from './adding-controller';
import { WorkerFields } from './worker-fields';

/** Adds an employee or a contractor to the people of a company, also one who was hired out of an application. */
export const AddWorkerDrawer = observer(function AddWorkerDrawer() {
  const text = useText<Key>();
  const controller = useController(() => new AddingController());
  const { edit, choices } = controller;
  const { value, context } = edit;
  const isClosed = value !== undefined && !choices;
  return (
    <EditFrame
      edit={edit}
      title={text('people.add.open')}
      subtitle={value && controller.company.displayName}
      save={isClosed ? null : ('people.add.save' satisfies Key)}
    >
      {() =>
        choices ? (
          <div className="people-adding people-fields">
            {context?.worker?.applicationId && <QelAlert status="INFORMATION" text="people.add.hired" args={[nameOf(context.worker)]} />}
            <WorkerFields edit={edit} choices={choices} />
          </div>
        ) : (
          <Closed />
        )
      }
    </EditFrame>
  );
});
