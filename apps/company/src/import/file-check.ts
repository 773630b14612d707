import type { UploadRejection } from '@vandrel/company/imports';
import { failureDataOf } from '@vandrel/framework/answers';
import { uploadFault } from '@vandrel/framework/upload';
import { isEqual, uniqWith } from 'es-toolkit';
import type { Key } from '../texts/en';

/** An error of a file, as text keys or texts. `args` are inserted into `message`. */
export interface FileFault {
  caption: string;
  message: string;
  args?: readonly (string | number)[];
}
const fault = (caption: Key, message: Key, ...args: (string | number)[]): FileFault => ({
  caption,
  message,
  args,
});

export const fileTypes = '.csv,.xlsx';
const allowedType = /\.(csv|xlsx)$/i;
/** Excludes characters that file systems don't allow. */
const allowedName = /^[^\\/:*?"<>|\p{Cc}]+$/u;
const maxNameLength = 100;
const maxBytes = 15 * 1024 * 1024;

/** Returns all errors that can be found before the file is uploaded. */
export function faultsOfFile(file: Pick<File, 'name' | 'size'>): FileFault[] {
  const checks: [isWrong: boolean, fault: FileFault][] = [
    [
      !allowedType.test(file.name),
      fault('company.imports.wrongType', 'company.imports.wrongTypeText'),
    ],
    [
      !allowedName.test(file.name),
      fault('company.imports.wrongName', 'company.imports.wrongNameText'),
    ],
    [
      file.name.length > maxNameLength,
      fault('company.imports.longName', 'company.imports.longNameText', maxNameLength),
    ],
    [file.size > maxBytes, fault('company.imports.tooLarge', 'company.imports.tooLargeText')],
  ];
  return checks.flatMap(([isWrong, found]) => (isWrong ? [found] : []));
}

const unknownFault = fault('company.imports.failed', 'company.imports.failedText');
interface Validation {
  code: string;
  fieldName?: string;
  value?: string;
}
/** The errors with which the service refuses a file, by their code. */
const rejections: Readonly<Partial<Record<string, (validation: Validation) => FileFault>>> = {
  FILE_TYPE: () => fault('company.imports.wrongType', 'company.imports.wrongTypeText'),
  NO_ROWS: () => fault('company.imports.noRows', 'company.imports.noRowsText'),
  TOO_MANY_ROWS: ({ value = '' }) =>
    fault('company.imports.manyRows', 'company.imports.manyRowsText', value),
  COLUMN_NAMES: ({ value }) =>
    value
      ? fault('company.imports.columnNames', 'company.imports.columnTwice', value)
      : fault('company.imports.columnNames', 'company.imports.columnMissing'),
};

/** Returns why the service has refused a file. Each error appears only once. */
export function faultsOfRejection(error: unknown): FileFault[] {
  const generalFault = uploadFault(error);
  if (generalFault)
    return [{ caption: 'company.imports.failed', message: `qel.core.upload.${generalFault}` }];
  const { errors = [] } = failureDataOf<UploadRejection>(error);
  const validationError = errors.find(({ code }) => code === 'ValidationErrors');
  const validations = validationError?.detail?.failedValidations ?? [];
  if (validations.length === 0) return [unknownFault];
  const faults = validations.map((one) => rejections[one.code]?.(one) ?? unknownFault);
  return uniqWith(faults, isEqual);
}
