import { extensionOf } from '@vandrel/zarnet/file-types';
import { sumBy } from 'es-toolkit';
import { allowedExtensions, longestName, maxUploadBytes } from './history-service';

export const mostFiles = 5;

/** What is wrong with a picked file: its name or type, its size, or the number of files. */
export type PickedFault =
  | 'maxBatchSize'
  | 'maxFileCount'
  | 'nameLengthLimit'
  | 'fileNameInUse'
  | 'wrongFileType'
  | 'invalidFileName'
  | 'slashNotAllowed'
  | 'empty';

type Picked = Pick<File, 'name' | 'size'>;

/**
 * Returns the errors of each file, in the same order. File names have to be unique, because they
 * identify the files.
 */
export function checkPickedFiles(
  files: readonly Picked[],
  namesInUse: readonly string[],
): PickedFault[][] {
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
