import type { FundingKey } from './en';

export const es: Record<FundingKey, string> = {
  'company.funding.title': 'Cuentas bancarias',
  'company.funding.none': 'No hay cuentas bancarias',
  'company.funding.noneText': 'Agregamos una cuenta cuando su empresa nos indica desde cuál paga.',
  'company.funding.account': 'Cuenta bancaria',
  'company.funding.nothing': 'Nada se paga desde esta cuenta.',
  'company.funding.primary': 'Para todos los que no tienen una cuenta propia',
  'company.funding.for': 'Para {0}',
  'company.funding.more': 'y {0} más',
  'company.funding.others': 'Para todos los demás desde {0}',
  'company.funding.change': 'Cambiar',
  'company.funding.add': 'Hacer que pague más',

  'company.funding.text': 'Para quién paga esta cuenta.',
  'company.funding.product': 'Qué paga',
  'company.funding.productMissing': 'Elija qué debe pagar la cuenta.',
  'company.funding.choose': 'Elegir',
  'company.funding.isPrimary': 'Pagar para todos los que no tienen una cuenta propia',
  'company.funding.mustStayPrimary': 'Para cambiar esto, haga que otra cuenta pague para ellos.',
  'company.funding.chooseOrganizations': 'Elegir organizaciones',
  'company.funding.chooseLocations': 'Elegir lugares',
  'company.funding.organization': 'Organización',
  'company.funding.location': 'Lugar',
  'company.funding.removeOne': 'Quitar {0}',
  'company.funding.saved': 'Se guardó lo que la cuenta paga.',
};
