export const en = {
  'company.address.kind': 'Kind of address',
  'company.address.street': 'Street address',
  'company.address.box': 'PO box',
  'company.address.boxNumber': 'Number of the PO box',
  'company.address.boxMissing': 'Enter its number.',
  'company.address.line1': 'Street and number',
  'company.address.line2': 'Apartment, suite or floor',
  'company.address.lineWrong': 'Enter it in letters without accents, digits and # % & . ’ , - / only.',
  'company.address.city': 'City',
  'company.address.cityWrong': 'Enter a city, in letters without accents.',
  'company.address.country': 'Country',
  'company.address.state': 'State',
  'company.address.province': 'Province',
  'company.address.stateMissing': 'Choose one.',
  'company.address.postalCode': 'ZIP or postal code',
  'company.address.postalCodeWrong': 'Enter it, such as 43215 or K1A 0B1.',
};
export type Key = keyof typeof en;
