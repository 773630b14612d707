import { QelButton } from '@vandrel/framework/kit/button';
import { QelFilePicker } from '@vandrel/framework/kit/file-picker';
import { useText } from '@vandrel/framework/locale';
import { observer } from 'mobx-react-lite';
import type { ImportController } from './import-controller';
import type { Key } from './texts/en';

const example = [
  ['Employee number', 'Employee name', 'Regular', 'Overtime'],
  ['125', 'Ana Ruiz', '40', '2.5'],
  ['126', 'Ben Cole', '36', ''],
];

export const Upload = observer(function Upload({ hours }: { hours: ImportController }) {
  const text = useText<Key>();
  const [head, ...lines] = example;
  return (
    <section className="time-import-card">
      <h2>{text('timeImport.upload.title')}</h2>
      <p>{text('timeImport.upload.text')}</p>
      <QelFilePicker
        label="timeImport.upload.file"
        accept=".csv"
        maxSizeMb={5}
        onFiles={([file]) => {
          if (file) void hours.rowImport.read(file);
        }}
      />
      <p>{text('timeImport.upload.needs')}</p>
      <table className="zrt-table">
        <caption>{text('timeImport.upload.example')}</caption>
        <thead>
          <tr>
            {head!.map((cell) => (
              <th key={cell} scope="col">
                {cell}
              </th>
            ))}
          </tr>
        </thead>
        <tbody>
          {lines.map((cells) => (
            <tr key={cells[0]}>
              {cells.map((cell, index) => (
                <td key={head![index]}>{cell}</td>
              ))}
            </tr>
          ))}
        </tbody>
      </table>
      {hours.isChoosing && (
        <div className="time-import-foot">
          <QelButton text="timeImport.upload.back" onClick={() => hours.choose(false)} />
        </div>
      )}
    </section>
  );
});
