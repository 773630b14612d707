import { QelRowMenu } from '@vandrel/framework/kit/row-menu';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import { createContext, useContext } from 'react';
import { stageSequenceText } from '../../posting/job-record';
import type { PipelineTemplate } from '../../records';
import type { Key } from '../texts/en';
import type { Templates } from './templates';

export const TemplatesContext = createContext<Templates | undefined>(undefined);

export function TemplateName({ row: { name, isDefault, stages = [] } }: { row: PipelineTemplate }) {
  const text = useText<Key>();
  return (
    <span className="process-template">
      <span className="qel-list-name">{name}</span>
      <small>
        {isDefault && <strong>{text('process.default')} </strong>}
        {stageSequenceText(stages)}
      </small>
    </span>
  );
}

/** The last template can't be deleted, because new jobs need one. */
export const TemplateMenu = observer(function TemplateMenu({ row }: { row: PipelineTemplate }) {
  const text = useText<Key>();
  const { count, edit, removing } = useContext(TemplatesContext)!;
  const options = () => {
    const editOption = { text: 'process.edit', onClick: () => edit(row) };
    if (count <= 1) return [editOption];
    const deleteOption = {
      text: 'qel.core.label.delete',
      disabled: removing.isRunning,
      onClick: () => removing.run(row),
    };
    return [editOption, deleteOption];
  };
  return <QelRowMenu label={text('process.optionsFor', row.name)} options={options} />;
});
