import type { Key } from './en';
import { es as imports } from './imports/es';
import { es as ledger } from './ledger/es';
import { es as places } from './places/es';
import { es as profile } from './profile/es';
import { es as taxes } from './taxes/es';
import { es as units } from './units/es';

export const es: Record<Key, string> = {
  ...imports,
  ...ledger,
  ...places,
  ...profile,
  ...taxes,
  ...units,
  'company.settings.title': 'Configuración de la empresa',
  'company.settings.none': 'No hay nada que configurar aquí',
  'company.settings.noneText':
    'Si necesita ver o cambiar la configuración, pídaselo a un administrador de su empresa.',

  'company.packages.title': 'Paquetes y entregas',
  'company.packages.client': 'Elegir otra empresa',
  'company.packages.none': 'Aún no hay entregas',
  'company.packages.noneText':
    'Cuando imprimamos cheques o informes para esta empresa, aquí podrá elegir adónde van.',
  'company.packages.hasChecks': 'Contiene los cheques de esta nómina',
  'company.packages.change': 'Editar',
  'company.packages.always': 'Entrega habitual',
  'company.packages.once': 'Cambios de entrega por una vez',
  'company.packages.addOnce': 'Agregar un cambio único',
  'company.packages.asAlways': 'Usar la entrega habitual',
  'company.packages.options': 'Opciones de entrega del {0}',
  'company.packages.showContents': 'Mostrar contenido',
  'company.packages.hideContents': 'Ocultar contenido',
  'company.packages.report.CHECKS': 'Cheques',
  'company.packages.report.PYRJRN': 'Registro de nómina',
  'company.packages.report.CASHREQ': 'Fondos necesarios',
  'company.packages.report.AGYVNDJRNL': 'Registro de agencias y proveedores',
  'company.packages.report.FORM941': 'Formulario 941',
  'company.packages.report.FORMW2': 'Formularios W-2',
  'company.packages.overridesFailed': 'No pudimos cargar los cambios de entrega por una vez',
  'company.packages.dates': 'Fechas de pago',
  'company.packages.taken.date': '{0} (ya tiene un cambio)',
  'company.packages.noDates': 'No hay próximas nóminas.',
  'company.packages.address': 'Entregar en',
  'company.packages.noAddress': 'Aún no hay dirección',
  'company.packages.chooseAddress': 'Elegir una dirección',
  'company.packages.addAddress': 'Agregar una dirección',
  'company.packages.method': 'Método de entrega',
  'company.packages.attention': 'A la atención de',
  'company.packages.instruction': 'Instrucciones de entrega',
  'company.packages.saved': 'La entrega está guardada.',
  'company.packages.removed': 'Vuelve a valer la entrega habitual.',
  'company.packages.removeHeader': '¿Usar la entrega habitual?',
  'company.packages.removeText': 'Para {1}, “{0}” se enviará con la entrega habitual.',
  'company.packages.taken':
    'Otra persona acaba de cambiar la entrega del {0}. Quite esa fecha de pago o edite su cambio.',
  'company.packages.methodRefused': 'Este método de entrega no está disponible. Elija otro.',
  'company.packages.takenBack':
    'No cambió nada. Una parte no se pudo guardar, así que deshicimos el resto.',
  'company.packages.notTakenBack':
    'Es posible que algunos cambios se hayan guardado. Cierre esto y revise las fechas de pago antes de volver a intentarlo.',

  'company.address.title': 'Agregar una dirección',
  'company.address.use': 'Usar esta dirección',

  'company.charge.starts': 'Comienza',
  'company.charge.startMissing': 'Elija una fecha de inicio.',
  'company.charge.startWrong': 'Elija el {0} o una fecha posterior.',
  'company.charge.ends': 'Termina',
  'company.charge.endWrong': 'No puede terminar antes de comenzar.',
  'company.charge.state': 'Impuestos estatales',
  'company.charge.locals': 'Impuestos locales',
  'company.charge.shift': 'Turno',
  'company.charge.shiftLater':
    'Abra {0} y ponga como fecha de comienzo {1}. Luego vuelva y guarde.',
  'company.charge.classCode': 'Código de clase del seguro de accidentes laborales',
  'company.charge.none': 'Nada seleccionado',
  'company.charge.span': 'Estado',
  'company.charge.current': 'En uso',
  'company.charge.coming': 'Sin comenzar',
  'company.charge.ended': 'Terminado',
  'company.charge.copy': 'Duplicar',
  'company.charge.end': 'Terminar',

  'company.jobs.title': 'Trabajos',
  'company.jobs.job': 'Trabajo',
  'company.jobs.none': 'Aún no hay trabajos',
  'company.jobs.noneText':
    'Agregue los trabajos a los que se cargan los salarios o impórtelos de un archivo.',
  'company.jobs.justAdded': 'Recién agregado',
  'company.jobs.add': 'Agregar un trabajo',
  'company.jobs.import': 'Importar trabajos',
  'company.jobs.endSeveral': 'Terminar varios trabajos',
  'company.jobs.nameMissing': 'Escriba: {0}.',
  'company.jobs.saved': 'El trabajo está guardado.',
  'company.jobs.ended': 'El trabajo ha terminado.',
  'company.jobs.endHeader': '¿Terminar este trabajo?',
  'company.jobs.endText':
    'A partir de hoy no se podrá cargar nada a “{0}”. El trabajo hecho hasta ayer sí.',

  'company.import.title': 'Importar trabajos',
  'company.import.file': 'Un archivo con trabajos',
  'company.import.text':
    'Elija un archivo CSV con estos nombres de columna en la primera fila: {0}. Si usa nuestra plantilla, guárdela como CSV. No se guarda nada hasta que usted lo revise.',
  'company.import.takes.segment': 'Una parte del nombre del trabajo, como lo llama su empresa',
  'company.import.takes.date': 'Una fecha, como 2026-03-31 o 3/31/2026',
  'company.import.takes.end': 'En el mismo formato. Vacío si el trabajo no tiene fecha de fin',
  'company.import.takes.state': 'El nombre o la abreviatura de un estado, como Ohio u OH',
  'company.import.takes.shift': 'El nombre de uno de sus turnos',
  'company.import.takes.classCode':
    'Un código de clase del seguro de accidentes laborales, como 5403',
  'company.import.longName':
    'El nombre del archivo es demasiado largo. Use menos de 100 caracteres.',
  'company.import.strange':
    'El archivo contiene un carácter que los nombres de trabajos no pueden tener: “{0}”. Sustitúyalo y vuelva a elegir el archivo.',
  'company.import.empty': 'Este archivo no contiene trabajos.',
  'company.import.save': 'Agregar trabajos ({0})',
  'company.import.done': 'Los trabajos están agregados.',

  'company.labor.title': 'Distribución laboral',
  'company.labor.name': 'Asignación',
  'company.labor.nameMissing': 'Escriba un nombre.',
  'company.labor.location': 'Ubicación',
  'company.labor.organization': 'Organización',
  'company.labor.position': 'Puesto',
  'company.labor.oneMissing': 'Elija una ubicación, una organización o un puesto.',
  'company.labor.rate': 'Tarifa',
  'company.labor.customRate': 'Tarifa propia',
  'company.labor.amount': 'Importe por hora',
  'company.labor.amountWrong': 'Escriba un importe.',
  'company.labor.none': 'Aún no hay asignaciones',
  'company.labor.noneText':
    'Agregue una, o use nuestras sugerencias según dónde trabaja su personal.',
  'company.labor.add': 'Agregar una asignación',
  'company.labor.propose.location': 'Sugerir por ubicación',
  'company.labor.propose.organization': 'Sugerir por organización',
  'company.labor.create': 'Crear asignaciones: {0}',
  'company.labor.createText': 'Se les podrán cargar pagos enseguida:',
  'company.labor.andMore': 'Y {0} más.',
  'company.labor.taken': 'Las asignaciones están creadas.',
  'company.labor.saved': 'La asignación está guardada.',
  'company.labor.ended': 'La asignación ha terminado.',
  'company.labor.endHeader': '¿Terminar esta asignación?',
  'company.labor.endText':
    'A partir de hoy no se podrá cargar nada a “{0}”. El trabajo hecho hasta ayer sí.',
};
