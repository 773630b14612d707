import type { Key } from './en';

export const es: Record<Key, string> = {
  'retirement.contributionType.profit_share': 'Participación en las ganancias',
  'retirement.contributionType.non_elective': 'Puerto seguro (safe harbor)',
  'retirement.contributionType.discretionary_year_end_match': 'Aporte equivalente de fin de año',
  'retirement.contributionType.forfeiture': 'Reparto de fondos no adquiridos',
  'retirement.contributionType.qnec': 'Corrección de una prueba',
  'retirement.contributionType.top_heavy': 'Mínimo por concentración',
  'retirement.allocationStatus.complete': 'Completo',
  'retirement.allocationStatus.processing': 'En proceso',
  'retirement.allocationStatus.negative_allocation': 'Importes negativos',
  'retirement.allocationStatus.no_email_address': 'Falta el correo',
  'retirement.allocationStatus.opted_out_auto_ach': 'Falta la fecha del débito',
  'retirement.allocationStatus.cancelled': 'Cancelado',
  'retirement.quarter.1': '1.er trimestre de {0}',
  'retirement.quarter.2': '2.º trimestre de {0}',
  'retirement.quarter.3': '3.er trimestre de {0}',
  'retirement.quarter.4': '4.º trimestre de {0}',

  'retirement.erContributions': 'Sus aportes',
  'retirement.erContributions.banner': 'Aportes fuera de la nómina',
  'retirement.erContributions.banner.text': 'Vea lo que aporta además de sus nóminas.',
  'retirement.erContributions.banner.make':
    'Haga un aporte de participación en las ganancias para todos en el plan. Verá la parte de cada persona antes de enviarlo.',
  'retirement.erContributions.make': 'Hacer un aporte',
  'retirement.erContributions.export': 'Exportar',
  'retirement.erContributions.none': 'Todavía no hay aportes',
  'retirement.erContributions.noneText': 'Aquí aparecen los aportes que hace fuera de la nómina.',
  'retirement.erContributions.type': 'Aporte',
  'retirement.erContributions.period': 'Período',
  'retirement.erContributions.achDate': 'Fecha del débito',
  'retirement.erContributions.total': 'Total',
  'retirement.erContributions.status': 'Estado',
  'retirement.erContributions.actions': 'Acciones',
  'retirement.erContributions.three.dots.menu.title': 'Acciones para {0}',
  'retirement.erContributions.flyout.viewDetails': 'Ver los detalles',
  'retirement.erContributions.actions.manage': 'Administrar',
  'retirement.erContributions.back': 'Volver a los aportes del empleador',
  'retirement.erContributions.missingData.button': 'Completar los datos',

  'retirement.employerContributions.ps.alreadyFunded.dialog.annual.header':
    'Ya hizo un aporte de participación en las ganancias para ese año',
  'retirement.employerContributions.ps.alreadyFunded.dialog.monQtr.header':
    'Ya hizo un aporte de participación en las ganancias por este período',
  'retirement.employerContributions.ye.alreadyFunded.dialog.annual.header':
    'Ya hizo un aporte equivalente para ese año',
  'retirement.employerContributions.alreadyFunded.dialog.annual.bodyText':
    'Solo puede hacer uno por año.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.monthly.bodyText':
    'Solo puede hacer uno por mes. Elija otro mes o cancele primero el aporte existente.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.quarterly.bodyText':
    'Solo puede hacer uno por trimestre. Elija otro trimestre o cancele primero el aporte existente.',
  'retirement.employerContributions.ps.alreadyFunded.dialog.goBack.button': 'Volver',
  'retirement.employerContributions.ye.alreadyFunded.dialog.goIt.button': 'Entendido',
  'retirement.employerContributions.ps.alreadyFunded.dialog.viewContribution.button':
    'Ver el aporte',

  'retirement.contribution.title': '{0}, {1}',
  'retirement.employerContributions.erContributionDetails.contributionComplete.banner.heading':
    'Este aporte está completo',
  'retirement.employerContributions.erContributionDetails.contributionComplete.banner.content':
    'Se calculó el {0}. La parte de cada persona está en su cuenta.',
  'retirement.employerContributions.erContributionDetails.contributionComplete.forfeitures.banner.heading':
    'Estos fondos no adquiridos se repartieron',
  'retirement.employerContributions.erContributionDetails.contributionComplete.forfeitures.banner.content':
    'Este dinero está ahora en las cuentas de los empleados de abajo.',
  'retirement.employerContributions.erContributionDetails.actionNeeded.banner.heading':
    'Este aporte necesita su atención',
  'retirement.employerContributions.erContributionDetails.actionNeeded.banner.content':
    'Hasta entonces no se debita nada de su cuenta bancaria.',
  'retirement.contribution.negative_allocation':
    'La parte de un empleado es negativa, así que no se debita nada de su cuenta bancaria. Cancele este aporte y haga uno nuevo.',
  'retirement.contribution.no_email_address':
    'No tenemos un correo electrónico para avisar del débito. Elija la fecha del débito para continuar.',
  'retirement.contribution.opted_out_auto_ach':
    'Su empresa no acepta débitos automáticos. Elija la fecha del débito para continuar.',
  'retirement.contribution.onHold': 'Este aporte está en espera',
  'retirement.contribution.onHoldText':
    'No se debita nada de su cuenta bancaria hasta que lo revise alguien de su empresa que pueda cambiar los aportes.',
  'retirement.contribution.completeText': 'La parte de cada persona está en su cuenta.',
  'retirement.contribution.processing': 'Este aporte está en proceso',
  'retirement.contribution.processingText': 'El débito de su cuenta bancaria será el {0}.',
  'retirement.contribution.undatedText': 'Se debitará de su cuenta bancaria.',
  'retirement.contribution.forfeitedText':
    'Se paga con fondos no adquiridos: no se debitará nada de su cuenta bancaria.',
  'retirement.contribution.cancelled': 'Este aporte se ha cancelado',
  'retirement.contribution.cancelledText': 'Nadie recibe nada de él.',
  'retirement.employerContributions.erContributionDetails.banner.printAllocation.button':
    'Imprimir el reparto',
  'retirement.contribution.changeDate': 'Cambiar la fecha del débito',
  'retirement.contribution.changeDateText': 'En esta fecha se debita de su cuenta bancaria.',
  'retirement.contribution.dateRefused':
    'No se puede debitar en esta fecha. Elija un día hábil con al menos dos días de antelación y dentro de los próximos tres meses.',
  'retirement.contribution.closed': 'Este aporte ya no se puede cambiar.',
  'retirement.contribution.dateSaved': 'Fecha del débito cambiada',
  'retirement.contribution.cancel': 'Cancelar el aporte',
  'retirement.contribution.cancelText':
    '{0}: no se debita nada de su cuenta bancaria y nadie recibe nada.',
  'retirement.contribution.cancelHeader': '¿Cancelar este aporte?',
  'retirement.contribution.keep': 'Conservarlo',

  'retirement.employerContributions.erContributionDetails.missingData.caption':
    'Excluidos por datos faltantes: {0}',
  'retirement.employerContributions.erContributionDetails.missingData.others': 'y {0} más',
  'retirement.employerContributions.erContributionDetails.missingData.desc.run.again.allowed':
    'Complete sus datos y vuelva a calcular las partes.',
  'retirement.employerContributions.erContributionDetails.missingData.desc.cancel.first':
    'Complete sus datos, cancele este aporte y haga uno nuevo.',
  'retirement.employerContributions.erContributionDetails.missingData.desc.no.run.again':
    'Este aporte ya no se puede cambiar. Complete sus datos para el próximo.',

  'retirement.allocation.sums': 'Totales',
  'retirement.allocation.total': 'Los empleados reciben',
  'retirement.allocation.forfeited': 'De fondos no adquiridos',
  'retirement.allocation.funded': 'Usted paga',
  'retirement.allocation.account': 'Se debita de',
  'retirement.allocation.help': 'Cómo se calcula',
  'retirement.allocation.integrated': 'Integración con el Seguro Social',
  'retirement.allocation.taxableWageBase': 'Base salarial del Seguro Social',
  'retirement.allocation.percentSocialSecurity': 'Porcentaje que usa el plan',
  'retirement.allocation.selectedWageBase': 'Base salarial del plan',
  'retirement.allocation.wagesAndExcess': 'Salario, más lo que supera la base',
  'retirement.allocation.maxPermittedDisparity': 'Disparidad máxima permitida',
  'retirement.allocation.maxIntegrationAmount': 'Importe integrado máximo',
  'retirement.allocation.safeHarborNecPercent': 'Aporte de puerto seguro',
  'retirement.allocation.integratedProfitShare': 'Importe integrado',
  'retirement.allocation.proRataProfitShare': 'Importe restante, según el salario',

  'retirement.shares': 'La parte de cada persona',
  'retirement.shares.none': 'Nadie recibe una parte',
  'retirement.shares.noneText': 'Nadie del plan cobró en este período.',
  'retirement.shares.name': 'Empleado',
  'retirement.shares.id': 'ID: {0}',
  'retirement.shares.wages': 'Salario',
  'retirement.shares.wagesPercent': '% del salario total',
  'retirement.shares.deferral': 'Aportes de empleados',
  'retirement.shares.deferralPercent': '% del salario',
  'retirement.shares.matchPercent': 'Aporte equivalente hasta ahora, % del salario',
  'retirement.shares.matchBefore': 'Aporte equivalente hasta ahora',
  'retirement.shares.rate': '% del salario',
  'retirement.shares.total': 'Reciben',
  'retirement.shares.matchAfter': 'Aporte equivalente después de este',
  'retirement.shares.forfeited': 'Fondos no adquiridos',
  'retirement.shares.funded': 'Usted paga',
  'retirement.shares.room': 'Disponible hasta el límite anual',

  'retirement.make.card': '¿Qué quiere aportar?',
  'retirement.make.cardText': 'Verá la parte de cada persona antes de enviar algo.',
  'retirement.make.type': 'Aporte',
  'retirement.make.profit_share':
    'Participación en las ganancias: todos reciben una parte según su salario',
  'retirement.make.match':
    'Aporte equivalente de fin de año: los empleados que aportaron reciben un aporte adicional',
  'retirement.make.inputType': '¿Cuánto?',
  'retirement.make.percentOfPay': 'Un porcentaje del salario de cada persona',
  'retirement.make.percentOfDeferrals': 'Un porcentaje de los aportes de cada persona',
  'retirement.make.dollars': 'Un importe total',
  'retirement.make.percent': 'Porcentaje',
  'retirement.make.amount': 'Importe en dólares',
  'retirement.make.percentWrong': 'Escriba un porcentaje de hasta 100, como 3 o 2.5.',
  'retirement.make.amountWrong': 'Escriba un importe, como 12,500.',
  'retirement.make.frequency': 'Para',
  'retirement.make.annual': 'Un año',
  'retirement.make.quarterly': 'Un trimestre',
  'retirement.make.monthly': 'Un mes',
  'retirement.make.period': 'Período',
  'retirement.make.given': '{0} (ya aportado)',
  'retirement.make.workOut': 'Calcular las partes',
  'retirement.make.send': 'Enviar el aporte',
  'retirement.make.unknown': 'No sabemos si su aporte se envió',
  'retirement.make.notArrived': 'Su aporte no se envió',
  'retirement.make.sent': 'Su aporte está en proceso',
  'retirement.make.sentDay': 'El débito de su cuenta bancaria será el {0}.',
  'retirement.make.sentNumber': 'Número de confirmación: {0}',

  'retirement.noBankAccount.error.caption': 'No hay una cuenta bancaria para el débito',
  'retirement.noBankAccount.error.description.first': 'Abra',
  'retirement.noBankAccount.error.description.companyDetails': 'Configuración de la empresa',
  'retirement.noBankAccount.error.description.select': 'y elija',
  'retirement.noBankAccount.error.description.bankAccounts': 'Cuentas bancarias.',
  'retirement.noBankAccount.error.description.comeBack2': 'Agregue una cuenta y vuelva.',

  'retirement.erContributions.calculatedProfitShareTable.415limit.caption':
    'Esto supera el límite legal',
  'retirement.erContributions.calculatedProfitShareTable.415limit.strategicAccounts':
    'Con {0}, al menos un empleado superaría el límite anual, así que excluimos lo que sobra. Llame a {1} al {2} o escriba a',
  'retirement.erContributions.calculatedProfitShareTable.415limit.hubAicpa':
    'Con {0}, al menos un empleado superaría el límite anual, así que excluimos lo que sobra. Llame al {1} o escriba a',
  'retirement.erContributions.calculatedProfitShareTable.415limit.partOne':
    'Con {0}, al menos un empleado superaría el límite anual, así que excluimos lo que sobra.',
  'retirement.erContributions.calculatedProfitShareTable.openChatbot':
    'Hable con nosotros por chat',
  'retirement.erContributions.calculatedProfitShareTable.415limit.partTwo': 'si tiene preguntas.',
};
