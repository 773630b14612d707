import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.history.choose': '¿Qué ha pagado este año?',
  'setup.history.USE_CURRENT_YEAR': 'He pagado a alguien en {0}',
  'setup.history.USE_CURRENT_YEAR.text':
    'Seguiremos desde ahí. Necesitamos algunos archivos para que los impuestos de {0} sean correctos.',
  'setup.history.NOTHING_PAID': 'No he pagado a nadie en {0}',
  'setup.history.NOTHING_PAID.text': 'Su primera nómina con nosotros será la primera del año.',
  'setup.history.BEGIN_NEXT_YEAR': 'Empezaré con la primera nómina de {1}',
  'setup.history.BEGIN_NEXT_YEAR.text':
    'Su proveedor actual termina {0}, incluidos los formularios de impuestos de ese año.',
  'setup.history.optionMissing': 'Elija qué ha pagado este año.',
  'setup.history.recommended': '{0} (recomendado)',
  'setup.history.quarter': '¿Cuándo empezamos a presentar sus impuestos?',
  'setup.history.quarterMissing': 'Elija un trimestre.',
  'setup.history.quarterOf': 'Trimestre {0} de {1}',
  'setup.history.change': 'Cambiar',
  'setup.history.confirm': '¿Es correcto?',
  'setup.history.confirm.text':
    'Lo usamos para preparar sus impuestos. Cambiarlo después puede llevar unos días.',
  'setup.history.confirm.yes': 'Sí, continuar',

  'setup.history.is.notStarted': 'Necesitamos algunos archivos',
  'setup.history.is.notStarted.text':
    'Pida a su último proveedor de nómina los informes de todo el año.',
  'setup.history.is.actionNeeded': 'Todavía faltan algunos archivos',
  'setup.history.is.actionNeeded.text':
    'Envíe las nóminas y los archivos de impuestos que no figuren como recibidos, o pregúntenos si no los tiene. Después podrá continuar.',
  'setup.history.is.underReview': 'Estamos revisando sus archivos',
  'setup.history.is.underReview.text': 'Le escribiremos si falta algo. Todavía puede enviar más.',
  'setup.history.is.complete': 'Lo tenemos todo',
  'setup.history.is.complete.text': 'Recibimos sus nóminas anteriores.',
  'setup.history.is.extractionNoOptionalProducts': 'Nosotros conseguimos sus nóminas',
  'setup.history.is.extractionNoOptionalProducts.text':
    'Su último proveedor nos las envía. Usted solo envía lo que le pidamos.',
  'setup.history.is.extractionCompleteSelectedProduct': 'Ya tenemos sus nóminas',
  'setup.history.is.extractionCompleteSelectedProduct.text':
    'Su último proveedor nos las envió. Le escribiremos sobre los extras que eligió.',
  'setup.history.is.extractionCompleteNotSelectedProduct': 'Ya tenemos sus nóminas',
  'setup.history.is.extractionCompleteNotSelectedProduct.text':
    'Su último proveedor nos las envió. Si desea extras, pregúntenos.',
  'setup.history.is.extractionNotCompleteSelectedProduct': 'Nosotros conseguimos sus nóminas',
  'setup.history.is.extractionNotCompleteSelectedProduct.text':
    'Todavía necesitamos archivos suyos para los extras que eligió.',
  'setup.history.is.extractionNotCompleteNotSelectedProduct': 'Nosotros conseguimos sus nóminas',
  'setup.history.is.extractionNotCompleteNotSelectedProduct.text':
    'Su último proveedor nos las envía. Si quiere extras, envíe también sus archivos.',
  'setup.history.is.paidPeopleOptionalProductsComplete': 'Lo tenemos todo',
  'setup.history.is.paidPeopleOptionalProductsComplete.text':
    'Recibimos sus nóminas anteriores y los archivos de sus extras.',
  'setup.history.is.paidPeopleOptionalProductsNotComplete': 'Necesitamos algunos archivos',
  'setup.history.is.paidPeopleOptionalProductsNotComplete.text':
    'Envíe sus nóminas anteriores y los archivos de los extras que desee.',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteSelectedProduct':
    'Tenemos los archivos de sus extras',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteSelectedProduct.text':
    'No tiene nóminas anteriores que transferir.',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteNotSelectedProduct':
    'No queda nada que enviar',
  'setup.history.is.notPaidPeopleOptionalProductsCompleteNotSelectedProduct.text':
    'No eligió extras y no tiene nóminas anteriores que transferir.',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteSelectedProduct':
    'Necesitamos archivos para sus extras',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteSelectedProduct.text':
    'No tiene nóminas anteriores que transferir.',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteNotSelectedProduct':
    '¿Quiere algún extra?',
  'setup.history.is.notPaidPeopleOptionalProductsNotCompleteNotSelectedProduct.text':
    'Si es así, envíe sus archivos. Si no, no hay nada que enviar.',
  'setup.history.is.noFilesNeededNoPriorWageOrOptionalProduct': 'No hay nada que enviar',
  'setup.history.is.noFilesNeededNoPriorWageOrOptionalProduct.text':
    'No tiene nóminas anteriores que transferir.',

  'setup.files.payrolls.fileRowTitle': 'Nóminas',
  'setup.files.payrolls.fileRowSubtitle':
    'Elija qué contienen sus archivos. Un archivo puede contener varias cosas.',
  'setup.files.PAYROLL_REGISTERS.caption': 'Registros de nómina de {0}',
  'setup.files.PAYROLL_REGISTERS.description': 'Cada nómina, con el pago de cada persona.',
  'setup.files.YEAR_TO_DATE_WAGES.caption': 'Salarios acumulados de {0}',
  'setup.files.YEAR_TO_DATE_WAGES.description': 'De cada persona, por trimestre.',
  'setup.files.taxes.fileRowTitle': 'Impuestos',
  'setup.files.taxes.fileRowSubtitle': 'Lo que ha declarado y pagado.',
  'setup.files.QUARTERLY_RETURNS.caption': 'Declaraciones trimestrales de {0}',
  'setup.files.QUARTERLY_RETURNS.description':
    'El Formulario 941 y las declaraciones de sus estados.',
  'setup.files.TAX_LIABILITY.caption': 'Impuestos de este trimestre',
  'setup.files.TAX_LIABILITY.description': 'Lo que debe y lo que ya ha pagado.',
  'setup.files.benefits.fileRowTitle': 'Beneficios y tiempo libre',
  'setup.files.benefits.fileRowSubtitle': 'Si su empresa los tiene.',
  'setup.files.DEDUCTIONS.caption': 'Deducciones',
  'setup.files.DEDUCTIONS.description': 'Planes de salud, jubilación, embargos de salario.',
  'setup.files.TIME_OFF_BALANCES.caption': 'Tiempo libre',
  'setup.files.TIME_OFF_BALANCES.description': 'El saldo restante de cada persona.',
  'setup.files.WORKERS_COMPENSATION.caption': 'Seguro de accidentes laborales',
  'setup.files.WORKERS_COMPENSATION.description': 'La página de declaraciones de su póliza.',
  'setup.files.received': 'Recibido',
  'setup.files.examples': 'Ejemplos: {0}',
  'setup.files.example': 'Descargar un ejemplo',
  'setup.files.template': 'Descargar una plantilla',
  'setup.files.notSaved': 'El ejemplo no se descargó',

  'setup.files.send': 'Enviar archivos',
  'setup.files.pick': 'Archivos con sus nóminas anteriores',
  'setup.files.limits':
    'Hasta {0} archivos a la vez, {1} MB en total: PDF, Excel, Word, CSV, texto o ZIP.',
  'setup.files.policyEnd': 'Último día de su póliza de accidentes laborales',
  'setup.files.policyUntil': 'póliza hasta el {0}',
  'setup.files.upload': 'Enviar',
  'setup.files.sent': 'Sus archivos se han enviado.',
  'setup.files.remove': 'Quitar {0}',
  'setup.files.categoryMissing': 'Elija qué contienen estos archivos.',
  'setup.files.notSent': 'Algunos archivos no se enviaron: {0}.',
  'setup.files.failed': 'Este archivo no se envió. Inténtelo de nuevo.',
  'setup.files.maxBatchSize': 'Estos archivos son demasiado grandes en total. Quite algunos.',
  'setup.files.maxFileCount': 'Solo puede enviar {0} archivos a la vez. Quite algunos.',
  'setup.files.nameLengthLimit': 'El nombre del archivo tiene más de {0} caracteres. Cámbielo.',
  'setup.files.fileNameInUse':
    'Ya hay un archivo con este nombre. Cambie el nombre o quite este archivo.',
  'setup.files.wrongFileType': 'No se admite este tipo de archivo.',
  'setup.files.invalidFileName': 'Al nombre del archivo le falta la extensión, como “.pdf”.',
  'setup.files.slashNotAllowed': 'El nombre del archivo no puede estar vacío ni tener barras.',
  'setup.files.empty': 'El archivo está vacío. Elija otro.',

  'setup.files.uploaded': 'Sus archivos',
  'setup.files.deleteFile': 'Eliminar {0}',
  'setup.files.delete': '¿Eliminar este archivo?',
  'setup.files.delete.text': '“{0}” se quitará de los archivos que nos envió.',
  'setup.files.comments': 'Comentarios',
  'setup.files.generalComment': 'Todos los archivos',
  'setup.files.noneNeeded': 'No necesitamos archivos',
  'setup.files.noneNeeded.text':
    'No tiene nóminas anteriores que transferir. Si tiene dudas, pregúntenos.',
  'setup.files.askUs': 'Hablar con alguien',
};
