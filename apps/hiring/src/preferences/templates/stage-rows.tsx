import { QelButton } from '@vandrel/framework/kit/button';
import { QelField } from '@vandrel/framework/kit/field';
import { QelOrderedList } from '@vandrel/framework/kit/ordered-list';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { KeyboardEvent } from 'react';
import type { Stage } from '../../records';
import { useAddedField } from '../added-field';
import type { Key } from '../texts/en';
import type { Process } from './process';
import { repeatedIn } from './process-form';

/** The stages of a process: those in which applicants go on can be put in order, those that end it stay below. */
export const StageRows = observer(function StageRows({ process }: { process: Process }) {
  const text = useText<Key>();
  const { stages, steps, ends } = process;
  const repeated = repeatedIn(stages);
  const nameOf = (stage: Stage) => stage.name || text('process.stage', stages.indexOf(stage) + 1);
  const draw = (stage: Stage) => (
    <StageRow
      stage={stage}
      process={process}
      label={text('process.stage', stages.indexOf(stage) + 1)}
      isRepeated={repeated.has(stage.id)}
      isAdded={stage.id === process.added}
    />
  );
  return (
    <>
      <QelOrderedList
        label={text('process.stages')}
        items={steps}
        idOf={({ id }) => id}
        nameOf={nameOf}
        hasButtons
        onMove={process.move}
        remove={
          steps.length > 1
            ? { label: (name) => text('process.stage.remove', name), take: (stage) => void process.remove(stage) }
            : undefined
        }
      >
        {draw}
      </QelOrderedList>
      <QelButton icon="cross-plus" text="process.stage.add" onClick={() => process.addStage()} />
      <h4>{text('process.ends')}</h4>
      <QelOrderedList label={text('process.ends')} items={ends} idOf={({ id }) => id} nameOf={nameOf} isFixed onMove={process.move}>
        {draw}
      </QelOrderedList>
    </>
  );
});

interface StageRowProps {
  stage: Stage;
  process: Process;
  label: string;
  isRepeated: boolean;
  isAdded: boolean;
}

const StageRow = observer(function StageRow({ stage, process, label, isRepeated, isAdded }: StageRowProps) {
  const text = useText<Key>();
  const { id, name, actions, isFinal, isHired } = stage;
  const place = useAddedField<HTMLInputElement>(isAdded);
  const goOn = (event: KeyboardEvent) => {
    if (event.key !== 'Enter' || event.nativeEvent.isComposing) return;
    // It would save the whole process.
    event.preventDefault();
    if (name.trim() && !isFinal) process.addStage(id);
  };
  const said = [isHired && text('process.stage.hired'), actions.length > 0 && actionsText(text, actions.length)].filter(Boolean);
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
        {(control) => <input {...control} ref={place} aria-label={label} maxLength={100} onKeyDown={goOn} />}
      </QelField>
      {said.length > 0 && <small>{said.join(' · ')}</small>}
    </div>
  );
});

/** "2 automated actions". */
export const actionsText = (text: (key: Key, ...args: unknown[]) => string, count: number): string =>
  count === 1 ? text('process.actions.one') : text('process.actions.count', count);
