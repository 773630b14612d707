import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { QelReorderableList } from '@vandrel/framework/kit/reorderable-list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { KeyboardEvent } from 'react';
import type { PipelineStage } from '../../records';
import { useFocusWhenAdded } from '../focus-when-added';
import type { Key } from '../texts/en';
import type { ProcessEditor } from './process-editor';
import { repeatedStageIds } from './process-form';

/**
 * Lists the stages of a process. Users can sort them, but the final stages always stay at the end.
 */
export const StageRows = observer(function StageRows({ process }: { process: ProcessEditor }) {
  const text = useText<Key>();
  const { stages, steps, finalStages } = process;
  const repeated = repeatedStageIds(stages);
  const nameOf = (stage: PipelineStage) =>
    stage.name || text('process.stage', stages.indexOf(stage) + 1);
  const stageRow = (stage: PipelineStage) => (
    <StageRow
      stage={stage}
      process={process}
      label={text('process.stage', stages.indexOf(stage) + 1)}
      isRepeated={repeated.has(stage.id)}
      isAdded={stage.id === process.addedStageId}
    />
  );
  return (
    <>
      <QelReorderableList
        label={text('process.stages')}
        items={steps}
        idOf={({ id }) => id}
        nameOf={nameOf}
        hasButtons
        onMove={process.move}
        remove={
          steps.length > 1
            ? {
                label: (name) => text('process.stage.remove', name),
                take: (stage) => void process.remove(stage),
              }
            : undefined
        }
      >
        {stageRow}
      </QelReorderableList>
      <QelButton icon="cross-plus" text="process.stage.add" onClick={() => process.addStage()} />
      <h4>{text('process.ends')}</h4>
      <QelReorderableList
        label={text('process.ends')}
        items={finalStages}
        idOf={({ id }) => id}
        nameOf={nameOf}
        isFixed
        onMove={process.move}
      >
        {stageRow}
      </QelReorderableList>
    </>
  );
});

interface StageRowProps {
  stage: PipelineStage;
  process: ProcessEditor;
  label: string;
  isRepeated: boolean;
  isAdded: boolean;
}

const StageRow = observer(function StageRow({
  stage,
  process,
  label,
  isRepeated,
  isAdded,
}: StageRowProps) {
  const text = useText<Key>();
  const { id, name, actions, isFinal, isHired } = stage;
  const input = useFocusWhenAdded<HTMLInputElement>(isAdded);
  const addStageOnEnter = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    // The Enter key would save the whole process.
    event.preventDefault();
    if (name.trim() && !isFinal) process.addStage(id);
  };
  const notes = [
    isHired && text('process.stage.hired'),
    actions.length > 0 && actionsText(text, actions.length),
  ].filter(Boolean);
  return (
    <div className="process-stage">
      <QelField
        name={`stage.${id}`}
        label=""
        required
        error={isRepeated ? 'process.stage.repeated' : 'process.stage.missing'}
        isWrong={isRepeated}
        value={name}
        onChange={(value) => process.rename(id, value)}
      >
        {(control) => (
          <input
            {...control}
            ref={input}
            aria-label={label}
            maxLength={100}
            onKeyDown={addStageOnEnter}
          />
        )}
      </QelField>
      {notes.length > 0 && <small>{notes.join(' · ')}</small>}
    </div>
  );
});

/** Returns a text like "2 automated actions". */
export const actionsText = (
  text: (key: Key, ...args: unknown[]) => string,
  count: number,
): string => (count === 1 ? text('process.actions.one') : text('process.actions.count', count));
