import { useController } from '@vandrel/framework/controller';
import { EditDrawer } from '@vandrel/framework/edit-drawer';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { EditFrame } from '@vandrel/framework/kit/edit-frame';
import { useText } from '@vandrel/framework/locale';
import type { Place } from '@vandrel/framework/place';
import { type AddingChoices, addingChoices } from '@vandrel/people/adding';
import { observer } from 'mobx-react-lite';
import type { WorkerEntry } from './import-workers-drawer';
import { WorkerFields } from './worker-fields';
import { formOf, type WorkerForm, workerOf } from './worker-form';

export interface WorkerEntryContext {
  entry: WorkerEntry;
  caid: string;
}

class EntryController {
  choices!: AddingChoices;
  readonly edit = new EditDrawer<WorkerForm, WorkerEntryContext>({
    open: async ({ entry, caid }) => {
      this.choices = await addingChoices(caid);
      return formOf(entry.value);
    },
    save: (form, { entry }) => entry.change({ ...entry.value, worker: workerOf(form), faults: [] }),
  });
  connect(place: Place) {
    return this.edit.connect(place);
  }
}

/** One person out of a file, who is added with the others. */
export const ImportedWorkerDrawer = observer(function ImportedWorkerDrawer() {
  const text = useText();
  const controller = useController(() => new EntryController());
  const { edit } = controller;
  const { entry } = edit.context ?? {};
  return (
    <EditFrame edit={edit} title={text('qel.core.import.correct', entry?.value.line)} save="qel.core.import.take">
      {() => (
        <div className="people-adding">
          {entry?.faults.map(({ text: fault, args }) => (
            <QelAlert key={fault} status="ERROR" text={fault} args={args} />
          ))}
          <WorkerFields edit={edit} choices={controller.choices} />
        </div>
      )}
    </EditFrame>
  );
});
