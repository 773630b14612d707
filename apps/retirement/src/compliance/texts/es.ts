import type { Key } from './en';

export const es: Record<Key, string> = {
  'retirement.test.adpAcp': 'Prueba ADP/ACP',
  'retirement.test.adpAcp.text':
    'Los empleados altamente remunerados no pueden ahorrar, ni recibir aportes equivalentes, a una tasa mucho mayor que los demás.',
  'retirement.test.adpAcp.hce': 'Empleados altamente remunerados',
  'retirement.test.adpAcp.nonHce': 'Los demás',
  'retirement.test.adpAcp.allowed': 'Límite para los altamente remunerados',
  'retirement.test.topHeavy': 'Prueba de concentración (top-heavy)',
  'retirement.test.topHeavy.text':
    'Dueños y directivos no pueden tener más del 60% de lo que hay en el plan.',
  'retirement.test.topHeavy.key': 'Dueños y directivos',
  'retirement.test.topHeavy.nonKey': 'Los demás',
  'retirement.test.topHeavy.tooltip':
    'Son los “empleados clave” del plan. Puede ver quiénes son en los datos de empleados.',
  'retirement.test.status.PASSED': 'Superada',
  'retirement.test.status.FAILED': 'No superada',
  'retirement.test.status.QNEC_TO_BE_FUNDED': 'Aporte pendiente',
  'retirement.test.status.CORRECTION_IN_PROGRESS': 'Corrección en curso',
  'retirement.test.status.CORRECTED': 'Corregida',
  'retirement.test.estimate': 'Una estimación de lo que va del año',
  'retirement.test.correctBy': 'Corríjala a más tardar el {0}.',
  'retirement.test.onItsWay':
    'El pago está en proceso. Cuando se complete, la prueba queda corregida.',
  'retirement.test.report': 'Descargar el informe',
  'retirement.compliance.container.previous.year.header': 'Pruebas de {0}',
  'retirement.compliance.container.previous.year.description':
    'El año terminó: estos resultados cuentan.',
  'retirement.compliance.current.header': 'Pruebas de {0}',
  'retirement.compliance.current.description':
    'Resultados hasta ahora. Cuentan cuando termine el año.',
  'retirement.compliance.running':
    'Las pruebas están en curso. Los resultados aparecerán automáticamente.',
  'retirement.compliance.none': 'Este plan no necesita pruebas',
  'retirement.compliance.noneText': 'Si alguna vez las necesita, verá aquí los resultados.',
  'retirement.compliance.pooled': 'El proveedor del plan se ocupa de las pruebas',
  'retirement.compliance.pooledText':
    'El suyo es un plan agrupado. El proveedor le avisará si usted tiene que hacer algo.',
  'retirement.compliance.collapse.section.corrections': 'Corregir la prueba',

  'retirement.compliance.banner.reportError.title': 'No se pudo descargar el informe',
  'retirement.compliance.banner.reportError.message': 'Inténtelo de nuevo en un momento.',
  'retirement.compliance.dashboard.toastNotification':
    'Las pruebas vuelven a hacerse, con sus datos nuevos.',
  'retirement.compliance.dashboard.testRunningDialog.header': 'Las pruebas están en curso',
  'retirement.compliance.dashboard.testRunningDialog.description':
    'Cambiaron datos de empleados, así que las repetimos. Puede quedarse aquí: los resultados aparecerán automáticamente.',
  'retirement.compliance.dashboard.testRunningDialog.button': 'Entendido',
  'retirement.compliance.banner.missingData.title': 'Faltan datos de algunos empleados',
  'retirement.compliance.banner.missingData.message':
    'Los informes anuales del plan usan estos datos. Complételos para que sean correctos.',
  'retirement.compliance.banner.missingData.onlyRead':
    'Los informes anuales del plan usan estos datos. Un administrador de la empresa puede completar los que faltan.',
  'retirement.compliance.banner.missingData.companies': 'Faltan datos en {0}.',
  'retirement.compliance.banner.missingData.button': 'Completar los datos',
  'retirement.compliance.banner.noMissingData.title': 'Los datos de sus empleados están completos',
  'retirement.compliance.banner.noMissingData.message':
    'Los informes anuales del plan usan estos datos. Manténgalos al día para que sigan siendo correctos.',
  'retirement.compliance.banner.noMissingData.button': 'Ver los datos de empleados',
  'retirement.compliance.container.annual.forms.8955.tile.label': 'Formulario 8955-SSA de {0}',
  'retirement.compliance.container.annual.forms.8955.tile.description':
    'Informa de exempleados que todavía tienen dinero adquirido en el plan.',
  'retirement.compliance.container.annual.forms.8955.tile.button': 'Abrir el formulario',
  'retirement.compliance.classic': 'Aplicación anterior',
  'retirement.compliance.collapsableForm.header': 'Formularios anuales',
  'retirement.compliance.collapsableForm.caption':
    'Los formularios están en la aplicación de jubilación anterior',
  'retirement.compliance.collapsableForm.description': 'Todavía no están aquí.',
  'retirement.compliance.collapsableForm.description.mobile':
    'Ábrala en una computadora: no está hecha para el teléfono.',
  'retirement.compliance.collapsableForm.link': 'Abrirla',

  'retirement.compliance.fundQnecNotification.caption':
    'Hay un aporte pendiente por la prueba no superada',
  'retirement.compliance.fundQnecNotification.description':
    'Corrige la prueba ADP/ACP del año pasado. Envíelo a más tardar el {0}.',
  'retirement.compliance.card.adpacp.notification.caption': 'Todavía puede superar esta prueba',
  'retirement.compliance.card.adpacp.notification.strategic.description':
    'Pregunte a su especialista, {0}, qué puede hacer: llame al {1} o escriba a {2}.',
  'retirement.compliance.card.adpacp.notification.hubOrAICPA.description':
    'Pregunte a un especialista qué puede hacer: llame al {0} o escriba a {1}.',
  'retirement.compliance.card.adpacp.notification.default.description.hyperlink':
    'Pregúntenos en el chat',
  'retirement.compliance.card.adpacp.notification.default.description': 'qué puede hacer.',
  'retirement.compliance.card.topHeavy.notification.caption': 'Puede hacer falta un aporte mínimo',
  'retirement.compliance.card.topHeavy.notification.strategic.description':
    'Pregunte a su especialista, {0}, cómo prepararse: llame al {1} o escriba a {2}.',
  'retirement.compliance.card.topHeavy.notification.hubOrAICPA.description':
    'Pregunte a un especialista cómo prepararse: llame al {0} o escriba a {1}.',
  'retirement.compliance.card.topHeavy.notification.default.description.hyperlink':
    'Pregúntenos en el chat',
  'retirement.compliance.card.topHeavy.notification.default.description': 'cómo prepararse.',
  'retirement.compliance.qnecToBeFundedMissed.loadingSpecialist': 'Cargando los datos de contacto',
  'retirement.compliance.qnecToBeFundedMissed.loadedSpecialist': 'Datos de contacto cargados',
  'retirement.compliance.qnecToBeFundedMissed.caption': 'El plazo del aporte ya pasó',
  'retirement.compliance.qnecToBeFundedMissed.descriptionStrategic':
    'Ya no puede enviarlo desde aquí. Pregunte a su especialista, {2}, qué hacer ahora: escriba a {0} o llame al {1}.',
  'retirement.compliance.qnecToBeFundedMissed.descriptionHubAicpa':
    'Ya no puede enviarlo desde aquí. Pregunte a un especialista qué hacer ahora: escriba a {0} o llame al {1}.',
  'retirement.compliance.qnecToBeFundedMissed.descriptionEveryone.chatbotLink':
    'Pregúntenos en el chat',
  'retirement.compliance.qnecToBeFundedMissed.descriptionEveryone.remainder':
    'qué hacer ahora: ya no se puede enviar desde aquí.',
  'retirement.compliance.correctionDeadlineMissed.loadingSpecialist':
    'Cargando los datos de contacto',
  'retirement.compliance.correctionDeadlineMissed.loadedSpecialist': 'Datos de contacto cargados',
  'retirement.compliance.correctionDeadlineMissed.caption':
    'El plazo para corregir esta prueba ya pasó',
  'retirement.compliance.correctionDeadlineMissed.descriptionStrategic':
    'Ya no puede corregirla desde aquí. Pregunte a su especialista, {2}, qué hacer ahora: escriba a {0} o llame al {1}.',
  'retirement.compliance.correctionDeadlineMissed.descriptionHubAicpa':
    'Ya no puede corregirla desde aquí. Pregunte a un especialista qué hacer ahora: escriba a {0} o llame al {1}.',
  'retirement.compliance.correctionDeadlineMissed.descriptionEveryone.chatbotLink':
    'Pregúntenos en el chat',
  'retirement.compliance.correctionDeadlineMissed.descriptionEveryone.remainder':
    'qué hacer ahora: ya no se puede corregir desde aquí.',

  'retirement.correction.step.verify': 'Verificar',
  'retirement.correction.step.choose': 'Elegir',
  'retirement.correction.step.fund': 'Aporte',
  'retirement.correction.step.review': 'Revisar',
  'retirement.correction.nextUpLabel': 'A continuación:',
  'retirement.correction.returnToLabel': 'Volver a:',
  'retirement.correctComplianceTest.button.back': 'Atrás',
  'retirement.correction.none': 'No hay nada que corregir',
  'retirement.correction.noneText': 'Encontrará los resultados de sus pruebas en “Cumplimiento”.',
  'retirement.correction.running': 'Las pruebas están en curso',
  'retirement.correction.runningText':
    'Vuelva cuando terminen: lo que hay que corregir puede cambiar.',
  'retirement.correction.lacksData': 'Cuando sus datos estén completos, las pruebas se repiten.',
  'retirement.correction.save': 'Enviar la corrección',
  'retirement.correction.unknown': 'No sabemos si su corrección se envió',
  'retirement.correction.notArrived': 'Su corrección no se envió',
  'retirement.correction.overtaken': 'Alguien ya corrigió esta prueba. No se envió nada.',
  'retirement.correction.changed':
    'Los importes cambiaron después de que abrió esta página, así que no se envió nada. Revíselos y envíe la corrección.',

  'retirement.verifyStepPage.banner.title':
    'Primero asegúrese de que los datos de sus empleados son correctos',
  'retirement.verifyStepPage.banner.message':
    'El salario, las horas, la propiedad y los lazos familiares determinan quién es altamente remunerado, y cuánto cuesta corregir la prueba.',
  'retirement.verifyStepPage.checkbox.label': 'Revisé los datos de los empleados y son correctos.',
  'retirement.verifyStepPage.button.continue.label': 'Elegir cómo corregirla',
  'retirement.verifyStepPage.button.continue.label.fundQnec': 'Ver el aporte pendiente',
  'retirement.verifyStepPage.button.continue': 'Continuar',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.partOne': 'Su aporte de',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.placeholder': 'una parte de su pago',
  'retirement.verifyStepPage.distribute.banner.title.fundQnec.partTwo': 'corrige la prueba',
  'retirement.verifyStepPage.distribute.banner.message.fundQnec':
    'Lo reciben los empleados de abajo, que no son altamente remunerados. Les pertenece por completo desde el primer momento.',
  'retirement.verifyStepPage.distribute.button.back.label': 'Verificar los datos de empleados',
  'retirement.verifyStepPage.distribute.button.continue.label': 'Revisar y enviar',
  'retirement.verifyStepPage.distribute.banner.button': 'Elegir',
  'retirement.correction.choose': '¿Cómo quiere corregir la prueba?',
  'retirement.correction.chosen': 'Elegido',
  'retirement.correction.gifts': 'Los empleados reciben',
  'retirement.correction.refunds': 'Se devuelve a los empleados',
  'retirement.correction.outOfForfeitures': 'Incluye {0} de fondos no adquiridos',
  'retirement.correction.qnec': 'Aportar para los demás empleados',
  'retirement.correction.qnecText':
    'Los empleados que no son altamente remunerados reciben un aporte de usted. Les pertenece por completo desde el primer momento.',
  'retirement.correction.refund': 'Devolver a los altamente remunerados',
  'retirement.correction.refundText':
    'Se les devuelven los aportes que sobran, que pagan impuestos como ingreso.',
  'retirement.correction.minimum': 'Aportar el mínimo',
  'retirement.correction.minimumText':
    'Los empleados que no son dueños ni directivos y recibieron menos del mínimo reciben la diferencia.',
  'retirement.correction.profit_share': 'Hacer un aporte de participación en las ganancias',
  'retirement.correction.profit_shareText':
    'Todos reciben el mismo porcentaje de su salario, también los dueños y directivos.',

  'retirement.topHeavyVerifyStep.banner.title':
    'Primero asegúrese de que los datos de sus empleados son correctos',
  'retirement.topHeavyVerifyStep.banner.message':
    'Los dueños, los directivos y sus familias deciden si el plan está concentrado, y quién recibe un aporte mínimo.',
  'retirement.topHeavyVerifyStep.checkbox.label':
    'Revisé los datos de los empleados y son correctos.',
  'retirement.topHeavyVerifyStep.button.continue.label': 'Elegir cómo corregirlo',
  'retirement.topHeavyVerifyStep.button.continue': 'Continuar',
  'retirement.topHeavy.correction.table.profitSharingDetails.label': 'Porcentaje de su pago',
  'retirement.topHeavy.correction.table.profitSharingDetails.updateButton': 'Actualizar',
  'retirement.topHeavy.correction.table.profitSharingDetails.error.nan':
    'Escriba un número de {0} a {1}.',
  'retirement.topHeavy.correction.table.profitSharingDetails.error.precise':
    'Escriba como máximo dos decimales.',
  'retirement.adpAcp.notification.platinumAccount.description':
    '¿Tiene dudas? {0} le ayuda a decidir antes del {3}: llame al {1} o escriba a {2}.',
  'retirement.adpAcp.notification.hub.description':
    '¿Tiene dudas? Escriba a {0} o llame al {1} antes del {2}.',
  'retirement.adpAcp.notification.AICPA.description':
    '¿Tiene dudas? Escriba a {0} o llame al {1} antes del {2}.',
  'retirement.topHeavy.notification.platinumAccount.description':
    '¿Tiene dudas? {0} le ayuda a decidir antes del {3}: llame al {1} o escriba a {2}.',
  'retirement.topHeavy.notification.hub.description':
    '¿Tiene dudas? Escriba a {0} o llame al {1} antes del {2}.',
  'retirement.topHeavy.notification.AICPA.description':
    '¿Tiene dudas? Escriba a {0} o llame al {1} antes del {2}.',

  'retirement.correction.people': 'Empleados incluidos',
  'retirement.correction.peopleList': 'Empleados y lo que reciben',
  'retirement.correction.peopleNone': 'No hay empleados incluidos',
  'retirement.correction.name': 'Empleado',
  'retirement.correction.amount': 'Importe',
  'retirement.compliance.employeeTable.id': 'ID',
  'retirement.correction.sums': 'Totales',
  'retirement.corrections.stepThree.subTotal': 'Aporte',
  'retirement.corrections.stepThree.priorYearForfeitures': 'De fondos no adquiridos',
  'retirement.correction.forfeitures.tooltip':
    'Dinero que exempleados dejaron en el plan porque todavía no les pertenecía. Cubre una parte del aporte.',
  'retirement.corrections.stepThree.totalBanner.header': 'Usted paga',
  'retirement.corrections.stepThree.totalBanner.description':
    'Se debitará de su cuenta bancaria {0}.',
  'retirement.correction.refunded': 'Se devuelve',
  'retirement.correction.refundedText':
    'Las devoluciones salen de las cuentas de los empleados altamente remunerados. No se debita nada de su cuenta bancaria.',

  'retirement.confirmationPage.qnec.header': 'Su aporte está en proceso',
  'retirement.confirmationPage.qnec.message':
    'La prueba queda corregida cuando llegue a las cuentas. Cumplió con el plazo del {0}.',
  'retirement.confirmationPage.refund.header': 'La devolución está en proceso',
  'retirement.confirmationPage.refund.message':
    'La prueba queda corregida cuando todos la reciban. Cumplió con el plazo del {0}.',
  'retirement.confirmationPage.minimum.header': 'El aporte mínimo está en proceso',
  'retirement.confirmationPage.minimum.message':
    'La prueba queda corregida cuando llegue a las cuentas. Cumplió con el plazo del {0}.',
  'retirement.confirmationPage.profit_share.header':
    'El aporte de participación en las ganancias está en proceso',
  'retirement.confirmationPage.profit_share.message':
    'La prueba queda corregida cuando llegue a las cuentas. Cumplió con el plazo del {0}.',
  'retirement.correction.back': 'Volver a cumplimiento',
};
