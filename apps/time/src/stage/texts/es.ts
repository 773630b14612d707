import type { Key } from './en';
export const es: Record<Key, string> = {
  'app.time.title': 'Tiempo',
  'app.time.tabs': 'Su tiempo',
  'app.time.tab.overview': 'Resumen',
  'app.time.tab.calendar': 'Calendario',
  'app.time.tab.board': 'Quién está',
  'app.time.none.title': 'Esta empresa no registra su tiempo aquí',
  'app.time.none.text': 'Elija otra empresa para ver horas y registros.',

  'app.time.support.title': 'Tiempo de los empleados',
  'app.time.support.whom': '¿A quién quiere ayudar?',
  'app.time.support.people': 'Empleados',
  'app.time.support.change': 'Cambiar de empleado',
  'app.time.support.keep': 'Seguir con {0}',
  'app.time.support.helping': 'Está ayudando a {0}. Lo que registre aquí se guarda a su nombre.',

  'app.time.classic.offerNew':
    'Está usando las nuevas pantallas de tiempo. ¿Quiere que se abran siempre?',
  'app.time.classic.makeNew': 'Usar estas siempre',
  'app.time.classic.offerClassic':
    'Las nuevas pantallas de tiempo son las predeterminadas. ¿Quiere volver a las clásicas?',
  'app.time.classic.makeClassic': 'Usar siempre las clásicas',
};
