import type { Key } from './en';

export const es: Record<Key, string> = {
  'retirement.account.balance': 'Saldo de la cuenta',
  'retirement.account.balanceAsOf': 'Saldo de la cuenta, {0}',
  'retirement.account.pages': 'Más sobre esta cuenta',
  'retirement.accountActivityCard.title': 'Movimientos de la cuenta',
  'retirement.accountActivityCard.message': 'Cambios y solicitudes, con sus fechas.',
  'retirement.employeeTransactionsCard.title': 'Saldo y transacciones',
  'retirement.employeeTransactionsCard.message':
    'Todo lo que entró y salió, con estados de cuenta para descargar.',
  'retirement.contributionsAndEligibilityCard.title': 'Aportes y elegibilidad',
  'retirement.contributionsAndEligibilityCard.message':
    'Aportes actuales, fechas de elegibilidad y saldo adquirido.',
  'retirement.employeeInvestmentsCard.title': 'Inversiones',
  'retirement.employeeInvestmentsCard.message': 'Los fondos en que está invertida la cuenta.',
  'retirement.employeeLoansCard.title': 'Préstamos',
  'retirement.employeeLoansCard.message': 'Lo que se pidió prestado y lo que aún se debe.',
  'retirement.rolloverAndWithdrawalCard.title': 'Traspasos y retiros',
  'retirement.rolloverAndWithdrawalCard.message': 'Dinero que salió del plan o llegó de otro.',
  'retirement.employeeDetailsOverview.title': 'Rendimiento',
  'retirement.employeeDetailsOverview.own': 'En lo que va del año',
  'retirement.employeeDetailsOverview.recordkeeper': 'Según el administrador de registros',
  'retirement.employeeDetailsOverview.asOf': 'Al',
  'retirement.employeeDetailsOverview.rorNotAvailable':
    'El rendimiento no está disponible en este momento.',
  'retirement.beneficiariesCard.title': 'Beneficiarios',
  'retirement.beneficiariesCard.none': 'Todavía no hay beneficiarios.',
  'retirement.beneficiariesCard.primary': 'Principales',
  'retirement.beneficiariesCard.secondary': 'Secundarios',
  'retirement.beneficiariesCard.more': 'Más detalles',
  'retirement.beneficiariesMoreDetails.header': 'Beneficiarios',
  'retirement.beneficiariesMoreDetails.closeButton': 'Cerrar',
  'retirement.beneficiariesMoreDetails.share': 'Parte',
  'retirement.beneficiariesMoreDetails.ssnOrItin': 'SSN o ITIN',
  'retirement.beneficiariesMoreDetails.ssnMasked': '•••-••-{0}',
  'retirement.beneficiariesMoreDetails.birthDate': 'Fecha de nacimiento',
  'retirement.beneficiariesMoreDetails.address': 'Dirección',
  'retirement.beneficiariesMoreDetails.email': 'Correo electrónico',
  'retirement.beneficiariesMoreDetails.phone': 'Teléfono',
  'retirement.contributionsAndEligibility.banner.title': 'Lo que entra en la cuenta',
  'retirement.contributionsAndEligibility.banner.message':
    'Cuánto se aporta, quién lo aporta y según qué reglas.',
  'retirement.contributionsAndEligibility.banner.estimatedIncome.title': 'Ingreso anual estimado',
  'retirement.contributionsCard.title': 'Aportes',
  'retirement.contributionsCard.none': 'No hay aportes actuales.',
  'retirement.contributionsCard.lastContribution.title': 'Último aporte',
  'retirement.contributionsCard.mostRecentContribution.date': '{0}',
  'retirement.AutoIncreaseCard.title': 'Aumento automático',
  'retirement.AutoIncreaseCard.on': 'Activado',
  'retirement.AutoIncreaseCard.off': 'Desactivado',
  'retirement.AutoIncreaseCard.roth.title': 'Roth',
  'retirement.AutoIncreaseCard.pretax.title': 'Antes de impuestos',
  'retirement.AutoIncreaseCard.next': '{0}; próximo: {1}',
  'retirement.AutoIncreaseCard.none': 'No hay ningún aumento previsto.',
  'retirement.eligibilityCard.title': 'Elegibilidad',
  'retirement.eligibilityCard.deferral.title': 'Aportes propios',
  'retirement.eligibilityCard.profitSharing.title': 'Participación en las ganancias',
  'retirement.eligibilityCard.match.title': 'Aporte equivalente del empleador',
  'retirement.eligibilityCard.none': 'Aún no se conoce ninguna fecha.',
  'retirement.vestingCard.title': 'Saldo adquirido',
  'retirement.vestingCard.vestedBalancePercentage': '{0} adquirido',
  'retirement.employeeInvestments.banner.title': 'Cómo está invertido el dinero',
  'retirement.employeeInvestments.banner.message':
    'Cada fondo con su valor actual y su parte de los próximos aportes.',
  'retirement.employeeInvestmentsTable.title': 'Inversiones',
  'retirement.employeeInvestmentsTable.asOf': 'Al {0}',
  'retirement.employeeInvestmentsTable.fund': 'Fondo',
  'retirement.employeeInvestmentsTable.assetClass': 'Invierte en',
  'retirement.employeeInvestmentsTable.shares': 'Participaciones',
  'retirement.employeeInvestmentsTable.balance': 'Valor',
  'retirement.employeeInvestmentsTable.future': 'Próximos aportes',
  'retirement.employeeInvestmentsTable.futureShort': '{0} de los próximos aportes',
  'retirement.employeeInvestmentsTable.onlyFuture':
    'Aún no hay nada invertido. El próximo aporte de {0} irá a estos fondos.',
  'retirement.employeeInvestmentsTable.none': '{0} no tiene inversiones',
  'retirement.employeeInvestmentsTable.noneText':
    'Los fondos aparecen aquí después del primer aporte.',
  'retirement.employeeInvestments.nobody': 'Esta persona',
  'retirement.employeeInvestments.guidedChoice.label': 'Asesoramiento de inversión',
  'retirement.employeeInvestments.guidedChoice.provider': 'Proveedor de asesoría',
  'retirement.adviceLevel.selfDirected': 'Sin asesoramiento',
  'retirement.adviceLevel.guided': 'Con asesoramiento',
  'retirement.adviceLevel.managed': 'A cargo de un asesor',
  'retirement.InvestmentLineup.holding': 'Inversión',
  'retirement.InvestmentLineup.holding.share': 'Participaciones',
  'retirement.InvestmentLineup.holding.value': 'Valor',
  'retirement.InvestmentLineup.holding.price': 'Precio de una participación · {0}',
  'retirement.investmentDetails.title': 'Fondo',
  'retirement.investmentDetails.resource': 'Documentos',
  'retirement.investmentDetails.resource.fundFactSheet': 'Ficha informativa',
  'retirement.investmentDetails.resource.prospectus': 'Prospecto',
  'retirement.investmentDetails.resource.mobileMessage.part1':
    'La ficha informativa y el prospecto del fondo no se pueden abrir aquí.',
  'retirement.investmentDetails.resource.mobileMessage.part2':
    'Inicie sesión en una computadora para leerlos.',
  'retirement.employeeData.accountActivity.page.list': 'Movimientos de la cuenta',
  'retirement.employeeData.accountActivity.page.list.none': 'Todavía no hay movimientos',
  'retirement.employeeData.accountActivity.page.list.noneText':
    'Aquí aparecen los cambios y las solicitudes de esta cuenta.',
  'retirement.employeeData.accountActivity.page.tableColumn.date': 'Fecha',
  'retirement.employeeData.accountActivity.page.tableColumn.action': 'Acción',
  'retirement.employeeData.accountActivity.page.tableColumn.confirmationNumber':
    'Número de confirmación',
  'retirement.employeeData.accountActivity.page.list.detail.error':
    'Los detalles no se pueden mostrar ahora. Inténtelo de nuevo más tarde.',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.rebalance.title':
    'Toda la cuenta se reequilibró:',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.from': 'De',
  'retirement.employeeData.accountActivity.page.list.detail.fundTransfer.to': 'A',
  'retirement.employeeData.accountActivity.page.list.detail.fundElection':
    'Los próximos aportes van a',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.preTax':
    'Antes de impuestos',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.roth': 'Roth',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.catchUp':
    'Aporte adicional',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.rothCatchUp':
    'Aporte adicional Roth',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.militaryMakeupPreTax':
    'Compensación por servicio militar, antes de impuestos',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.profitSharingElective':
    'Participación en las ganancias',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.source.safeHarborNonElective':
    'Puerto seguro (safe harbor)',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.weekly':
    'cada semana',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.biweekly':
    'cada dos semanas',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.semimonthly':
    'dos veces al mes',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.frequency.monthly':
    'cada mes',
  'retirement.employeeData.accountActivity.page.list.detail.salaryDeferral.estimatedComp':
    'Pago anual estimado:',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.label': 'Préstamo',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.amount': 'Importe:',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.moreInfo.message':
    'El préstamo muestra su saldo y sus pagos.',
  'retirement.employeeData.accountActivity.page.list.detail.loanInitiation.moreInfo.button':
    'Ir al préstamo',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status':
    'Reequilibrio automático: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status.on': 'activado',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.status.off':
    'desactivado',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.quarterly':
    'Cada trimestre; próximo: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.semiannually':
    'Dos veces al año; próximo: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoRebalance.frequency.annually':
    'Cada año; próximo: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status':
    'Aumento automático: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status.on': 'activado',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.status.off': 'desactivado',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.type.PRE':
    'Antes de impuestos',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.type.ROT': 'Roth',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.frequency': 'más cada vez',
  'retirement.employeeData.accountActivity.page.list.detail.autoIncrease.next': 'Próximo: {0}',
  'retirement.employeeData.accountActivity.page.list.detail.address': 'Nueva dirección',
  'retirement.employeeData.accountActivity.page.list.detail.bank': 'Nueva cuenta bancaria',
  'retirement.employeeData.accountActivity.page.list.detail.bank.checking': 'Cuenta de cheques',
  'retirement.employeeData.accountActivity.page.list.detail.bank.savings': 'Cuenta de ahorros',
  'retirement.employeeData.accountActivity.page.list.detail.distribution': 'pagados a',
  'retirement.employeeData.accountActivity.page.list.detail.delivery.electronic':
    'Los avisos del plan llegan ahora por vía electrónica.',
  'retirement.employeeData.accountActivity.page.list.detail.delivery.mail':
    'Los avisos del plan llegan ahora por correo postal.',
  'retirement.employeeData.accountActivity.page.list.detail.declined':
    'Eligió no participar en el plan.',
  'retirement.employeeData.accountActivity.page.list.detail.declined.until':
    'Se puede cambiar hasta el {0}.',
};
