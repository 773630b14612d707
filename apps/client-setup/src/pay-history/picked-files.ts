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
  const isTooLarge = sumBy(files, ({ size }) => size) > maxUploadBytes;
  const usedNames = new Set(namesInUse.map((name) => name.toLowerCase()));
  return files.map(({ name, size }) => {
    const comparableName = name.toLowerCase();
    const isNameInUse = usedNames.has(comparableName);
    usedNames.add(comparableName);
    const checks: [fault: PickedFault, isFound: boolean][] = [
      ['maxBatchSize', isTooLarge],
      ['maxFileCount', files.length > mostFiles],
      ['nameLengthLimit', name.length > longestName],
      ['fileNameInUse', isNameInUse],
      ['wrongFileType', !(allowedExtensions as readonly string[]).includes(extensionOf(name))],
      ['invalidFileName', !name.includes('.')],
      ['slashNotAllowed', name === '' || /[\\/]/.test(name)],
      ['empty', size === 0],
    ];
    return checks.flatMap(([fault, isFound]) => (isFound ? [fault] : []));
  });
}
