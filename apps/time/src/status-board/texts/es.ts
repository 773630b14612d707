import type { Key } from './en';
export const es: Record<Key, string> = {
  'app.time.in': 'En el trabajo',
  'app.time.absent': 'Tarde o ausente',
  'app.time.Meal': 'Comida',
  'app.time.Break': 'Descanso',
  'app.time.out': 'Fuera',
  'app.time.board.title': 'Quién está en el trabajo',
  'app.time.board.all': 'Ver a todos',
  'app.time.board.failed': 'Ahora no podemos mostrar quién está en el trabajo',
  'app.time.board.department': 'Departamento',
  'app.time.board.since': 'Desde',
  'app.time.board.status': 'Estado',
  'app.time.board.working': 'En el trabajo',
  'app.time.board.absent': 'Tarde o ausente',
  'app.time.board.atMeal': 'En pausa para comer',
  'app.time.board.onBreak': 'En un descanso',
  'app.time.board.out': 'Fuera del trabajo',
};
