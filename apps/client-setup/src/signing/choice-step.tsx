import './signing.css';
import { useController } from '@vandrel/framework/controller';
import { EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { useState } from 'react';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { documentTypes } from './codes';
import { nameOf } from './document-name';
import { isAgreement, isSelected, type Kind, kindOf, standingOf, unchosenKinds } from './envelopes';
import { agreedToLater } from './missing';
import { type DocumentTask, signingService } from './signing-service';
import type { Key } from './texts/en';

/** Which documents the company wants to have signed now. */
export function ChoiceStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => signingService.documents({ caid: company.caid, onlySelected: false })));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton />}>
      {(tasks) => (tasks.length === 0 ? <NoDocuments /> : <Choice tasks={tasks} />)}
    </QelLoad>
  );
}

/** Whoever went on would have left out what is still to come. */
const NoDocuments = () => (
  <>
    <QelEmptyStateMessage icon="ico_document_list" title="setup.documents.none" description="setup.documents.none.text" />
    <StepFoot disabled />
  </>
);

function Choice({ tasks }: { tasks: readonly DocumentTask[] }) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  // A second press goes on from what has been saved, and asks nothing again.
  const [agreed] = useState(() => new Set<string>());
  const isMade = tasks.every((task) => !isSelected(task) || standingOf(task, undefined) !== 'unmade');
  const edit = useController(
    () =>
      new EditForm<{ taskIds: readonly string[] }>({
        start: { taskIds: tasks.filter((task) => isSelected(task) || !isCompleted).map(({ id }) => id) },
        isStored: isCompleted && isMade,
        about: company.name,
        save: async ({ taskIds }) => {
          const missing = unchosenKinds(tasks, taskIds);
          if (Object.values(missing).some(Boolean) && !agreed.has(`${taskIds}`)) {
            if (!(await agreedToLater('unchosen', missing))) throw new UserCancellationError('More documents may be chosen.');
            agreed.add(`${taskIds}`);
          }
          await signingService.select({ caid: company.caid }, { taskIds });
          await signingService.update({ caid: company.caid });
        },
      }),
  );
  return (
    <TaskForm edit={edit}>
      {({ taskIds }) => (
        <StepCard header={text('setup.documents.choose')} description={text('setup.documents.choose.text')}>
          {(Object.keys(documentTypes) as Kind[]).map((kind) => {
            const some = tasks.filter((task) => kindOf(task) === kind);
            return (
              some.length > 0 && (
                <fieldset key={kind} className="setup-documents">
                  <legend>{text(`setup.documents.kind.${kind}`)}</legend>
                  {some.map((task) => (
                    <QelCheck
                      key={task.id}
                      name={task.id}
                      label={nameOf(task)}
                      value={taskIds.includes(task.id)}
                      // What is signed stays so.
                      disabled={isAgreement(task) || standingOf(task, undefined) === 'signed'}
                      autoId={`vandrel.cso.productdoc.selectionRow.${task.details?.documentTaskDetails?.envelopeId ?? task.id}`}
                      onChange={(isIn) => edit.change({ taskIds: isIn ? [...taskIds, task.id] : taskIds.filter((id) => id !== task.id) })}
                    />
                  ))}
                </fieldset>
              )
            );
          })}
        </StepCard>
      )}
    </TaskForm>
  );
}
