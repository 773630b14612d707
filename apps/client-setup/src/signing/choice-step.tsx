import './signing-controller.css';
import { useController } from '@vandrel/framework/controller';
import { type EditedField, EditForm } from '@vandrel/framework/edit-form';
import { UserCancellationError } from '@vandrel/framework/errors';
import { QelEmptyStateMessage } from '@vandrel/framework/kit/empty-state-message';
import { QelCheck } from '@vandrel/framework/kit/field';
import { QelLoad } from '@vandrel/framework/kit/load';
import { QelSkeleton } from '@vandrel/framework/kit/skeleton';
import { QelStatusIndicator } from '@vandrel/framework/kit/status-indicator';
import { StepFoot } from '@vandrel/framework/kit/steps';
import { loadOnce } from '@vandrel/framework/load';
import { useText } from '@vandrel/framework/locale';
import { isEqual } from 'es-toolkit';
import { useState } from 'react';
import { TaskForm, useTask } from '../frame/task';
import { StepCard } from '../steps/step-card';
import { documentTypePrefixes } from './codes';
import { documentNameOf } from './document-name';
import {
  type DocumentKind,
  isAgreement,
  isSelected,
  kindOf,
  signingStatusOf,
  unchosenByKind,
} from './envelopes';
import { agreedToPostponeDocuments } from './missing';
import { type DocumentTask, signingService } from './signing-service';
import type { Key } from './texts/en';

/** The last entry stands for all documents of unknown kinds. */
const kinds = [...(Object.keys(documentTypePrefixes) as DocumentKind[]), undefined];

const loadDocuments = (caid: string) => signingService.documents({ caid, onlySelected: false });

/** The task in which a company chooses the documents that it wants to sign now. */
export function ChoiceStep() {
  const { company } = useTask();
  const { load } = useController(() => loadOnce(() => loadDocuments(company.caid)));
  return (
    <QelLoad load={load} skeleton={<QelSkeleton />}>
      {(tasks) => (tasks.length === 0 ? <NoDocuments /> : <Choice tasks={tasks} />)}
    </QelLoad>
  );
}

/** There is no button to go on, because documents may still be added. */
const NoDocuments = () => (
  <>
    <QelEmptyStateMessage
      icon="ico_document_list"
      title="setup.documents.none"
      description="setup.documents.none.text"
    />
    <StepFoot disabled />
  </>
);

const selectedIdsIn = (tasks: readonly DocumentTask[]) =>
  tasks.filter(isSelected).map(({ id }) => id);
/**
 * Returns which documents are selected, by the ids of their tasks. All are selected until the
 * client has made a choice.
 */
const choiceIn = (
  tasks: readonly DocumentTask[],
  { hasChosen }: { hasChosen: boolean },
): Record<string, boolean> =>
  Object.fromEntries(tasks.map((task) => [task.id, isSelected(task) || !hasChosen]));

function Choice({ tasks }: { tasks: readonly DocumentTask[] }) {
  const text = useText<Key>();
  const { company, isCompleted } = useTask();
  // The choices that the user has already confirmed. A second try doesn't ask about them again.
  const [confirmedChoices] = useState(() => new Set<string>());
  const areEnvelopesMade = tasks.every(
    (task) => !isSelected(task) || signingStatusOf(task) !== 'unmade',
  );
  const edit = useController(
    () =>
      new EditForm<Record<string, boolean>>({
        start: choiceIn(tasks, { hasChosen: isCompleted }),
        loadCurrent: async () => {
          const currentTasks = await loadDocuments(company.caid);
          // A colleague may have made the choice in the meantime.
          const isChanged = !isEqual(selectedIdsIn(currentTasks), selectedIdsIn(tasks));
          return choiceIn(currentTasks, { hasChosen: isCompleted || isChanged });
        },
        isStored: isCompleted && areEnvelopesMade,
        about: company.name,
        save: async (choice) => {
          const taskIds = Object.keys(choice).filter((id) => choice[id]);
          const unchosenDocuments = unchosenByKind(tasks, taskIds);
          const isAnyMissing = Object.values(unchosenDocuments).some(Boolean);
          if (isAnyMissing && !confirmedChoices.has(`${taskIds}`)) {
            const isConfirmed = await agreedToPostponeDocuments('unchosen', unchosenDocuments);
            if (!isConfirmed) throw new UserCancellationError('More documents may be chosen.');
            confirmedChoices.add(`${taskIds}`);
          }
          await signingService.select({ caid: company.caid }, { taskIds });
          await signingService.makeEnvelopes({ caid: company.caid });
        },
      }),
  );
  return (
    <TaskForm edit={edit}>
      {() => (
        <StepCard header="setup.documents.choose" description="setup.documents.choose.text">
          {kinds.map((kind) => {
            const tasksOfKind = tasks.filter((task) => kindOf(task) === kind);
            return (
              tasksOfKind.length > 0 && (
                <fieldset key={kind} className="setup-documents">
                  <legend>{text(`setup.documents.kind.${kind ?? 'others'}`)}</legend>
                  {tasksOfKind.map((task) => (
                    <DocumentChoice key={task.id} task={task} field={edit.field(task.id)} />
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

interface DocumentChoiceProps {
  task: DocumentTask;
  field: EditedField<string, boolean>;
}

function DocumentChoice({ task, field }: DocumentChoiceProps) {
  const isSigned = signingStatusOf(task) === 'signed';
  const { envelopeId } = task.details?.documentTaskDetails ?? {};
  return (
    <div className="setup-choice">
      <QelCheck
        {...field}
        label={documentNameOf(task)}
        // Signed documents can't be deselected.
        disabled={isAgreement(task) || isSigned}
        autoId={`vandrel.cso.productdoc.selectionRow.${envelopeId ?? task.id}`}
      />
      {isSigned && <QelStatusIndicator statusType="SUCCESS" text="setup.documents.is.signed" />}
    </div>
  );
}
