import type { Key } from './en';

export const es: Record<Key, string> = {
  'company.address.kind': 'Tipo de dirección',
  'company.address.street': 'Calle y número',
  'company.address.box': 'Apartado postal',
  'company.address.boxNumber': 'Número del apartado postal',
  'company.address.boxMissing': 'Escriba el número del apartado postal.',
  'company.address.line1': 'Calle y número',
  'company.address.lineMissing': 'Escriba la calle y el número.',
  'company.address.noBox': 'Escriba una dirección con calle, no un apartado postal.',
  'company.address.line2': 'Apartamento, oficina o piso',
  'company.address.lineWrong': 'Escriba solo letras sin acentos ni ñ, cifras y # % & . ’ , - /.',
  'company.address.city': 'Ciudad',
  'company.address.cityWrong': 'Escriba una ciudad, con letras sin acentos ni ñ.',
  'company.address.country': 'País',
  'company.address.state': 'Estado',
  'company.address.province': 'Provincia',
  'company.address.stateMissing': 'Elija uno.',
  'company.address.zip': 'Código postal (ZIP)',
  'company.address.zipWrong': 'Escriba un código postal, por ejemplo 43215.',
  'company.address.postalCode': 'Código postal',
  'company.address.postalCodeWrong': 'Escriba un código postal, por ejemplo 43215 o K1A 0B1.',
};
