import { QelButton } from '@vandrel/framework/kit/button';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ImportController } from './import-controller';
import type { Key } from './texts/en';

const exampleColumns = ['Employee number', 'Employee name', 'Regular', 'Overtime'];
const exampleRows = [
  ['125', 'Ana Ruiz', '40', '2.5'],
  ['126', 'Ben Cole', '36', ''],
];

export const Upload = observer(function Upload({ controller }: { controller: ImportController }) {
  const text = useText<Key>();
  return (
    <section className="time-import-card">
      <h2>{text('timeImport.upload.title')}</h2>
      <p>{text('timeImport.upload.text')}</p>
      <QelFilePicker
        label="timeImport.upload.file"
        accept=".csv"
        maxSizeMb={5}
        onFiles={([file]) => {
          if (file) void controller.rowImport.read(file);
        }}
      />
      <p>{text('timeImport.upload.needs')}</p>
      <table className="zrt-table">
        <caption>{text('timeImport.upload.example')}</caption>
        <thead>
          <tr>
            {exampleColumns.map((column) => (
              <th key={column} scope="col">
                {column}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {exampleRows.map((cells) => (
            <tr key={cells[0]}>
              {cells.map((cell, index) => (
                <td key={exampleColumns[index]}>{cell}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {controller.isChoosingFile && (
        <div className="time-import-foot">
          <QelButton text="timeImport.upload.back" onClick={controller.keepFile} />
        </div>
      )}
    </section>
  );
});
