import { asSearchText } from '@vandrel/core/search-text';
import { sandboxOnly } from '@vandrel/sandbox/area';
import { maxBy } from 'es-toolkit';
import type { CodedChoice, IndustryType } from '../../src/profile/records';

type Language = 'en' | 'es';
type Row = readonly [code: string, en: string, es: string];

/**
 * The code of an industry begins with the code of the wider one. Some have the same name as the
 * wider one.
 */
const rows: readonly Row[] = [
  ['23', 'Construction', 'Construcción'],
  ['236', 'Construction of buildings', 'Construcción de edificios'],
  ['238', 'Specialty trade contractors', 'Contratistas especializados'],
  ['31', 'Manufacturing', 'Manufactura'],
  ['311', 'Food manufacturing', 'Elaboración de alimentos'],
  ['31181', 'Bread and bakery products', 'Pan y productos de panadería'],
  ['3118', 'Bakeries and tortilla makers', 'Panaderías y tortillerías'],
  ['312', 'Beverage makers', 'Fabricantes de bebidas'],
  ['44', 'Retail trade', 'Comercio minorista'],
  ['445', 'Food and beverage stores', 'Tiendas de alimentos y bebidas'],
  ['4451', 'Grocery stores', 'Tiendas de comestibles'],
  ['4452', 'Specialty food stores', 'Tiendas de alimentos especializados'],
  ['4459', 'Books, hobbies and gifts', 'Libros, pasatiempos y regalos'],
  ['54', 'Professional services', 'Servicios profesionales'],
  ['5412', 'Accounting and payroll', 'Contabilidad y nómina'],
  ['5414', 'Design', 'Diseño'],
  ['62', 'Health care', 'Atención de la salud'],
  ['6212', 'Dentists’ offices', 'Consultorios dentales'],
  ['6214', 'Outpatient clinics', 'Clínicas ambulatorias'],
  ['72', 'Hotels and restaurants', 'Hoteles y restaurantes'],
  ['721', 'Hotels and other lodging', 'Hoteles y otros alojamientos'],
  ['722', 'Food and drink', 'Comidas y bebidas'],
  ['7223', 'Catering and food trucks', 'Banquetes y camiones de comida'],
  ['7224', 'Bars', 'Bares'],
  ['7225', 'Restaurants', 'Restaurantes'],
  ['722511', 'Restaurants', 'Restaurantes'],
  ['722515', 'Cafés and snack bars', 'Cafeterías y bares de bocadillos'],
  ['81', 'Other services', 'Otros servicios'],
];
const classType = 'NAICS';

const isBelow = ([code]: Row, [codeAbove]: Row) => code !== codeAbove && code.startsWith(codeAbove);
/** Returns the nearest wider industry, which has the longest code. */
const parentOf = (row: Row): Row | undefined =>
  maxBy(
    rows.filter((other) => isBelow(row, other)),
    ([code]) => code.length,
  );
const idOf = (row: Row) => `${7000 + rows.indexOf(row)}`;

const recordOf =
  (language: Language) =>
  (row: Row): IndustryType => {
    const [code, en, es] = row;
    return {
      industryTypeId: idOf(row),
      classificationCode: code,
      industryClassType: classType,
      name: language === 'es' ? es : en,
      ...sandboxOnly({ hasChildren: rows.some((other) => isBelow(other, row)) }),
    };
  };

export const topIndustries = (language: Language): IndustryType[] =>
  rows.filter((row) => !parentOf(row)).map(recordOf(language));

/** Returns the industries directly below `parent`, or all those whose names contain `name`. */
export function narrowerIndustries(
  language: Language,
  { parent, name }: { parent?: string; name?: string },
): IndustryType[] {
  if (name) {
    const searchText = asSearchText(name.trim());
    const industries = rows.map(recordOf(language));
    return industries.filter((industry) => asSearchText(industry.name).includes(searchText));
  }
  const rowsBelow = rows.filter((row) => {
    const parentRow = parentOf(row);
    return parentRow !== undefined && idOf(parentRow) === parent;
  });
  return rowsBelow.map(recordOf(language));
}

export const industryOf = (
  language: Language,
  code: string,
  type = classType,
): IndustryType | undefined =>
  rows
    .map(recordOf(language))
    .find((row) => row.classificationCode === code && row.industryClassType === type);

const forms: readonly Row[] = [
  ['SOLE_PROPRIETOR', 'Sole proprietorship', 'Empresa individual'],
  ['PARTNERSHIP', 'Partnership', 'Sociedad colectiva'],
  ['LLC', 'Limited liability company', 'Sociedad de responsabilidad limitada'],
  ['S_CORPORATION', 'S corporation', 'Sociedad anónima de tipo S'],
  ['C_CORPORATION', 'C corporation', 'Sociedad anónima de tipo C'],
  ['NON_PROFIT', 'Nonprofit organization', 'Organización sin fines de lucro'],
];
export const businessTypes = (language: Language): CodedChoice[] =>
  forms.map(([code, en, es]) => ({ code, description: language === 'es' ? es : en }));
