import type { WorkerTaskKey } from './en';

export const es: Record<WorkerTaskKey, string> = {
  'workerTasks.header': 'Tareas para empleados nuevos',
  'workerTasks.cancel': 'Cerrar',
  'workerTasks.save': 'Guardar',
  'workerTasks.headerTitle': 'No puede cambiar estas tareas aquí',
  'workerTasks.headerInfo':
    'Dependen de los servicios que su empresa tiene con nosotros. Consúltenos si algo debe cambiar.',
  'workerTasks.cardNewHireSettingHeader': 'Empleados nuevos',
  'workerTasks.cardNewHireUseTheseTasks': 'Se pide a todas las personas que agregue.',
  'workerTasks.cardRehireSettingHeader': 'Recontrataciones',
  'workerTasks.cardRehireUseTheseTasks': 'Se pide a todas las personas que vuelva a contratar.',
  'workerTasks.notOffered': 'Por ahora no se pide a nadie.',
  'workerTasks.given': 'Asignada',
  'workerTasks.notGiven': 'Sin asignar',
  'workerTasks.task.PERSONAL': 'Datos personales',
  'workerTasks.task.FEDERAL_TAXES': 'Formulario de impuestos federales (W‑4)',
  'workerTasks.task.STATE_TAXES': 'Impuestos estatales',
  'workerTasks.task.EMERGENCY_CONTACTS': 'Contactos de emergencia',
  'workerTasks.task.DIRECT_DEPOSIT': 'Formulario de depósito directo',
  'workerTasks.task.EEO': 'Preguntas sobre igualdad de oportunidades',
  'workerTasks.task.FORM_I9': 'Formulario I-9',
  'workerTasks.task.ONBOARDING_DOCUMENTS': 'Documentos de su empresa',
  'workerTasks.task.PEO_DOCUMENTS': 'Documentos de su organización empleadora (PEO)',
  'workerTasks.task.WORK_OPPORTUNITY_TAX_CREDIT': 'Preguntas para un crédito fiscal',
  'workerTasks.task.HNB_NEWLY_ELIGIBLE': 'Inscripción en beneficios de salud',
  'workerTasks.task.HNB_ANNUAL_ENROLLMENT': 'Inscripción anual en beneficios de salud',
};
