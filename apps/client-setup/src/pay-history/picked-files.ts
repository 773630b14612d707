import { extensionOf } from '@vandrel/zarnet/file-types';
import { sumBy } from 'es-toolkit';
import { allowedExtensions, longestName, maxUploadBytes } from './history-service';

export const mostFiles = 5;

/** What speaks against a file: its name, that nothing is in it, or that it comes with too many others. */
export type PickedFault =
  'maxBatchSize' | 'maxFileCount' | 'nameLengthLimit' | 'fileNameInUse' | 'wrongFileType' | 'invalidFileName' | 'slashNotAllowed' | 'empty';

type Picked = Pick<File, 'name' | 'size'>;

/** Of each of them, in their order. By its name a file is known again: none has that of another. */
export function checkPickedFiles(files: readonly Picked[], namesInUse: readonly string[]): PickedFault[][] {
  const isTooMuch = sumBy(files, ({ size }) => size) > maxUploadBytes;
  const used = new Set(namesInUse.map((name) => name.toLowerCase()));
  return files.map(({ name, size }) => {
    const known = name.toLowerCase();
    const isInUse = used.has(known);
    used.add(known);
    const faults: [PickedFault, boolean][] = [
      ['maxBatchSize', isTooMuch],
      ['maxFileCount', files.length > mostFiles],
      ['nameLengthLimit', name.length > longestName],
      ['fileNameInUse', isInUse],
      ['wrongFileType', !(allowedExtensions as readonly string[]).includes(extensionOf(name))],
      ['invalidFileName', !name.includes('.')],
      ['slashNotAllowed', name === '' || /[\\/]/.test(name)],
      ['empty', size === 0],
    ];
    return faults.flatMap(([fault, holds]) => (holds ? [fault] : []));
  });
}
