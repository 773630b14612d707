/** Spanish names for the texts on a check stub. Place names stay unchanged. */
const names: readonly (readonly [written: RegExp, spanish: string])[] = [
  [/^Regular$/, 'Horas ordinarias'],
  [/^Overtime$/, 'Horas extra'],
  [/^Holiday$/, 'Día festivo'],
  [/^Paid time off$/, 'Tiempo libre pagado'],
  [/^Salary$/, 'Sueldo'],
  [/^Bonus$/, 'Bono'],
  [/^Contract work$/, 'Trabajo por contrato'],
  [/^Phone allowance$/, 'Ayuda para teléfono'],
  [/^Mileage$/, 'Kilometraje'],
  [/^Tool allowance$/, 'Ayuda para herramientas'],
  [/^On-call pay$/, 'Pago por guardia'],
  [/^Time off paid out$/, 'Tiempo libre cobrado'],
  [/^Minimum wage adjustment$/, 'Ajuste al salario mínimo'],
  [/^Medical plan$/, 'Plan médico'],
  [/^Retirement plan$/, 'Plan de jubilación'],
  [/^Union dues$/, 'Cuota sindical'],
  [/^Child support$/, 'Manutención de hijos'],
  [/^Uniform$/, 'Uniforme'],

  [/^Federal Income Tax$/, 'Impuesto federal sobre la renta'],
  [/^Social Security$/, 'Seguro Social'],
  [/^(.+) Income Tax$/, 'Impuesto sobre la renta de $1'],
  [/^(.+) City Tax$/, 'Impuesto municipal de $1'],
  [/^(.+) Payroll Tax$/, 'Impuesto sobre la nómina de $1'],
  [/^(.+) Paid Leave$/, 'Licencia pagada de $1'],
  [/^(.+) Long-Term Care$/, 'Cuidados a largo plazo de $1'],
  [/^(.+) Workers’ Compensation$/, 'Seguro de accidentes de trabajo de $1'],
  [/^Local Services Tax$/, 'Impuesto de servicios locales'],
  [/^(.+) Occupational Privilege Tax$/, 'Impuesto ocupacional de $1'],
  [/^(.+) (Statewide Transit|Transit District) Tax$/, 'Impuesto de transporte público de $1'],
  [/^Metropolitan Commuter Tax$/, 'Impuesto metropolitano de transporte'],
];

/** Returns the Spanish name. Names that a company has chosen itself stay unchanged. */
export function inSpanish(name: string): string {
  const found = names.find(([written]) => written.test(name));
  return found ? name.replace(...found) : name;
}
