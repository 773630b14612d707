export const bakery = {
  caid: 'A10071',
  displayId: '0071 4482',
  displayName: 'Juniper & Finch Bakery',
};
export const catering = {
  caid: 'A10088',
  displayId: '0088 1720',
  displayName: 'Finch Street Catering',
};
/** This company assigns pay to jobs. */
export const builders = {
  caid: 'A10140',
  displayId: '0140 5518',
  displayName: 'Alder & Wren Builders',
};
/** This company has workers in three states, and uses labor assignments. */
export const markets = { caid: 'A10120', displayId: '0120 3306', displayName: 'Larkspur Markets' };
