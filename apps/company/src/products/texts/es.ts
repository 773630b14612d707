import type { FundingKey } from './en';

export const es: Record<FundingKey, string> = {
  'company.funding.title': 'Cuentas bancarias',
  'company.funding.none': 'No hay cuentas bancarias',
  'company.funding.noneText':
    'Agregaremos una cuenta cuando nos indique desde cuál paga su empresa.',
  'company.funding.another': 'Para agregar o reemplazar una cuenta, comuníquese con nosotros.',
  'company.funding.account': 'Cuenta bancaria',
  'company.funding.nothing': 'Nada se paga desde esta cuenta.',
  'company.funding.primary': 'Predeterminada donde no hay otra cuenta asignada',
  'company.funding.for': 'Para {0}',
  'company.funding.more': 'y {0} más',
  'company.funding.others': 'Todos los demás: {0}',
  'company.funding.change': 'Editar',
  'company.funding.add': 'Asignar más pagos',

  'company.funding.product': 'Qué paga',
  'company.funding.productMissing': 'Elija qué paga esta cuenta.',
  'company.funding.choose': 'Elegir',
  'company.funding.isPrimary': 'Usar de forma predeterminada donde no hay otra cuenta asignada',
  'company.funding.mustStayPrimary':
    'Para cambiar esto, haga que otra cuenta sea la predeterminada.',
  'company.funding.chooseOrganizations': 'Elegir organizaciones',
  'company.funding.chooseLocations': 'Elegir ubicaciones',
  'company.funding.nobodyChosen':
    'Elija al menos una organización o ubicación, o haga que esta cuenta sea la predeterminada.',
  'company.funding.taken': '{0} ahora está asignada a la cuenta {1}. Quítela aquí, o primero allí.',
  'company.funding.both': '¿Asignar los dos pagos?',
  'company.funding.both.text':
    'Esta cuenta ya paga {0}, que eligió primero. Para quitarlo, cancele y edítelo en la lista.',
  'company.funding.both.yes': 'Asignar los dos',
  'company.funding.organization': 'Organización',
  'company.funding.location': 'Ubicación',
  'company.funding.removeOne': 'Quitar {0}',
  'company.funding.saved': 'Los pagos de la cuenta se guardaron.',
};
