import './learning.css';
import { dayOf } from '@vandrel/core/day';
import { useController } from '@vandrel/framework/controller';
import type { DialogProps } from '@vandrel/framework/dialogs';
import { QelAlert } from '@vandrel/framework/kit/alert';
import { QelButton } from '@vandrel/framework/kit/button';
import { QelCapsule } from '@vandrel/framework/kit/capsule';
import { useDates } from '@vandrel/framework/kit/dates';
import { DialogFrame } from '@vandrel/framework/kit/dialog-frame';
import { FieldFrame } from '@vandrel/framework/kit/field';
import { QelSuggestions } from '@vandrel/framework/kit/suggestions';
import { useText } from '@vandrel/framework/locale';
import { messageTextOf, type VandrelMessageGroup } from '@vandrel/framework/messages';
import type { Person } from '@vandrel/people/person';
import type { OfferedTraining, TrainingType } from '@vandrel/people/records';
import { observer } from 'mobx-react-lite';
import { useEffect, useLayoutEffect, useRef } from 'react';
import type { Key } from '../texts/en';
import { AssignController } from './assign-controller';

export interface AssignData {
  person: Person;
  /**
   * Called if the assignment fails. The training may be assigned nevertheless, so the list should
   * load again.
   */
  onFailure(): unknown;
}

const types: Readonly<Record<TrainingType, Key>> = {
  Course: 'people.assign.course',
  Program: 'people.assign.program',
  LiveCourse: 'people.assign.liveCourse',
};
const autoId = 'vandrel.lms.assignTraining';

export const AssignDialog = observer(function AssignDialog({
  data,
  hide,
  cancel,
  hold,
}: DialogProps<AssignData, 'assigned'>) {
  const text = useText<Key>();
  const dates = useDates();
  const assignment = useController(() => new AssignController(data.person.key));
  const { trainingType, term, results, training, isSearching, isSaving, error } = assignment;
  useLayoutEffect(() => hold(isSaving), [hold, isSaving]);
  const fields = useRef<HTMLFieldSetElement>(null);
  // The element that had the focus is gone. The focus moves to the chosen training, or back to the
  // search.
  useEffect(() => {
    if (!trainingType) return undefined;
    const next = fields.current!.querySelector<HTMLElement>(
      training ? '.qel-capsule zrt-button' : '#search-trainings',
    );
    // The elements can take the focus only after the next frame, when they are drawn.
    const frame = requestAnimationFrame(() => next?.focus());
    return () => cancelAnimationFrame(frame);
  }, [training]);
  const assign = async () => {
    const isAssigned = await assignment.assign();
    if (isAssigned) hide('assigned');
    else data.onFailure();
  };
  const { messageGroup } = (error ?? {}) as { messageGroup?: VandrelMessageGroup };
  const [serviceMessage] = messageGroup?.messages ?? [];
  const hasFailed = Boolean(error);
  return (
    <DialogFrame
      title={<span data-testid={`${autoId}.header`}>{text('people.assign.dialog')}</span>}
      autoId={autoId}
      actions={
        <>
          <QelButton
            kind="tertiary"
            text="qel.core.label.cancel"
            autoId={`${autoId}.cancel`}
            disabled={isSaving}
            onClick={() => cancel()}
          />
          <QelButton
            kind="primary"
            text="people.assign.title"
            autoId={`${autoId}.confirm`}
            disabled={!training || hasFailed}
            loading={isSaving}
            onClick={() => void assign()}
          />
        </>
      }
    >
      {hasFailed && (
        <QelAlert
          status="ERROR"
          header="people.assign.failed"
          text={serviceMessage ? messageTextOf(serviceMessage) : 'people.assign.later'}
          autoId="vandrel.lms.learnerTranscriptDrawer.assignTraining.error.header"
        />
      )}
      <fieldset ref={fields} className="people-assign" disabled={hasFailed || isSaving}>
        <FieldFrame className="qel-field" id="training-types" label="people.assign.what">
          <select
            id="training-types"
            data-testid={`${autoId}.trainingTypes`}
            data-autofocus
            value={trainingType ?? ''}
            disabled={training !== undefined}
            onChange={({ target }) =>
              assignment.chooseType((target.value || undefined) as TrainingType | undefined)
            }
          >
            <option value="">{text('people.assign.chooseType')}</option>
            {Object.entries(types).map(([type, label]) => (
              <option key={type} value={type} data-testid={`${autoId}.trainingTypes.${type}`}>
                {text(label)}
              </option>
            ))}
          </select>
        </FieldFrame>
        {trainingType && (
          <FieldFrame className="qel-field" id="search-trainings" label="people.assign.search">
            <QelSuggestions
              field="search-trainings"
              label={text('people.assign.search')}
              options={(results ?? []).map((found) => ({
                id: found.id,
                found,
                name: found.title ?? '',
                detail:
                  found.updatedAt &&
                  text('people.assign.updated', dates.day(dayOf(found.updatedAt))),
              }))}
              onChoose={({ found }) => assignment.choose(found)}
              note={
                results?.length === 0 && (
                  <p className="people-assign-note">{text('people.assign.notFound')}</p>
                )
              }
            >
              <input
                id="search-trainings"
                type="search"
                autoComplete="off"
                value={term}
                disabled={training !== undefined}
                aria-busy={isSearching}
                onChange={({ target }) => assignment.search(target.value)}
              />
            </QelSuggestions>
          </FieldFrame>
        )}
        {trainingType && training && (
          <>
            {/* biome-ignore lint/a11y/noStaticElementInteractions: the button in it has the focus. */}
            <div onKeyDown={({ key }) => key === 'Backspace' && assignment.choose(undefined)}>
              <QelCapsule
                text={training.title ?? ''}
                autoId="selected-training-pill"
                onDismiss={() => assignment.choose(undefined)}
              />
            </div>
            <p className="people-note">
              {dueText(text, dates, trainingType, training)}{' '}
              {text(
                trainingType === 'LiveCourse'
                  ? 'people.assign.liveSettings'
                  : 'people.assign.settings',
              )}
            </p>
          </>
        )}
      </fieldset>
    </DialogFrame>
  );
});

function dueText(
  text: (key: Key, ...args: unknown[]) => string,
  dates: ReturnType<typeof useDates>,
  type: TrainingType,
  { dueDateType, defaultDueOnDate, defaultDaysUntilDue }: OfferedTraining,
): string {
  if (type === 'LiveCourse') return text('people.assign.session');
  if (dueDateType === 'fixed' && defaultDueOnDate)
    return text('people.assign.dueOn', dates.day(defaultDueOnDate));
  if (dueDateType === 'relative' && typeof defaultDaysUntilDue === 'number')
    return text('people.assign.dueWithin', defaultDaysUntilDue);
  return text('people.assign.noDueDate');
}
