import type { ImportStatus } from '../../src/shared/contribution-records';
import type { Language } from '../accounts/movement-texts';

/** Findings with the severity `danger` prevent the import. */
const findingTypes = {
  unreadable: {
    severity: 'danger',
    en: [
      'This file can’t be read',
      'Save it as an Excel workbook (.xlsx) or as CSV, and upload it again.',
    ],
    es: [
      'No se puede leer este archivo',
      'Guárdelo como libro de Excel (.xlsx) o como CSV y vuelva a cargarlo.',
    ],
  },
  columnsMissing: {
    severity: 'danger',
    en: ['Columns are missing', 'Add these columns, as the template has them: {names}.'],
    es: ['Faltan columnas', 'Agregue estas columnas, como en la plantilla: {names}.'],
  },
  nobody: {
    severity: 'danger',
    en: [
      'No one in this file is in the plan',
      'Check the employee IDs and Social Security numbers.',
    ],
    es: ['No hay nadie en este archivo', 'No tiene ninguna fila de alguien que esté en el plan.'],
  },
  peopleUnknown: {
    severity: 'warning',
    en: [
      'Some rows are left out',
      'No one in the plan has the employee ID or Social Security number in these rows: {names}.',
    ],
    es: [
      'Algunas filas se omiten',
      'Nadie en el plan tiene el número de empleado o de Seguro Social de estas filas: {names}.',
    ],
  },
  peopleRepeated: {
    severity: 'warning',
    en: [
      'Some employees appear twice',
      'Only their first row counts. These are left out: {names}.',
    ],
    es: [
      'Algunas personas aparecen dos veces',
      'Solo cuenta su primera fila. Estas se omiten: {names}.',
    ],
  },
  sentBefore: {
    severity: 'warning',
    en: ['There’s already a payroll for this check date', 'What you send now will be added to it.'],
    es: ['Ya hay una nómina para esta fecha de pago', 'Lo que envíe ahora se suma a ella.'],
  },
} as const satisfies Record<
  string,
  Record<Language, readonly [title: string, description: string]> & {
    severity: 'danger' | 'warning';
  }
>;

export interface Finding {
  code: keyof typeof findingTypes;
  names?: readonly string[];
}
export const isDanger = ({ code }: Finding) => findingTypes[code].severity === 'danger';
export function importValidationOf(
  { code, names = [] }: Finding,
  language: Language,
): NonNullable<ImportStatus['validations']>[number] {
  const { severity, [language]: text } = findingTypes[code];
  return {
    apiCode: code,
    title: text[0],
    description: text[1].replace('{names}', names.join(', ')),
    severity,
  };
}
