import type { Key } from './en';

export const es: Record<Key, string> = {
  'setup.requests': 'Documentos que necesitamos',
  'setup.requests.list': 'Por enviar',
  'setup.requests.none': 'No necesitamos documentos suyos',
  'setup.requests.WORKERS_COMP.taskTitle':
    'Carátula de la póliza de accidentes laborales y clasificación de los empleados',
  'setup.requests.WORKERS_COMP.taskSubtitle':
    'Un resumen que suele estar al principio de la póliza, y los códigos de clase de cada empleado.',
  'setup.requests.TAX_LETTER.taskTitle': 'Carta con sus tasas de impuestos',
  'setup.requests.TAX_LETTER.taskSubtitle': 'Su estado la envía una vez al año.',
  'setup.requests.files': 'Enviado: {0}',
  'setup.requests.pick': 'Elegir el archivo',
  'setup.requests.pickText': 'Un PDF o una imagen de {0} MB como máximo.',
  'setup.requests.send': 'Enviar',
  'setup.requests.sent': 'Lo recibimos, y le avisaremos cuando lo hayamos revisado.',
  'setup.requests.failed': 'Esto no funciona en este momento',
  'setup.requests.failedText': 'No se perdió nada de lo que envió.',
  'setup.requests.bannerTitle': 'Responda primero una pregunta',
  'setup.requests.bannerMessage': 'Nos dice qué documentos no necesitamos.',
  'setup.requests.testHeader': 'Nóminas de 2024',
  'setup.requests.wizard.first': 'Sus nóminas',
  'setup.requests.wizard.second': 'Lo que necesitamos',
  'setup.requests.wizard.paid': 'Tenga a mano los informes de sus últimas nóminas.',
  'setup.requests.wizard.unpaid': 'No necesita nada de nóminas anteriores.',
};
