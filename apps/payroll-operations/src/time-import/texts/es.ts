import type { Key } from './en';

export const es: Record<Key, string> = {
  'timeImport.upload.title': 'Importar horas',
  'timeImport.upload.text':
    'Elija un archivo de su reloj de control o de su hoja de cálculo. Usted lo revisa todo antes de que pase a la nómina.',
  'timeImport.upload.needs':
    'Tiene que ser un archivo CSV con los nombres de las columnas en la primera fila y luego una fila por persona.',
  'timeImport.upload.example': 'Ejemplo',
  'timeImport.upload.file': 'Archivo con las horas',
  'timeImport.upload.other': 'Elegir otro archivo',
  'timeImport.upload.back': 'Volver a la revisión',

  'timeImport.analyzingModal.header': 'Leemos su archivo',
  'timeImport.analyzingModal.busy': 'Leyendo su archivo…',
  'timeImport.analyzingModal.done': 'Se leyó su archivo.',
  'timeImport.analyzingModal.caption':
    'Comparamos los nombres y las columnas con su nómina. Tardará un momento.',
  'timeImport.analyzingModal.errorCaption': 'No pudimos leer este archivo.',
  'timeImport.analyzingModal.tryAgainLater': 'Inténtelo más tarde.',
  'timeImport.analyzingModal.cancelButton': 'Cancelar',
  'timeImport.analyzingModal.retryButton': 'Intentar de nuevo',

  'timeImport.review.title': 'Revise las horas',
  'timeImport.review.file': 'De {0}',
  'timeImport.review.checks': 'Personas',
  'timeImport.review.hours': 'Horas',
  'timeImport.review.amounts': 'Importes',
  'timeImport.review.gross': 'Pago bruto',
  'timeImport.review.issue': 'Hay que revisar una entrada',
  'timeImport.review.issues': 'Hay que revisar {0} entradas',
  'timeImport.review.issuesText':
    'Corríjalas o exclúyalas. Después las horas pueden pasar a la nómina.',
  'timeImport.review.otherDays': 'Este archivo tiene otros días que la nómina',
  'timeImport.review.otherDaysText': 'Es de {0}. Si no es correcto, elija otro archivo.',
  'timeImport.review.replaced': 'Este archivo reemplazará pagos que ya están en la nómina',
  'timeImport.review.replacedText': '{0}. Para conservarlos, deje fuera a estas personas.',
  'timeImport.review.staying': 'La nómina tiene horas que no están en este archivo',
  'timeImport.review.stayingText':
    '{0}. Estas horas también se pagarán. Si no es correcto, cámbielas en la nómina.',
  'timeImport.review.more': '{0} y {1} más',
  'timeImport.review.fixIssues': 'Corregir',
  'timeImport.review.all': 'Revisar todas las entradas',
  'timeImport.review.entries': 'Entradas',
  'timeImport.review.empty': 'En este archivo nadie tiene horas',
  'timeImport.review.emptyText': 'Elija otro archivo o ingrese las horas usted mismo.',
  'timeImport.review.add': 'Agregar a la nómina',
  'timeImport.review.busy': 'Se están guardando las horas…',

  'timeImport.column.name': 'Nombre',
  'timeImport.column.number': 'ID',
  'timeImport.column.status': 'Estado',
  'timeImport.status.faulty': 'Por revisar',
  'timeImport.status.open': 'Lista',
  'timeImport.status.noted': 'Con salario: horas anotadas, no pagadas',
  'timeImport.status.leftOut': 'Excluida',
  'timeImport.status.sent': 'Enviada, sin confirmar',
  'timeImport.status.saved': 'En la nómina',

  'timeImport.unknown.title': 'Su empresa no tiene ningún ingreso llamado “{0}”',
  'timeImport.unknown.label': 'Importar “{0}” como',
  'timeImport.unknown.choose': 'Elija un ingreso',
  'timeImport.unknown.leaveOut': 'No importarla',

  'timeImport.progressHeader.caption': 'Entradas por revisar',
  'timeImport.progressHeader.issuesCompleted': '{0} de {1} listas',
  'timeImport.progressHeader.description': 'Elija un nombre para corregir su entrada.',
  'timeImport.progressHeader.percentCompleted': '{0}% completado',

  'timeImport.editEntry.title': 'Editar la entrada',
  'timeImport.editEntry.written': 'En el archivo: {0}',
  'timeImport.editEntry.worker': '¿De quién son estas horas?',
  'timeImport.editEntry.totalHours': 'Total de horas',
  'timeImport.editEntry.totalAmount': 'Importe total',
  'timeImport.editEntry.salary':
    'Esta persona tiene un salario, así que las horas se anotan, pero no se pagan.',
  'timeImport.editEntry.leaveOut': 'Excluir',
  'timeImport.editEntry.save': 'Listo',

  'timeImport.workerSelector.noWorkersAvailable': 'Todos los de esta nómina ya tienen horas',
  'timeImport.workerSelector.id': 'ID',
  'timeImport.workerSelector.blankWorkerName': 'Sin nombre',
  'timeImport.workerSelector.selectorEmptyState': 'Elija a una persona',

  'timeImport.fault.worker':
    'No está claro de quién son estas horas. Elija a la persona o exclúyalas.',
  'timeImport.fault.twice':
    'El archivo tiene otras horas de esta persona. Elija a otra o excluya estas.',
  'timeImport.fault.number': '“{0}” no es un número. Ingrese uno, como 38.5.',
  'timeImport.fault.tooMany': 'Este período de pago tiene solo {0} horas. Ingrese menos.',
  'timeImport.fault.tooLarge': 'Este importe es demasiado alto. Ingrese menos.',
  'timeImport.fault.negative':
    'Las horas no pueden ser negativas. Ingrese las que trabajó esta persona.',
  'timeImport.fault.notByHour':
    'A esta persona no se le paga por hora. Borre esto e ingrese su pago en la nómina.',
  'timeImport.fault.noCheck':
    'No hay ningún cheque al que agregar estas horas. Exclúyalas e ingréselas en la nómina.',
  'timeImport.fault.hiddenAmount':
    'Estas horas no se pagarían: en su lugar, el cheque tiene un importe que usted no puede ver. Exclúyalas y consulte a alguien que pueda ver los pagos.',
  'timeImport.fault.noAmounts':
    'Usted no tiene acceso a los pagos, así que no puede importar importes. Borre esto o elija un archivo sin importes.',
  'timeImport.fault.notSaved': 'Esto no se guardó. Inténtelo de nuevo.',

  'timeImport.highlightedItemsDialog.caption': 'Todavía hay entradas por revisar',
  'timeImport.highlightedItemsDialog.description':
    'Corríjalas o exclúyalas. Después todo puede pasar a la nómina.',
  'timeImport.highlightedItemsDialog.okButton': 'Aceptar',
  'timeImport.payEnteredDialog.caption': 'Se ingresaron pagos durante su revisión',
  'timeImport.payEnteredDialog.description':
    'Este archivo los reemplazaría: {0}. Deje fuera a estas personas para conservarlos, o agregue el archivo otra vez para reemplazarlos.',
  'timeImport.retrySaveChecksDialog.title': 'No pudimos terminar la importación',
  'timeImport.retrySaveChecksDialog.text':
    'Lo que ya se guardó se conserva. Inténtelo de nuevo para seguir desde ahí.',
  'timeImport.retrySaveChecksDialog.retryButton': 'Intentar de nuevo',
  'timeImport.retrySaveChecksDialog.closeButton': 'Cerrar',
  'timeImport.dirtyPrompt.title': '¿Salir sin agregar estas horas?',
  'timeImport.dirtyPrompt.body': 'Se perderán sus correcciones. El archivo no cambiará.',
  'timeImport.dirtyPrompt.someTitle': '¿Salir antes de que se agreguen todas las horas?',
  'timeImport.dirtyPrompt.someBody':
    'Es posible que algunas ya estén en la nómina. Revísela o importe el archivo otra vez: las horas de nadie se agregan dos veces.',

  'timeImport.multipleMessageManager.goThere': 'Ir allí',
  'timeImport.message.imported': 'Horas importadas',
  'timeImport.message.importedText': 'Una persona tiene horas de {0}.',
  'timeImport.message.importedTexts': '{1} personas tienen horas de {0}.',
  'timeImport.filter.name': 'Con cheque',
};
